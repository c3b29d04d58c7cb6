using System.Globalization;
using DataCenter;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>
/// Every lasting bonus that the player has, from buildings, research, the civilization and all else, and what the tables' formulas make of
/// them.
/// </summary>
public sealed class StatManager : VanillaSingleton<StatManager>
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
    };

    private readonly Dictionary<string, double> _totals = [];
    private readonly Dictionary<string, StatFormula> _formulas;

    public StatManager() => _formulas = StatFormula.ReadAll(DataContext.Tables, GetStatFloatValue);

    public Subject<Unit> StatChanged { get; } = new();

    public float GetStatFloatValue(string statId) => (float)_totals.GetValueOrDefault(statId);

    /// <summary>Null for a name that the tables don't know.</summary>
    public StatFormula? GetStatFormula(string id) => _formulas.GetValueOrDefault(id);

    /// <summary>How long a level takes to build, with everything that makes builders faster.</summary>
    public int GetBuildTime(DataCenter.BuildingLevel.DataNode level) =>
        GetStatFormula("BuildTimeFormula")?.GetSeconds(level.BuildTime) ?? level.BuildTime;

    /// <summary>What bonuses add to a building's value; 0 for a value that has none.</summary>
    public long GetUIBuildingAdditionalStat(string statId, string value) =>
        DisplayFormulas.TryGetValue(statId, out var formula) && Util.TryParse(value, out long number)
            ? (long)(GetStatFormula(formula)?.GetResult((EStatCalcArg.Arg0, number)) ?? 0)
            : 0;

    public void OnSC_CHANGE_STAT_DATA(SC_CHANGE_STAT_DATA message)
    {
        foreach (var one in message.deleted)
            Add(one, -1);
        foreach (var one in message.added)
            Add(one, 1);
        StatChanged.OnNext(Unit.Default);
    }

    private void Add(StatData one, int sign)
    {
        if (
            DataContext.Tables.Stat.GetDataNodeByIndex(one.templateId) is { StatValueType: EStatValueType.Value } row
            && double.TryParse(one.value, CultureInfo.InvariantCulture, out var value)
        )
            _totals[row.Id] = _totals.GetValueOrDefault(row.Id) + sign * value;
    }
}
