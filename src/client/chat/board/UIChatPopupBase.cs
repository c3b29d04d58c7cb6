using System.Globalization;
using Engine;

namespace Verdanth;

/// <summary>The chat's window: the rooms, the board of the chosen one, and the field to write in.</summary>
public sealed class UIChatPopupBase : UIPopupBase
{
    [Required]
    private TextField MessageInputField = null!;

    [Required]
    private Label ChatRoomName = null!,
        _placeholder = null!,
        _length = null!;

    [Required]
    private UIChatPanelBase ChatPanelBase = null!;

    [Required]
    private UIScrollListView ChatListItems = null!;

    [Required]
    private UIORVEKButton OpenRoomButton = null!,
        ExitRoomButton = null!,
        SendButton = null!;

    private ChatRoom? _preselectedChatRoom;
    private bool _areRoomsStale;

    // The seconds of cooldown and the temple's verdict that the field shows.
    private (int Seconds, bool IsAllowed)? _shownGate;

    // The player is about to write, as soon as the room allows it and nothing lies over the field.
    private bool _wantsFocus;

    public ChatRoom? CurrSelectedChatRoom { get; private set; }

    private static ChatManager Chat => ChatManager.Instance;

    /// <summary>Before it opens.</summary>
    public void SetPreselectedChatRoom(ChatRoom room) => _preselectedChatRoom = room;

    public void OpenChatRoom(ChatRoom room)
    {
        TranslateInfo.ReverseAllTranslations(ETranslateCategory.Chat);
        CurrSelectedChatRoom = room;
        ExitRoomButton.Owner.Active = room.ChatCategory == EChatCategory.PersonalChat;
        ChatPanelBase.SetData(room);
        _areRoomsStale = true;
        _wantsFocus = true;
        UpdateCanSendChatMessage(room);
    }

    /// <summary>The chat takes no pictures and no loose marks, but Thai needs its marks.</summary>
    public static char OnValidateInput(string text, int index, char added)
    {
        var isUnfit =
            char.GetUnicodeCategory(added)
            is UnicodeCategory.NonSpacingMark
                or UnicodeCategory.Surrogate
                or UnicodeCategory.OtherSymbol
                or UnicodeCategory.OtherNotAssigned;
        return isUnfit && !TextUtil.IsSpecialLanguageCharacter(added) ? '\0' : added;
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        MessageInputField.Changed.Listen(_disposables, ShowLength);
        MessageInputField.Filter = OnValidateInput;
        MessageInputField.Submitted.Listen(_disposables, _ => SendChatMessage());
        SendButton.OnClick.Listen(_disposables, SendChatMessage);
        OpenRoomButton.OnClick.Listen(_disposables, static () => UIManager.Instance.OpenPopupAsync("UIChatRecipientPopup"));
        ExitRoomButton.OnClick.Listen(_disposables, () => AskToDelete(CurrSelectedChatRoom!));
        Chat.OnChatRefused.Listen(_disposables, line => TakeBack(line.Room, line.Text));
        Chat.OnChatOpened.Listen(_disposables, _ => _areRoomsStale = true);
        Chat.OnChatClosed.Listen(_disposables, _ => _areRoomsStale = true);
        Chat.OnChatMessageReceived.Listen(_disposables, _ => _areRoomsStale = true);
        AllianceManager.Instance.OnChangeEvent.Listen(_disposables, () => _areRoomsStale = true);
        var room = _preselectedChatRoom ?? Chat.GetOrCreateChatRoom(EChatCategory.KingdomChat);
        // From here on it goes with the player from room to room.
        (MessageInputField.Text, room.Unsent) = (room.Unsent, "");
        OpenChatRoom(room);
        UpdateChatListItems();
        BWKelvarManager.Instance.ShowPromotion(BWKelvarManager.EBannerID.chat);
    }

