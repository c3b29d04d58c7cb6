namespace Realm;

/// <summary>One line of chat, as it is saved.</summary>
public sealed class ChatLine
{
    public long Number;
    public DateTime Time;

    /// <summary>The id of the alliance, or of the other character in a personal room; 0 for the kingdom's room.</summary>
    public long Room;
    public long TalkerId;

    /// <summary>`Normal` for what somebody has said. Any other type is a notice from the realm about the talker.</summary>
    public EChatSystemMessageType Notice;

    /// <summary>Text and attachment in the network's binary format, since attachments are of many classes.</summary>
    public byte[] Words = [];
}

/// <summary>The last lines of the kingdom and of its alliances.</summary>
[Kept]
public sealed class ChatLog
{
    public long LastNumber;

    /// <summary>Which of the computer-played neighbours' phrases comes next on each occasion.</summary>
    public readonly Dictionary<Occasion, int> Turns = [];
    public readonly List<ChatLine> Lines = [];
}

/// <summary>The last lines of a player's personal rooms.</summary>
[Kept]
public sealed class PersonalChats
{
    public bool WasGreeted;
    public readonly List<ChatLine> Lines = [];
}
