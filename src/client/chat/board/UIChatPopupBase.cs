using System.Globalization;

namespace Verdanth;

/// <summary>The chat window: the list of rooms, the lines of the chosen room, and the input field.</summary>
public sealed class UIChatPopupBase : UIPopupBase
{
    [Required]
    private TextField MessageInputField;

    [Required]
    private Label ChatRoomName,
        _placeholder,
        _length;

    [Required]
    private UIChatPanelBase ChatPanelBase;

    [Required]
    private UIScrollListView ChatListItems;

    [Required]
    private UIORVEKButton OpenRoomButton,
        ExitRoomButton,
        SendButton;

    private ChatRoom? _preselectedChatRoom;
    private bool _areRoomsStale;

    // What the input field's placeholder says now: the seconds of the cooldown, and whether the player may write in this room. Null when
    // the placeholder must be updated.
    private (int Seconds, bool IsAllowed)? _shownRestriction;

    // True when the input field should get the focus, as soon as the room allows writing and no other window covers this one.
    private bool _wantsFocus;

    public ChatRoom? CurrSelectedChatRoom { get; private set; }

    private static ChatManager Chat => ChatManager.Instance;

    /// <summary>Sets the room that the window opens with. Call this before it opens.</summary>
    public void SetPreselectedChatRoom(ChatRoom room) => _preselectedChatRoom = room;

    public void OpenChatRoom(ChatRoom room)
    {
        TranslateInfo.ReverseAllTranslations(ETranslateCategory.Chat);
        if (room != CurrSelectedChatRoom)
        {
            // Unsent text stays in the room for which it was written.
            CurrSelectedChatRoom?.Unsent = MessageInputField.Text;
            (MessageInputField.Text, room.Unsent) = (room.Unsent, "");
        }
        CurrSelectedChatRoom = room;
        ExitRoomButton.Owner.Active = room.ChatCategory == EChatCategory.PersonalChat;
        ChatPanelBase.SetData(room);
        _areRoomsStale = true;
        _wantsFocus = true;
        UpdateCanSendChatMessage(room);
    }

    /// <summary>
    /// Returns a typed character, or 0 to reject it. The chat rejects emoji, signs such as © and ♥, and combining marks, except for those
    /// that Thai needs.
    /// </summary>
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
        OpenChatRoom(_preselectedChatRoom ?? Chat.GetOrCreateChatRoom(EChatCategory.KingdomChat));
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
        if (_shownRestriction == (seconds, isAllowed))
            return;
        _shownRestriction = (seconds, isAllowed);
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

    // Shows the length of the text, but only once it is over half of the limit.
    private void ShowLength(string text) =>
        _length.Text = text.Length > MessageInputField.Limit / 2 ? $"{text.Length} / {MessageInputField.Limit}" : "";

    private static void AskToDelete(ChatRoom room) =>
        UIManager.Instance.Ask("UIChatDeletePopup", () => Chat.CloseChat(room).Forget(), Markup.Literal(room.ChatRoomName));

    // Puts a refused line back into the input field, before anything typed since.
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
        // Sets the focus now instead of in the next frame, so that no key typed in between is lost.
        WriteOn();
        _shownRestriction = null;
    }

    private void WriteOn()
    {
        MessageInputField.HasFocus = true;
        MessageInputField.Caret = MessageInputField.Text.Length;
    }
}
