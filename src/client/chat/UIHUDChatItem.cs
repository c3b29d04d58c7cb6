using Engine;

namespace Verdanth;

/// <summary>One line of the strip: who, and as much of the words as there is room for.</summary>
public sealed class UIHUDChatItem : UIWidget
{
    [Required]
    private Label _text = null!;

    /// <summary>The colours of the talker's name, as markup writes them.</summary>
    private string _otherColor = "",
        _myColor = "",
        _noticeColor = "";

    public void SetData(ChatDataBase line)
    {
        var color = line switch
        {
            TranslatedChatData { IsMine: true } => _myColor,
            TranslatedChatData => _otherColor,
            _ => _noticeColor,
        };
        var words = Markup.Literal(line.Message.ReplaceLineEndings(" "));
        _text.Text = $"<color={color}>{Markup.Literal(line.Talker)}:</color> {words}";
    }
}
