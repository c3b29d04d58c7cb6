using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// <summary>What a formation amounts to.</summary>
public sealed partial class Formation
{
    // In the table of highlighted buffs.
    private const int Highlighted = 2;

    public long CommanderGodPower => (Primary?.GetTotalGodPower() ?? 0) + (Secondary?.GetTotalGodPower() ?? 0);
    public long SoldierGodPower => _rows.Sum(static row => row.CurrentAmount * row.Soldier.GodPower);

    /// <summary>0 for a target that costs none.</summary>
    public int ActionPoints =>
        TroopRules.GetActionPoints(
            DataContext.Tables,
            Plan.NeedActionPoint,
            npcKillCount: 0,
            (Primary?.GetActionPointDecrease() ?? 0) + (Secondary?.GetActionPointDecrease() ?? 0)
        );

    /// <summary>What its commanders save of them.</summary>
    public int SavedActionPoints => Plan.NeedActionPoint - ActionPoints;

    /// <summary>What the soldiers can carry; at a gather point, in units of what lies there.</summary>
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

    /// <summary>Null where nobody fights.</summary>
    public FightOutlook? Outlook => FightOutlook.Of(Plan.Target, Plan.TargetType, Soldiers, GetEdge());

    /// <summary>By kinds, as `FightOutlook` weighs them.</summary>
    public List<(DataCenter.Soldier.DataNode? Kind, long Amount)> Soldiers =>
        _rows.ConvertAll(static row => (row.Soldier.DataNode, row.CurrentAmount));

    /// <summary>
    /// How this troop, or a larger one that waits outside, is likely to fare against a monster of this level at full strength.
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

    /// <summary>The bonuses that matter most at this kind of target.</summary>
    public List<(string Name, string Value, string Icon)> GetHighlightedBuffs()
    {
        var tables = DataContext.Tables;
        var ids = tables
            .HighlightBuff.DataList.Where(row => GetHighlightValue(row) == Highlighted)
            .Select(static row => $"Buff_OrganizeTroop_{row.Id}");
        return Describe(ids.SelectMany(id => tables.UIBuffInfo.DataList.Where(row => row.Id == id)));
    }

    /// <summary>Those of one kind of soldier are left out while they give nothing.</summary>
    public List<(string Name, string Value, string Icon)> GetAllBuffs()
    {
        var rows = DataContext.Tables.UIBuffInfo.DataList.Where(static row => row.Category == ETempleBuffCategory.OrganizeTroop);
        var nothing = StatValue.Format(EStatUnit.Percent, 0);
        return
        [
            .. rows.OrderBy(static row => row.Order)
                .Select(row => (IsOfOneKind(row), Buff: Describe([row])[0]))
                .Where(one => !one.Item1 || one.Buff.Item2 != nothing)
                .Select(static one => one.Buff),
        ];
    }

    /// <summary>The bonus is for one kind of soldier only.</summary>
    internal static bool IsOfOneKind(DataCenter.UIBuffInfo.DataNode row) =>
        row.StatDataList.Any(static one =>
            DataContext.Tables.Stat.GetDataNode(one.StatId)?.TargetDataNode?.TargetType == EStatTargetType.UnitCategory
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

    private double GetEdge() => DifficultyPowerHelper.GetEdge(Soldiers, Primary, Secondary);

    private double GetWholeLoad() => WithLoadBonus(_rows.Sum(static row => row.CurrentAmount * row.Soldier.ResourceLoad));

    private double WithLoadBonus(long load) => TroopRules.GetLoad(StatManager.Instance, load, Primary?.Stats, Secondary?.Stats);
}
