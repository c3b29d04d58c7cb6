using System.Numerics;

namespace Realm;

/// <summary>A player's scouts that were outside the city when the world was last saved.</summary>
[Kept]
public sealed class ScoutsAway
{
    public readonly List<ScoutAway> All = [];
}

/// <summary>
/// The saved state of a scout, from which it goes on in the realm's next run. It stays the same while the scout is on its way.
/// </summary>
public sealed class ScoutAway
{
    public int Index;
    public ScoutOrder? Order;
    public List<Vector2> Path = [];
    public float Speed;
    public DateTimeOffset Began;
}

/// <summary>What a scout was sent for.</summary>
public sealed class ScoutOrder
{
    /// <summary>The scout's state on its way to the target. It also tells what the scout will do there.</summary>
    public EScoutState Way;
    public Vector2 Place;
    public EFieldObjectType TargetType;
    public long TargetId;

    /// <summary>Whether the scout waits at the target for another order when it is done.</summary>
    public bool Waits;
}
