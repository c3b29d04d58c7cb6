namespace Realm;

/// <summary>A scout outside its city.</summary>
internal sealed class Scout
{
    public required ScoutObjectData Record;
    public required CityData Home;

    /// <summary>The player whose scout this is; null for a computer-played neighbour's.</summary>
    public Player? Owner;

    /// <summary>What the scout was sent for; null when that is done, and for a computer-played neighbour's scout.</summary>
    public ScoutOrder? Order;

    /// <summary>When the scout set out on its present way.</summary>
    public DateTimeOffset Began;

    /// <summary>The scout's saved state, while it is restored after the realm's start; null at all other times.</summary>
    public ScoutAway? Before;

    /// <summary>Runs the scout's next step.</summary>
    public RealmTimer? Timer;

    /// <summary>Whether the scout is busy and takes no order.</summary>
    public bool IsAtWork => Record.state is EScoutState.InProgress or EScoutState.MemorialRestoring or EScoutState.MemorialActivating;
}
