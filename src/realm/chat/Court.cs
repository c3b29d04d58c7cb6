namespace Realm;

/// <summary>A title's holder, or 0 for nobody, and when the title was last given.</summary>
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

    /// <summary>How many members of the council the king has appointed.</summary>
    public int Appointments;
}
