namespace Verdanth;

/// <summary>
/// The strip on the main screen with the lines of the kingdom's or the alliance's chat. The player can scroll back, but each new line
/// scrolls the strip to the end again. Lines that are seen only here stay unread.
/// </summary>
public sealed class UIHUDChat : UIWidget
{
    // Each button is visible while its room is shown, and switches to the other room.
    [Required]
    private UIORVEKButton _btnKingdom,
        _btnAlliance;

    [Required]
    private UIORVEKButton _btnLayout;

    [Required]
    private SceneObject _objRoot;

    [Required]
    private UIScrollListView _chatItemList;

    private bool _isStale,
        _wasJoined;
    private EChatCategory _category;

    private static ChatManager Chat => ChatManager.Instance;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Chat.OnChatMessageReceived.Listen(_disposables, OnRoomChanged);
        Chat.OnChatClosed.Listen(_disposables, OnRoomChanged);
        AllianceManager.Instance.OnChangeEvent.Listen(_disposables, () => _isStale |= AllianceManager.Instance.IsJoined != _wasJoined);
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

    // Updates the list only for a line of the shown room, since an update scrolls to the newest line.
    private void OnRoomChanged(ChatRoom room) => _isStale |= room.ChatCategory == _category;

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
        _wasJoined = AllianceManager.Instance.IsJoined;
        _category = Chat.GetHUDChatCategory();
        _btnKingdom.Owner.Active = _category == EChatCategory.KingdomChat;
        _btnKingdom.State = _wasJoined ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        _btnAlliance.Owner.Active = _category == EChatCategory.AllianceChat;
        ChatDataBase[] lines = [.. Chat.GetChatRoom(_category)?.ChatDatas ?? []];
        // `keepPlace` avoids filling rows with the oldest lines, which the next call scrolls past.
        _chatItemList.Show<UIHUDChatItem, ChatDataBase>(lines, static (row, line) => row.SetData(line), keepPlace: true);
        _chatItemList.StartAt(lines.Length - 1, 1);
    }
}
