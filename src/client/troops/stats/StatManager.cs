using DataCenter;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>
/// Every lasting bonus that the player has, from buildings, research, the civilization and all else, and what the tables' formulas make of
/// them.
/// </summary>
public sealed class StatManager : VanillaSingleton<StatManager>, IPlayerStats
{
    /// <summary>What a building's own screen shows beside its value.</summary>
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

    /// <summary>The total of everything under the stat's key; `StatValue.Null` when the player never had any.</summary>
    public StatValue GetStatValue(string statId) => StorageOf(statId)?.ResultValue ?? StatValue.Null;

    public StatValue GetStatValue(EStatType type, EStatTargetType targetType = default, string targetId = "") =>
        _statMap.GetValueOrDefault(new StatKey(type, targetType, targetId))?.ResultValue ?? StatValue.Null;

    public StatValue GetStatValueByReason(string statId, EStatReason reason) => StorageOf(statId)?[reason] ?? StatValue.Null;

    /// <summary>For stats that unlock something.</summary>
    public bool IsStatOpen(string statId) => StorageOf(statId) is not null;

    public int GetStatIntValue(string statId) => GetStatValue(statId).GetIntValue();

    public float GetStatFloatValue(string statId) => GetStatValue(statId).GetFloatValue();

    public float GetTotal(EStatType type, EStatTargetType targetType = default, string targetId = "") =>
        GetStatValue(type, targetType, targetId).GetFloatValue();

    public float GetPart(EStatType type, EStatReason reason) => _statMap.GetValueOrDefault(new StatKey(type))?[reason].GetFloatValue() ?? 0;

    public StatFormula? GetStatFormula(string id) => _formulas.GetValueOrDefault(id);

    /// <summary>What the player's VIP level gives of a stat.</summary>
    public float GetVipStatValue(string statId) => GetStatValueByReason(statId, EStatReason.Vip).GetFloatValue();

    /// <summary>How long a level takes to build, with everything that makes builders faster.</summary>
    public int GetBuildTime(DataCenter.BuildingLevel.DataNode level) =>
        GetStatFormula("BuildTimeFormula")?.GetSeconds(level.BuildTime) ?? level.BuildTime;

    /// <summary>What bonuses add to a building's value; 0 for a value that has none.</summary>
    public long GetUIBuildingAdditionalStat(string statId, string value) =>
        DisplayFormulas.TryGetValue(statId, out var formula) && Util.TryParse(value, out long number)
            ? (long)(GetStatFormula(formula)?.GetResult((EStatCalcArg.Arg0, number)) ?? 0)
            : 0;

    /// <summary>What soldiers carry who could carry `amount` by themselves. Commanders count only when all that are named are the player's.</summary>
    public float ApplySoldierLoadageFormula(long amount, int primaryCommanderTemplateId, int secondaryCommanderTemplateId)
    {
        var main = CommanderManager.Instance.GetCommander(primaryCommanderTemplateId);
        var sub = CommanderManager.Instance.GetCommander(secondaryCommanderTemplateId);
        if (main is null || secondaryCommanderTemplateId != 0 && sub is null)
            return TroopRules.GetLoad(this, amount, null, null);
        return TroopRules.GetLoad(this, amount, main.Stats, sub?.Stats);
    }

    /// <summary>A heading of the buff lists with all that the player and these commanders have under it.</summary>
    public (string Name, string Value, string Icon) GetBuffInfoTotalStat(
        DataCenter.UIBuffInfo.DataNode row,
        CommanderData? primaryCommander,
        CommanderData? secondaryCommander
    )
    {
        var stats = row.StatDataList.Select(static one => Tables.Stat.GetDataNode(one.StatId)).OfType<DataCenter.Stat.DataNode>().ToArray();
        var sum = stats.Sum(stat =>
            (StorageOf(stat.Id)?.GetSpecificStat(stat.Id).Sum(static one => one.GetFloatValue()) ?? 0)
            + (primaryCommander?.Stats.GetAbilityAndSkillValue(stat.Id) ?? 0)
            + (secondaryCommander?.Stats.GetSkillValue(stat.Id) ?? 0)
        );
        var unit = stats.FirstOrDefault()?.StatUnit ?? EStatUnit.None;
        return (StringTable.GetBuffNameString(row.Id) ?? "", StatValue.Format(unit, sum), row.Icon);
    }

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

    /// <summary>The alliance's details name all of its bonuses: they take the place of those that were known.</summary>
    public void ReplaceAllianceStats(IEnumerable<StatData> all) => OnSC_CHANGE_ALLIANCE_STAT_DATA(all, [.. _allianceStats]);

    public void ClearAllianceStat() => ReplaceAllianceStats([]);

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

    // The server does not send what a civilization gives: it follows from the table.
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
