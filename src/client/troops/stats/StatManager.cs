using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// All lasting bonuses that the player has from buildings, research, the civilization and so on, and the results of the tables' formulas
/// with them.
/// </summary>
public sealed class StatManager : VanillaSingleton<StatManager>, IPlayerStats
{
    // For the stats in a building's window to which bonuses add something: the id of the formula that computes what they add.
    private static readonly Dictionary<string, string> DisplayFormulas = new()
    {
        ["Production_Food"] = "ProductionUpAmountFood",
        ["Production_Wood"] = "ProductionUpAmountWood",
        ["Production_Stone"] = "ProductionUpAmountStone",
        ["Production_Gold"] = "ProductionUpAmountGold",
        ["CurrencyProtection_Food"] = "CurrencyProtectionUp_All",
        ["CurrencyProtection_Wood"] = "CurrencyProtectionUp_All",
        ["CurrencyProtection_Stone"] = "CurrencyProtectionUp_All",
        ["CurrencyProtection_Gold"] = "CurrencyProtectionUp_All",
        ["HospitalCapacity"] = "HospitalCapacityPercent",
    };

    // The stats whose rows stand in the lists of bonuses also at 0.
    private static readonly HashSet<string> AlwaysListed =
    [
        "ProductionUp_Food",
        "ProductionUp_Wood",
        "ProductionUp_Stone",
        "ProductionUp_Gold",
        "SpeedUp_Building",
        "SpeedUp_Research",
        "SpeedUp_Gathering",
        "SpeedUp_Training",
        "SpeedUp_Healing",
        "TroopsAttackUp",
        "TroopsDefenceUp",
        "TroopsHealthUp",
        "MoveSpeedUp",
        "TroopsLoadage",
        "BattleExp",
        "TroopsUp",
    ];

    private readonly Dictionary<StatKey, StatStorage> _statMap = [];
    private readonly List<StatData> _allianceStats = [];
    private readonly Dictionary<string, StatFormula> _formulas;
    private DataCenter.CivilizationBasic.DataNode? _civilization;

    public StatManager() => _formulas = StatFormula.ReadAll(Tables, GetStatFloatValue);

    public Subject<Unit> StatChanged { get; } = new();

    private static DataTables Tables => DataContext.Tables;

    public override void Start()
    {
        MyCharacterContextManager.Instance.OnMyCharacterDataChanged.Listen(Disposables, _ => TakeCivilization());
        TakeCivilization();
    }

    /// <summary>Returns the total of all stats with the same key as this one; `StatValue.Null` when the player never had any.</summary>
    public StatValue GetStatValue(string statId) => StorageOf(statId)?.ResultValue ?? StatValue.Null;

    public StatValue GetStatValue(EStatType type, EStatTargetType targetType = default, string targetId = "") =>
        _statMap.GetValueOrDefault(new StatKey(type, targetType, targetId))?.ResultValue ?? StatValue.Null;

    public StatValue GetStatValueByReason(string statId, EStatReason reason) => StorageOf(statId)?[reason] ?? StatValue.Null;

    /// <summary>Whether the player has the stat, or once had it. Used for stats that unlock something.</summary>
    public bool IsStatOpen(string statId) => StorageOf(statId) is not null;

    public int GetStatIntValue(string statId) => GetStatValue(statId).GetIntValue();

    public float GetStatFloatValue(string statId) => GetStatValue(statId).GetFloatValue();

    public float GetTotal(EStatType type, EStatTargetType targetType = default, string targetId = "") =>
        GetStatValue(type, targetType, targetId).GetFloatValue();

    public float GetPart(EStatType type, EStatReason reason) => _statMap.GetValueOrDefault(new StatKey(type))?[reason].GetFloatValue() ?? 0;

    public StatFormula? GetStatFormula(string id) => _formulas.GetValueOrDefault(id);

    /// <summary>Returns the part of a stat that comes from the player's VIP level.</summary>
    [Listed]
    public float GetVipStatValue(string statId) => GetStatValueByReason(statId, EStatReason.Vip).GetFloatValue();

    /// <summary>Returns how many seconds a building takes to reach this level, with all bonuses.</summary>
    public int GetBuildTime(DataCenter.BuildingLevel.DataNode level) =>
        GetStatFormula("BuildTimeFormula")?.GetSeconds(level.BuildTime) ?? level.BuildTime;

    /// <summary>Returns what bonuses add to a value in a building's window; 0 for a value without bonuses.</summary>
    public long GetUIBuildingAdditionalStat(string statId, string value) =>
        DisplayFormulas.TryGetValue(statId, out var formula) && Util.TryParse(value, out long number)
            ? (long)(GetStatFormula(formula)?.GetResult((EStatCalcArg.Arg0, number)) ?? 0)
            : 0;

