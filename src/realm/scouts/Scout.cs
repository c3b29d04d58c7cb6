using NetworkMessage;

namespace Realm;

/// <summary>A scout that is out.</summary>
internal sealed class Scout
{
    public required ScoutObjectData Record;
    public required CityData Home;

    /// <summary>Null for a neighbour's.</summary>
    public Player? Owner;

    /// <summary>Null once that is done, and for a neighbour's.</summary>
    public ScoutOrder? Order;

    /// <summary>When it set out on its present way.</summary>
    public DateTimeOffset Began;

    /// <summary>What it was at before the realm's start, while it is put back to that; null for what it begins now.</summary>
    public ScoutAway? Before;

    /// <summary>Of its next step.</summary>
    public RealmTimer? Timer;

    /// <summary>It takes no order now.</summary>
    public bool IsAtWork => Record.state is EScoutState.InProgress or EScoutState.MemorialRestoring or EScoutState.MemorialActivating;
}
