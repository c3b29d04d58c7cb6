namespace Verdanth;

/// <summary>The unread lines of all rooms.</summary>
public sealed record HasChatReddot : ReddotHandler
{
    public override int Internal_Evaluate() => ChatManager.Instance.UnreadCount;
}

/// <summary>The unread lines that others have written to the player alone.</summary>
public sealed record HasPersonalChatReddot : ReddotHandler
{
    public override int Internal_Evaluate() => ChatManager.Instance.PersonalUnreadCount;
}

/// <summary>The unread lines of one room.</summary>
public sealed record HasChatRoomReddot : ReddotHandler
{
    public EChatCategory ChatCategory { get; set; }
    public string RoomId { get; set; } = "";

    public override int Internal_Evaluate() => ChatManager.Instance.GetChatRoomById(ChatCategory, RoomId)?.GetReddotValue() ?? 0;
}
