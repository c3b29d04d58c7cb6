using System.Numerics;
using DataCenter;

namespace Realm;

/// <summary>A troop outside its city, with all that the realm knows about it beside the record that clients get.</summary>
internal sealed class March
{
    public required UserTroopData Troop;
    public required CityData Home;

    /// <summary>The bonuses of the leader and the second commander; null when there is no such commander.</summary>
    public CommanderStats? Main,
        Sub;

    /// <summary>The player whose troop this is; null for a computer-played neighbour's troop.</summary>
    public Player? Owner;

    public bool StaysAfterFight;

    /// <summary>The player's order that the troop carries out; null once its fight has begun, or when the order was called off.</summary>
    public AttackOrder? Order;

    /// <summary>What the troop was sent for; null when it was sent to open ground.</summary>
    public Errand? Errand;

    /// <summary>The object that players were last told the troop is marching to; 0 for none.</summary>
    public long Goal;

    /// <summary>When the troop left the first point of its path.</summary>
    public DateTimeOffset Began;

    /// <summary>The troop's saved state, while it is restored after the realm's start; null at all other times.</summary>
    public TroopAway? Before;

    /// <summary>Runs the troop's next step when it has arrived, gathered or rested long enough.</summary>
    public RealmTimer? Timer;

    /// <summary>Where the troop goes after its present fight; null to stay where it is.</summary>
    public (Vector2 Place, long TargetId)? Then;

    /// <summary>The main commander, then the second.</summary>
    public List<CommanderData> Commanders = [];

    /// <summary>The troop that held the target gather point when this troop was sent there; 0 for none.</summary>
    public long Quarry;

    /// <summary>Whether a computer-played neighbour sends no further troop when this one is back home.</summary>
    public bool IsOneOff;

    /// <summary>Whether a computer-played neighbour's troop comes to a city as an enemy, not as a guest.</summary>
    public bool IsRaid;

    /// <summary>
    /// The rally whose army this is; null for all other troops. The army's `Troop` is not on the map: players see the rally's record
    /// instead.
    /// </summary>
    public Rally? Rally;

    /// <summary>The gathering that the troop is at; null when it doesn't gather.</summary>
    public GatherData? Gathering;

    /// <summary>Rewards that the troop carries home. Resources that its soldiers carry are in the troop's record instead.</summary>
    public List<StuffData> Loot = [];

    /// <summary>The troops that this march consists of: only itself, or all members of its rally, with the players' troops first.</summary>
    public List<March> Members => Rally is null ? [this] : [.. Rally.Arrived.OrderBy(static member => member.Owner is null)];

    public FieldObjectMoveData Move => Troop.troop.moveData;

    /// <summary>Whether the troop has lost its fight. A defeated troop walks home slowly and takes no orders.</summary>
    public bool IsDefeated => Move.state == EMoveState.DeathMove || Troop.battleData.curSoldierAmount <= 0;

    public IEnumerable<SoldierData> Able =>
        Troop.troop.soldierData.Where(static group => group is { state: ESoldierState.Alive, amount: > 0 });
}