    /// <summary>
    /// Returns how much soldiers can carry with all bonuses, if it is `amount` without them. The commanders' bonuses count only when all
    /// given commanders are the player's own.
    /// </summary>
    public float ApplySoldierLoadageFormula(long amount, int primaryCommanderTemplateId, int secondaryCommanderTemplateId)
    {
        var main = CommanderManager.Instance.GetCommander(primaryCommanderTemplateId);
        var sub = CommanderManager.Instance.GetCommander(secondaryCommanderTemplateId);
        if (main is null || secondaryCommanderTemplateId != 0 && sub is null)
            return TroopRules.GetLoad(this, amount, null, null);
        return TroopRules.GetLoad(this, amount, main.Stats, sub?.Stats);
    }

    /// <summary>Returns a row of the bonus lists: its name, its icon, and the total that the player and these commanders have.</summary>
    public (string Name, string Value, string Icon) GetBuffInfoTotalStat(
        DataCenter.UIBuffInfo.DataNode row,
        CommanderData? primaryCommander,
        CommanderData? secondaryCommander
    )
    {
        var stats = StatsOf(row);
        var sum = stats.Sum(stat => GetTotalWith(primaryCommander, secondaryCommander, stat));
        var unit = stats.FirstOrDefault()?.StatUnit ?? EStatUnit.None;
        return (StringTable.GetBuffNameString(row.Id) ?? "", StatValue.Format(unit, sum), row.Icon);
    }

    /// <summary>
    /// Whether the lists of bonuses show the row: its first stat is in `AlwaysListed`, or the player or these commanders have it.
    /// </summary>
    public bool IsListed(DataCenter.UIBuffInfo.DataNode row, CommanderData? primaryCommander, CommanderData? secondaryCommander) =>
        StatsOf(row) is [var first, ..]
        && (AlwaysListed.Contains(first.Id) || GetTotalWith(primaryCommander, secondaryCommander, first) != 0);

    public void OnSC_CHANGE_STAT_DATA(SC_CHANGE_STAT_DATA message)
    {
        message.deleted.ForEach(SubtractStat);
        message.added.ForEach(AddStat);
        StatChanged.OnNext(Unit.Default);
    }

    public void OnSC_CHANGE_ALLIANCE_STAT_DATA(IEnumerable<StatData> added, IEnumerable<StatData> deleted)
    {
        foreach (var one in deleted)
            if (_allianceStats.Remove(one))
                SubtractStat(one);
        foreach (var one in added)
        {
            _allianceStats.Add(one);
            AddStat(one);
        }
        StatChanged.OnNext(Unit.Default);
    }

    /// <summary>Replaces all bonuses from the alliance, since the alliance's details list all of them.</summary>
    public void ReplaceAllianceStats(IEnumerable<StatData> all) => OnSC_CHANGE_ALLIANCE_STAT_DATA(all, [.. _allianceStats]);

    public void ClearAllianceStat() => ReplaceAllianceStats([]);

    private static List<DataCenter.Stat.DataNode> StatsOf(DataCenter.UIBuffInfo.DataNode row) =>
        [.. row.StatDataList.Select(static one => Tables.Stat.GetDataNode(one.StatId)).OfType<DataCenter.Stat.DataNode>()];

    private float GetTotalWith(CommanderData? primaryCommander, CommanderData? secondaryCommander, DataCenter.Stat.DataNode stat) =>
        (StorageOf(stat.Id)?.GetSpecificStat(stat.Id).Sum(static one => one.GetFloatValue()) ?? 0)
        + (primaryCommander?.Stats.GetAbilityAndSkillValue(stat.Id) ?? 0)
        + (secondaryCommander?.Stats.GetSkillValue(stat.Id) ?? 0);

    private StatStorage? StorageOf(string statId) => _statMap.GetValueOrDefault(StatKey.Of(Tables.Stat.GetDataNode(statId)));

    private void AddStat(StatData one) => Add(Tables.Stat.GetDataNodeByIndex(one.templateId), one.value, one.reason);

    private void SubtractStat(StatData one)
    {
        if (Tables.Stat.GetDataNodeByIndex(one.templateId) is { } row)
            StorageOf(row.Id)?.Subtract(new StatValue(row, one.value, one.reason));
    }

    private void Add(DataCenter.Stat.DataNode? row, string value, EStatReason reason)
    {
        if (row is null)
            return;
        var key = StatKey.Of(row);
        _statMap.TryAdd(key, new StatStorage());
        _statMap[key].Add(new StatValue(row, value, reason));
    }

    // Replaces the bonuses of the player's civilization. The server does not send them, so they are read from the table.
    private void TakeCivilization()
    {
        var me = MyCharacterContextManager.Instance;
        if (me.MyCharacterContextData is null || me.CivilizationDataNode is not { } civilization || civilization == _civilization)
            return;
        _civilization = civilization;
        foreach (var storage in _statMap.Values)
            storage.Subtract(EStatReason.CivilizationStat);
        foreach (var stat in civilization.StatList)
            Add(Tables.Stat.GetDataNode(stat.StatId), stat.StatValue, EStatReason.CivilizationStat);
        StatChanged.OnNext(Unit.Default);
    }
}
