namespace Verdanth;

/// <summary>The badge with the number of unread lines in all rooms.</summary>
public sealed record HasChatReddot : ReddotHandler
{
    public override int Internal_Evaluate() => ChatManager.Instance.UnreadCount;
}

/// <summary>The badge with the number of unread lines in the personal rooms.</summary>
public sealed record HasPersonalChatReddot : ReddotHandler
{
    public override int Internal_Evaluate() => ChatManager.Instance.PersonalUnreadCount;
}

/// <summary>The badge with the number of unread lines in one room.</summary>
public sealed record HasChatRoomReddot : ReddotHandler
{
    public EChatCategory ChatCategory { get; set; }
    public string RoomId { get; set; } = "";

    public override int Internal_Evaluate() => ChatManager.Instance.GetChatRoomById(ChatCategory, RoomId)?.GetReddotValue() ?? 0;
}
