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

    /// <summary>When it left the first point of its path.</summary>
    public DateTimeOffset Began;

    /// <summary>Ends what it does now: the way, the gathering, a rest.</summary>
    public ITimer? Timer;

    /// <summary>The main commander, then the second.</summary>
    public List<CommanderData> Commanders = [];

    /// <summary>The troop that held its gather point when it was sent there; 0 for none.</summary>
    public long Quarry;

    /// <summary>A neighbour's troop after which no next one sets out.</summary>
    public bool IsOneOff;

    /// <summary>Null unless it gathers.</summary>
    public GatherData? Gathering;

    /// <summary>What it has won beside the resources that its soldiers carry, which stand in the troop's record.</summary>
    public List<StuffData> Loot = [];

    public FieldObjectMoveData Move => Troop.troop.moveData;

    /// <summary>It limps home and takes no orders.</summary>
    public bool IsDefeated => Move.state == EMoveState.DeathMove || Troop.battleData.curSoldierAmount <= 0;

    public IEnumerable<SoldierData> Able =>
        Troop.troop.soldierData.Where(static group => group is { state: ESoldierState.Alive, amount: > 0 });
}
