using System.Numerics;
using DataCenter;
using NetworkMessage;

namespace Realm;

/// <summary>A troop that is out.</summary>
internal sealed class March
{
    public required UserTroopData Troop;
    public required CityData Home;

    /// <summary>What its commanders add; null for one that no table knows, and for a troop without a second.</summary>
    public CommanderStats? Main,
        Sub;

    /// <summary>Null for a neighbour's.</summary>
    public Player? Owner;

    public bool StaysAfterFight;

    /// <summary>Null once it has fought for its last order, and when that is off.</summary>
    public AttackOrder? Order;

    /// <summary>What it was sent for; null for open ground.</summary>
    public Errand? Errand;

    /// <summary>The object for which it is known to be on the way; 0 for none.</summary>
    public long Goal;

    /// <summary>When it left the first point of its path.</summary>
    public DateTimeOffset Began;

    /// <summary>What it was at before the realm's start, while it is put back to that; null for what it begins now.</summary>
    public TroopAway? Before;

    /// <summary>Ends what it does now: the way, the gathering, a rest.</summary>
    public RealmTimer? Timer;

    /// <summary>Where it goes when nobody fights it any more; null to stay where it is.</summary>
    public (Vector2 Place, long TargetId)? Then;

    /// <summary>The main commander, then the second.</summary>
    public List<CommanderData> Commanders = [];

    /// <summary>The troop that held its gather point when it was sent there; 0 for none.</summary>
    public long Quarry;

    /// <summary>A neighbour's troop after which no next one sets out.</summary>
    public bool IsOneOff;

    /// <summary>A neighbour's troop that comes to a city as an enemy, not as a guest.</summary>
    public bool IsRaid;

    /// <summary>Null but for the army of a rally, whose `Troop` is on no map: the rally's record is shown in its place.</summary>
    public Rally? Rally;

    /// <summary>Null unless it gathers.</summary>
    public GatherData? Gathering;

    /// <summary>What it has won beside the resources that its soldiers carry, which stand in the troop's record.</summary>
    public List<StuffData> Loot = [];

    /// <summary>The troops that it fights for: itself, or the members of its rally with the players' first.</summary>
    public List<March> Members => Rally is null ? [this] : [.. Rally.Arrived.OrderBy(static member => member.Owner is null)];

    public FieldObjectMoveData Move => Troop.troop.moveData;

    /// <summary>It limps home and takes no orders.</summary>
    public bool IsDefeated => Move.state == EMoveState.DeathMove || Troop.battleData.curSoldierAmount <= 0;

    public IEnumerable<SoldierData> Able =>
        Troop.troop.soldierData.Where(static group => group is { state: ESoldierState.Alive, amount: > 0 });
}