    protected override void HandleRelease()
    {
        TranslateInfo.ReverseAllTranslations(ETranslateCategory.Chat);
        CurrSelectedChatRoom?.Unsent = MessageInputField.Text;
        base.HandleRelease();
        CurrSelectedChatRoom = null;
        _preselectedChatRoom = null;
    }

    protected override void OnFrame()
    {
        if (CurrSelectedChatRoom is null)
            return;
        if (_areRoomsStale)
            UpdateChatListItems();
        UpdateCanSendChatMessage(CurrSelectedChatRoom);
        if (_wantsFocus && !MessageInputField.ReadOnly && UIManager.Instance.GetLastOpenedPopup() == this)
        {
            _wantsFocus = false;
            WriteOn();
        }
    }

    private void UpdateChatListItems()
    {
        Chat.GetOrCreateChatRoom(EChatCategory.KingdomChat);
        if (AllianceManager.Instance.IsJoined)
            Chat.GetOrCreateChatRoom(EChatCategory.AllianceChat);
        var rooms = Chat.ChatRooms;
        if (!rooms.Contains(CurrSelectedChatRoom!))
            OpenChatRoom(rooms[0]);
        _areRoomsStale = false;
        ChatRoomName.Text = Markup.Literal(CurrSelectedChatRoom!.ChatRoomName);
        ChatListItems.Show<UIChatListItemBase, ChatRoom>(
            rooms,
            (row, room) => row.SetData(room, room == CurrSelectedChatRoom, OpenChatRoom),
            keepPlace: true
        );
    }

    private void UpdateCanSendChatMessage(ChatRoom room)
    {
        var canSend = MessageInputField.Text.Length > 0 && Chat.CanSendChatMessage(room);
        SendButton.Owner.Active = canSend;
        var seconds = (int)Math.Ceiling(room.NextDelay);
        var isAllowed = ChatManager.IsPersonalChatConditionMet(room);
        if (_shownGate == (seconds, isAllowed))
            return;
        _shownGate = (seconds, isAllowed);
        _placeholder.Text = (seconds, isAllowed) switch
        {
            (> 0, _) => StringUtil.FormatUI("NoticeBanChatTime", seconds),
            (_, true) => StringUtil.FormatUI("Chat_DefaultString"),
            _ => StringUtil.FormatUI("NoticeInputChatCondition", ChatManager.PersonalChatCondition),
        };
        // During the cooldown the next line can be written, but not sent.
        MessageInputField.ReadOnly = !isAllowed;
        if (MessageInputField.ReadOnly)
            MessageInputField.HasFocus = false;
    }

    // Only of a long line, which may come to its limit.
    private void ShowLength(string text) =>
        _length.Text = text.Length > MessageInputField.Limit / 2 ? $"{text.Length} / {MessageInputField.Limit}" : "";

    private static void AskToDelete(ChatRoom room) =>
        UIManager.Instance.Ask("UIChatDeletePopup", () => Chat.CloseChat(room).Forget(), Markup.Literal(room.ChatRoomName));

    // Before what has been written since.
    private void TakeBack(ChatRoom room, string text)
    {
        if (room != CurrSelectedChatRoom)
            return;
        var since = MessageInputField.Text;
        MessageInputField.Text = since.Length == 0 ? text : $"{text} {since}";
        MessageInputField.Caret = MessageInputField.Text.Length;
    }

    private void SendChatMessage()
    {
        if (CurrSelectedChatRoom is not { } room || MessageInputField.Text.Length == 0)
            return;
        var result = Chat.Send(room, MessageInputField.Text);
        if (result == ESendChatResult.FailBanChatTime)
            UIToastManager.Instance.ShowToast("Fail_SendChat_ProgressOldChat");
        if (result == ESendChatResult.Success)
        {
            MessageInputField.Text = "";
            ChatPanelBase.ScrollToBottom();
        }
        // At once: what is typed before the next frame counts too.
        WriteOn();
        _shownGate = null;
    }

    private void WriteOn()
    {
        MessageInputField.HasFocus = true;
        MessageInputField.Caret = MessageInputField.Text.Length;
    }
}
