using DataCenter;

namespace Verdanth;

public enum EChatCategory
{
    KingdomChat,
    AllianceChat,
    PersonalChat,
}

/// <summary>The chat's rooms, with the lines that the server has sent.</summary>
public sealed partial class ChatManager : VanillaSingleton<ChatManager>
{
    private readonly List<ChatRoom> _rooms = [];

    /// <summary>Raised once for all lines that arrive together, with the room of the last one.</summary>
    public Signal<ChatRoom> OnChatMessageReceived { get; } = new();
    public Signal<ChatRoom> OnChatOpened { get; } = new();
    public Signal<ChatRoom> OnChatClosed { get; } = new();

    /// <summary>
    /// The rooms in the order in which they are listed: kingdom, alliance, then the personal rooms, the one with the newest line first.
    /// </summary>
    // Sorts by the category's number, not by the enum: only the code for sorting numbers is compiled ahead, and compiling other code now
    // would delay the chat's first opening.
    public List<ChatRoom> ChatRooms =>
        [.. _rooms.OrderBy(static room => (int)room.ChatCategory).ThenByDescending(static room => room.LatestMessageTime)];

    public int UnreadCount => _rooms.Sum(static room => room.GetReddotValue());

    public int PersonalUnreadCount =>
        _rooms.Where(static room => room.ChatCategory == EChatCategory.PersonalChat).Sum(static room => room.GetReddotValue());

    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;
    private static string HudCategoryKey => OrvekPlayerPrefsKey.OfCharacter("HudChatCategory");

    public override void Restart()
    {
        foreach (var room in _rooms)
            room.SaveReadMark();
        base.Restart();
    }

    /// <summary>Returns a room, which is created when it does not exist. `listener` is the other player of a personal room.</summary>
    public ChatRoom GetOrCreateChatRoom(EChatCategory category, ChatUserInfo? listener = null)
    {
        if (GetChatRoom(category, listener) is { } known)
            return known;
        var room = new ChatRoom(category, listener);
        _rooms.Add(room);
        OnChatOpened.Raise(room);
        return room;
    }

    public ChatRoom? GetChatRoom(EChatCategory category, ChatUserInfo? listener = null) =>
        GetChatRoomById(category, ChatRoom.GetRoomId(listener));

    public ChatRoom? GetChatRoomById(EChatCategory category, string id) =>
        _rooms.Find(room => room.ChatCategory == category && room.Id == id);

    public bool HasAnyChatRoomInCategory(EChatCategory category) => _rooms.Exists(room => room.ChatCategory == category);

    public void SetHUDChatCategory(EChatCategory category) => OrvekPlayerPrefs.SetIntUnique(HudCategoryKey, (int)category);

    /// <summary>Returns the room that the main screen shows. For a player without an alliance it is always the kingdom's.</summary>
    public EChatCategory GetHUDChatCategory() =>
        AllianceManager.Instance.IsJoined ? (EChatCategory)OrvekPlayerPrefs.GetIntUnique(HudCategoryKey) : EChatCategory.KingdomChat;

    public void OpenPersonalChat(ChatUserInfo listener) => OpenChatPopupByRoom(GetOrCreateChatRoom(EChatCategory.PersonalChat, listener));

    /// <summary>Opens the chat window on this room. If the window is open already, it switches to the room.</summary>
    public static void OpenChatPopupByRoom(ChatRoom room)
    {
        if (UIManager.Instance.GetOpenedUI<UIChatPopupBase>() is { IsClosingOrClosed: false } open)
            open.OpenChatRoom(room);
        else
            UIManager.Instance.OpenPopupAsync<UIChatPopupBase>("UIChatPopup", popup => popup.SetPreselectedChatRoom(room));
    }

    /// <summary>Deletes a personal room, once the server has agreed.</summary>
    public async Task CloseChat(ChatRoom room)
    {
        if (room.Listener is not { } other)
            return;
        var reply = await NetworkManager.Instance.Send<SC_PRIVATE_CHAT_OUT>(new CS_PRIVATE_CHAT_OUT { otherId = other.characterId });
        if (reply?.result == EResultCS.Success)
            Remove(room);
    }

    public void ClearAllianceChatLog()
    {
        SetHUDChatCategory(EChatCategory.KingdomChat);
        if (GetChatRoom(EChatCategory.AllianceChat) is { } room)
            Remove(room);
    }

    public void OnSC_SERVER_CHAT(SC_SERVER_CHAT message) => File(EChatCategory.KingdomChat, message.messages);

    public void OnSC_ALLIANCE_CHAT(SC_ALLIANCE_CHAT message) => File(EChatCategory.AllianceChat, message.messages);

    public void OnSC_PERSONAL_CHAT(SC_PRIVATE_CHAT message)
    {
        ChatRoom? last = null;
        foreach (var line in message.messages.OrderBy(static line => line.seqId))
        {
            if (line is not { talker: ChatUserIdInfo talker, listener: ChatUserIdInfo listener })
                continue;
            var isMine = Me.IsMyCharacter(talker.chatUserId);
            var otherId = isMine ? listener.chatUserId : talker.chatUserId;
            if (message.listeners.FindLast(one => one.characterId == otherId) is not { } other)
                continue;
            last = GetOrCreateChatRoom(EChatCategory.PersonalChat, other);
            last.Listener = other;
            last.AddChatData(new TranslatedChatData(line, isMine ? ChatUtil.MyChatInfo() : other));
        }
        if (last is not null)
            Announce(last);
    }

    private void File(EChatCategory category, IEnumerable<ChatMessage> lines)
    {
        var room = GetOrCreateChatRoom(category);
        foreach (var line in lines.OrderBy(static line => line.seqId))
        {
            if (line.talker is ChatUserInfo talker)
                room.AddChatData(new TranslatedChatData(line, talker));
            else if (line.talker is ChatNoticeInfo notice)
                room.AddChatData(new NoticeChatData(line, notice));
        }
        Announce(room);
    }

    private void Announce(ChatRoom room)
    {
        ReddotManager.Instance.Refresh(ReddotTagHelper.ChatReddotTag);
        OnChatMessageReceived.Raise(room);
    }

    private void Remove(ChatRoom room)
    {
        if (!_rooms.Remove(room))
            return;
        room.SaveReadMark();
        ReddotManager.Instance.Refresh(ReddotTagHelper.ChatReddotTag);
        OnChatClosed.Raise(room);
    }
}
