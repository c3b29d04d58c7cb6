using NetworkMessage;

namespace Realm;

/// <summary>Who holds a title, or 0, and when it was last given.</summary>
public sealed class Seat
{
    public long HolderId;
    public DateTime Given;
}

/// <summary>The titles of the kingdom, and its past kings.</summary>
[Kept]
public sealed class Court
{
    /// <summary>By the titles' template ids.</summary>
    public readonly Dictionary<int, Seat> Seats = [];
    public readonly List<KingdomTitleHistory> PastKings = [];

    /// <summary>How many the king has appointed to the council.</summary>
    public int Appointments;
}
