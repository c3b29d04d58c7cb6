using DataCenter;

namespace Verdanth;

/// <summary>The numbers that follow from a formation: its power, costs, load, time and likely success.</summary>
public sealed partial class Formation
{
    // The value in the sheet `HighlightBuff` that marks a bonus as important for a kind of target.
    private const int HighlightedValue = 2;

    public long CommanderGodPower => (Primary?.GetTotalGodPower() ?? 0) + (Secondary?.GetTotalGodPower() ?? 0);
    public long SoldierGodPower => _rows.Sum(static row => row.CurrentAmount * row.Soldier.GodPower);

    /// <summary>The action points that the march costs; 0 for a target without such a cost.</summary>
    public int ActionPoints =>
        TroopRules.GetActionPoints(
            DataContext.Tables,
            Plan.NeedActionPoint,
            npcKillCount: 0,
            (Primary?.GetActionPointDecrease() ?? 0) + (Secondary?.GetActionPointDecrease() ?? 0)
        );

    /// <summary>How many action points the commanders save.</summary>
    public int SavedActionPoints => Plan.NeedActionPoint - ActionPoints;

    /// <summary>
    /// How much the soldiers can carry. For a gather point this is in units of its resource, which can be heavier than others.
    /// </summary>
    public long Load => (long)(GetWholeLoad() / CurrencyLoad);

    public TimeSpan MarchTime
    {
        get
        {
            var speed = FieldObjectTimeUtil.GetTroopSpeed(
                GetSoldierList().Where(static group => group.amount > 0),
                Primary?.TemplateId ?? 0,
                Secondary?.TemplateId ?? 0,
                isRallyTroop: Plan.TargetType == ETargetType.Rally
            );
            return FieldObjectTimeUtil.GetEstimatedArrivalTime(Plan.Path, speed);
        }
    }

    /// <summary>The enemies at the target and the likely outcome; null where nobody fights.</summary>
    public FightOutlook? Outlook => FightOutlook.Of(Plan.Target, Plan.TargetType, Soldiers, GetEdge(), reserve: GetReserve());

    /// <summary>The chosen soldiers by kind, in the form that `FightOutlook` takes.</summary>
    public List<(DataCenter.Soldier.DataNode? Kind, long Amount)> Soldiers =>
        _rows.ConvertAll(static row => (row.Soldier.DataNode, row.CurrentAmount));

    /// <summary>
    /// Returns how this troop is likely to fare against a monster of this level at full strength. A larger troop that waits on the map for
    /// orders is judged in its place, since the march list proposes that one.
    /// </summary>
    public DifficultyPowerHelper.EExpectedDifficulty JudgeAgainst(DataCenter.NpcLevel.DataNode? level)
    {
        var monsters = DifficultyPowerHelper.SoldiersOf(level);
        var (soldiers, main, sub) = TroopManager.Instance.FindWaiting(SoldierCount) is { } waiting
            ? (DifficultyPowerHelper.AliveOf(waiting.Soldiers), waiting.GetPrimaryCommanderData(), waiting.GetSecondaryCommanderData())
            : (Soldiers, Primary, Secondary);
        var power = DifficultyPowerHelper.GetEdge(soldiers, main, sub) * DifficultyPowerHelper.PowerAgainst(soldiers, monsters);
        return DifficultyPowerHelper.GetDifficulty(power, DifficultyPowerHelper.PowerOf(monsters));
    }

    private FieldObjectGatherable? GatherPoint => Plan.Target as FieldObjectGatherable;
    private int CurrencyLoad => Math.Max(1, GatherPoint?.DataNode?.CurrencyLoad ?? 1);

    /// <summary>Returns the bonuses that matter most for a target of this kind.</summary>
    public List<(string Name, string Value, string Icon)> GetHighlightedBuffs()
    {
        var tables = DataContext.Tables;
        var ids = tables
            .HighlightBuff.DataList.Where(row => GetHighlightValue(row) == HighlightedValue)
            .Select(static row => $"Buff_OrganizeTroop_{row.Id}");
        return Describe(ids.SelectMany(id => tables.UIBuffInfo.DataList.Where(row => row.Id == id)));
    }

    /// <summary>
    /// Returns all bonuses that the troop would have. Those for a single kind of soldier or resource are left out while they are 0.
    /// </summary>
    public List<(string Name, string Value, string Icon)> GetAllBuffs() =>
        Describe(
            DataContext
                .Tables.UIBuffInfo.DataList.Where(row =>
                    row.Category == ETempleBuffCategory.OrganizeTroop && StatManager.Instance.IsListed(row, Primary, Secondary)
                )
                .OrderBy(static row => row.Order)
        );

    private List<(string, string, string)> Describe(IEnumerable<DataCenter.UIBuffInfo.DataNode> rows) =>
        [.. rows.Select(row => StatManager.Instance.GetBuffInfoTotalStat(row, Primary, Secondary))];

    private int GetHighlightValue(DataCenter.HighlightBuff.DataNode row)
    {
        var isHostile = Plan.Target?.IsOpponentOrEnemy() ?? false;
        var isAlly = Plan.Target?.IsAlly() ?? false;
        return Plan.Target?.GetObjectType() switch
        {
            EFieldObjectType.City when isHostile => row.EnemyCity,
            EFieldObjectType.City when isAlly => row.AllianceCity,
            EFieldObjectType.UserTroop when isHostile => row.EnemyUserTroop,
            EFieldObjectType.UserTroop when isAlly => row.AllianceUserTroop,
            EFieldObjectType.NPC or EFieldObjectType.RallyNPC or EFieldObjectType.RaidBoss => row.Npc,
            EFieldObjectType.GatherObject when isHostile => row.EnemyGatherObject,
            EFieldObjectType.GatherObject when isAlly => row.AllianceGatherObject,
            _ => GatherPoint?.GatherObjectType switch
            {
                EGatherObjectType.Plantation => row.EmptyFood,
                EGatherObjectType.Woodland => row.EmptyWood,
                EGatherObjectType.StoneMine => row.EmptyStone,
                EGatherObjectType.GoldVein => row.EmptyGold,
                EGatherObjectType.GemMine => row.EmptyGem,
                _ => row.Empty,
            },
        };
    }

    // Returns the soldiers whom the next free commander could lead in a second troop; null when nobody is free, or no further troop can march.
    private List<(DataCenter.Soldier.DataNode? Kind, long Amount)>? GetReserve()
    {
        var troops = TroopManager.Instance;
        if (troops.GetOrganizableTroopCount() - troops.PlayerTroopsCount(bWithScoutTroop: false) < 2)
            return null;
        if (GetSortedCommanders().FirstOrDefault(one => one != Primary && one != Secondary) is not { } next)
            return null;
        var room = CharacterHelper.GetAvailableSoldierTotalCount(next, null);
        return _rows.ConvertAll(row =>
        {
            var amount = Math.Min(row.MaxAmount - row.CurrentAmount, room);
            room -= amount;
            return (row.Soldier.DataNode, amount);
        });
    }

    private double GetEdge() => DifficultyPowerHelper.GetEdge(Soldiers, Primary, Secondary);

    private double GetWholeLoad() => WithLoadBonus(_rows.Sum(static row => row.CurrentAmount * row.Soldier.ResourceLoad));

    private double WithLoadBonus(long load) => TroopRules.GetLoad(StatManager.Instance, load, Primary?.Stats, Secondary?.Stats);
}
