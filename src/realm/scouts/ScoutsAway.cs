using System.Numerics;
using NetworkMessage;

namespace Realm;

/// <summary>A player's scouts that were out when the realm was last kept.</summary>
[Kept]
public sealed class ScoutsAway
{
    public readonly List<ScoutAway> All = [];
}

/// <summary>What it takes to go on with a scout in the realm's next run. Nothing in it changes on the way.</summary>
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
    /// <summary>Its state on the way there, which tells what it does then.</summary>
    public EScoutState Way;
    public Vector2 Place;
    public EFieldObjectType TargetType;
    public long TargetId;

    /// <summary>It waits there afterwards for another order.</summary>
    public bool Waits;
}
