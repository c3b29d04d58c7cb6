using NetworkMessage;
using FieldRow = DataCenter.FieldObjectAllianceResourceObject.DataNode;

namespace DataCenter;

/// <summary>
/// What buildings cost an alliance, how much it can store, what its fields give to members, and what carriages bring. Client and servers
/// both use these rules.
/// </summary>
public static class TerritoryRules
{
    private const int MillisecondsPerHour = 3_600_000;

    /// <summary>Returns the currency of which this resource field gives each member a share; null when it gives none.</summary>
    public static ECurrencyType? GetBonusCurrency(FieldRow row) =>
        row is { TerritoryBonusCurrencyDataList.Length: > 0, AllianceResourceObjectType: <= EAllianceResourceObjectType.AllianceGoldVein }
            ? ECurrencyType.Food + (int)row.AllianceResourceObjectType
            : null;

    /// <summary>
    /// Returns the most of a currency that can wait for a member. `earning` is what all fields together yield in each period.
    /// </summary>
    public static double GetBonusCap(DataTables tables, long earning)
    {
        var wholeHours =
            tables.CustomLoaders.AllianceSettingCustomLoader.GetValue(EAllianceSetting.TerritoryBonusCurrencyKeepTime)
            / MillisecondsPerHour;
        return Math.Round(earning * GetBonusShare(tables) * wholeHours);
    }

    /// <summary>Returns how much waits for a member to collect after this time. An amount above the cap stays as it is.</summary>
    public static double GrowBonus(DataTables tables, double amount, long earning, TimeSpan time)
    {
        var grown = amount + earning * GetBonusShare(tables) * GetPeriods(tables, time);
        return Math.Max(amount, Math.Min(grown, GetBonusCap(tables, earning)));
    }

    /// <summary>Returns how many periods this time has, with the fraction. An alliance's fields yield once a period.</summary>
    public static double GetPeriods(DataTables tables, TimeSpan time) =>
        time.TotalMilliseconds
        / Math.Max(1, tables.CustomLoaders.AllianceSettingCustomLoader.GetValue(EAllianceSetting.TerritoryEarningGetTime));

    /// <summary>Returns how much of a sent amount arrives, rounded up. `taxRate` is in per cent.</summary>
    public static long AfterTax(long amount, decimal taxRate) => (long)Math.Ceiling(amount * Math.Max(0, 100 - taxRate) / 100);

    /// <summary>Returns a carriage's speed in map units a second. `bonus` is that of the trading post, in per cent.</summary>
    public static float GetCarriageSpeed(DataTables tables, IPlayerStats player, float bonus) =>
        TroopRules.Increase(player, tables.FieldObjectAssistCarriage.CommonNode.MoveSpeed, bonus);

    /// <summary>Returns what an alliance pays of one currency for a building. `discount` is in per cent.</summary>
    public static long PriceOf(IPlayerStats player, long amount, float discount) =>
        Calculate(player, "AllianceBuildingConstructionCost", amount, discount);

    /// <summary>Returns how much of one currency an alliance can store: `room`, raised by its bonus in per cent.</summary>
    public static long StorageOf(IPlayerStats player, long room, float bonus) => Calculate(player, "AllianceStorageMaxValue", room, bonus);

    private static long Calculate(IPlayerStats player, string formula, long value, float percent) =>
        (long)MathF.Round(player.GetStatFormula(formula)?.GetResult((EStatCalcArg.Arg0, value), (EStatCalcArg.Arg2, percent)) ?? 0);

    private static double GetBonusShare(DataTables tables) =>
        tables.CustomLoaders.AllianceSettingCustomLoader.GetValue(EAllianceSetting.TerritoryBonusCurrencyGetRate) / 100.0;
}
