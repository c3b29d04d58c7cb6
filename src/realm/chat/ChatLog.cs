using NetworkMessage;

namespace Realm;

/// <summary>One line as it is kept.</summary>
public sealed class ChatLine
{
    public long Number;
    public DateTime Time;

    /// <summary>The alliance, or the other player of a personal room; 0 in the kingdom's.</summary>
    public long Room;
    public long TalkerId;

    /// <summary>Anything but `Normal` is the realm's own notice about the talker.</summary>
    public EChatSystemMessageType Notice;

    /// <summary>Text and attachment as the wire writes them, since attachments are of many classes.</summary>
    public byte[] Words = [];
}

/// <summary>The last lines of the kingdom and of its alliances.</summary>
[Kept]
public sealed class ChatLog
{
    public long LastNumber;

    /// <summary>Which of the neighbours' phrases comes next on each occasion.</summary>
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
