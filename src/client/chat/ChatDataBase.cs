namespace Verdanth;

/// <summary>The looks of a row on the chat's board.</summary>
public enum EChatTemplateType
{
    ChatBoardMyItem,
    ChatBoardItem,
    ChatBoardNoticeItem,
    ChatBoardTimeSeparatorItem,
    ChatBoardCoordinateMyItem,
    ChatBoardCoordinateItem,
}

/// <summary>One row of a chat. Its texts come from other players and are never markup.</summary>
public abstract class ChatDataBase(long id, DateTime time)
{
    /// <summary>The server's number of the line; later lines have higher ones.</summary>
    public long Id => id;
    public DateTime DateTime => time;
    public string Talker { get; protected init; } = "";
    public string Message { get; protected init; } = "";
    public abstract EChatTemplateType ChatBoardTemplateType { get; }
}

/// <summary>The date above the first line of a day. Only the board has them.</summary>
public sealed class TimeSeparatorChatData(DateTime time) : ChatDataBase(0, time)
{
    public override EChatTemplateType ChatBoardTemplateType => EChatTemplateType.ChatBoardTimeSeparatorItem;
}
