namespace Verdanth;

/// <summary>The templates for the rows of the chat board, which is the list of a room's lines.</summary>
public enum EChatTemplateType
{
    ChatBoardMyItem,
    ChatBoardItem,
    ChatBoardNoticeItem,
    ChatBoardTimeSeparatorItem,
    ChatBoardCoordinateMyItem,
    ChatBoardCoordinateItem,
}

/// <summary>One line of a chat room. Its texts come from other players: show them as plain text, never as markup.</summary>
public abstract class ChatDataBase(long id, DateTime time)
{
    /// <summary>The server's number of the line; later lines have higher ones.</summary>
    public long Id => id;
    public DateTime DateTime => time;
    public string Talker { get; protected init; } = "";
    public string Message { get; protected init; } = "";
    public abstract EChatTemplateType ChatBoardTemplateType { get; }
}

/// <summary>The row with the date above the first line of a day. It exists only on the chat board, not in `ChatRoom`.</summary>
public sealed class TimeSeparatorChatData(DateTime time) : ChatDataBase(0, time)
{
    public override EChatTemplateType ChatBoardTemplateType => EChatTemplateType.ChatBoardTimeSeparatorItem;
}
