namespace Verdanth;

/// <summary>One line in the main screen's chat strip: the writer's name, and as much of the text as fits.</summary>
public sealed class UIHUDChatItem : UIWidget
{
    [Required]
    private Label _text;

    // Colours of the writer's name, such as "#e3b55c".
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
