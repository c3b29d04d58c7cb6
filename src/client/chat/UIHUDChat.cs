using Engine;
using R3;

namespace Verdanth;

/// <summary>The newest lines of the kingdom or the alliance on the main screen. Nothing counts as read by standing here.</summary>
public sealed class UIHUDChat : UIWidget
{
    /// <summary>Each is shown while the strip shows its room, and leads to the other.</summary>
    [Required]
    private UIORVEKButton _btnKingdom = null!,
        _btnAlliance = null!;

    [Required]
    private UIORVEKButton _btnLayout = null!;

    [Required]
    private SceneObject _objRoot = null!;

    /// <summary>From the top down; the newest line stands in the last.</summary>
    private List<Label> _lines = [];

    /// <summary>The colours of the talker's name, as markup writes them.</summary>
    private string _otherColor = "",
        _myColor = "",
        _noticeColor = "";

    private bool _isStale;

    private static ChatManager Chat => ChatManager.Instance;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Chat.OnChatMessageReceived.Listen(_disposables, _ => _isStale = true);
        Chat.OnChatClosed.Listen(_disposables, _ => _isStale = true);
        AllianceManager.Instance.OnChangeEvent.Listen(_disposables, () => _isStale = true);
        CameraManager.Instance.CurrentViewCity.Subscribe(_disposables, city => _objRoot.Active = city is null or { IsMine: true });
        _btnKingdom.OnClick.Listen(_disposables, OnClickKingdomChat);
        _btnAlliance.OnClick.Listen(_disposables, () => ChangeTo(EChatCategory.KingdomChat));
        _btnLayout.OnClick.Listen(
            _disposables,
            static () => ChatManager.OpenChatPopupByRoom(Chat.GetOrCreateChatRoom(Chat.GetHUDChatCategory()))
        );
        UpdateChatList();
    }

    protected override void OnFrame()
    {
        if (_isStale && !IsClosingOrClosed)
            UpdateChatList();
    }

    private void OnClickKingdomChat()
    {
        if (AllianceManager.Instance.IsJoined)
            ChangeTo(EChatCategory.AllianceChat);
        else
            UIToastManager.Instance.ShowToast("Chat_NeedsAlliance");
    }

    private void ChangeTo(EChatCategory category)
    {
        Chat.SetHUDChatCategory(category);
        UpdateChatList();
    }

    private void UpdateChatList()
    {
        _isStale = false;
        var category = Chat.GetHUDChatCategory();
        _btnKingdom.Owner.Active = category == EChatCategory.KingdomChat;
        _btnKingdom.State = AllianceManager.Instance.IsJoined ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        _btnAlliance.Owner.Active = category == EChatCategory.AllianceChat;
        var lines = Chat.GetChatRoom(category)?.ChatDatas ?? [];
        for (var i = 1; i <= _lines.Count; i++)
            _lines[^i].Text = i <= lines.Count ? Write(lines[^i]) : "";
    }

    private string Write(ChatDataBase line)
    {
        var color = line switch
        {
            TranslatedChatData { IsMine: true } => _myColor,
            TranslatedChatData => _otherColor,
            _ => _noticeColor,
        };
        return $"<color={color}>{Markup.Literal(line.Talker)}:</color> {Markup.Literal(line.Message.ReplaceLineEndings(" "))}";
    }
}
