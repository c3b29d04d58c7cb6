using NetworkMessage;
using FieldRow = DataCenter.FieldObjectAllianceResourceObject.DataNode;

namespace DataCenter;

/// <summary>What members get from their alliance's fields, and what carriages bring. Client and servers reckon by it alike.</summary>
public static class TerritoryRules
{
    private const int MillisecondsPerHour = 3_600_000;

    /// <summary>What each member gets a share of from such a field; null for nothing.</summary>
    public static ECurrencyType? GetBonusCurrency(FieldRow row) =>
        row is { TerritoryBonusCurrencyDataList.Length: > 0, AllianceResourceObjectType: <= EAllianceResourceObjectType.AllianceGoldVein }
            ? ECurrencyType.Food + (int)row.AllianceResourceObjectType
            : null;

    /// <summary>The most of a currency that waits for a member, where the fields together yield `earning` in each period.</summary>
    public static double GetBonusCap(DataTables tables, long earning)
    {
        var wholeHours =
            tables.CustomLoaders.AllianceSettingCustomLoader.GetValue(EAllianceSetting.TerritoryBonusCurrencyKeepTime)
            / MillisecondsPerHour;
        return Math.Round(earning * GetBonusShare(tables) * wholeHours);
    }

    /// <summary>A member's share after so much time. What is above the cap already stays as it is.</summary>
    public static double GrowBonus(DataTables tables, double amount, long earning, TimeSpan time)
    {
        var grown = amount + earning * GetBonusShare(tables) * GetPeriods(tables, time);
        return Math.Max(amount, Math.Min(grown, GetBonusCap(tables, earning)));
    }

    /// <summary>How often the fields yield in so much time, with the fraction.</summary>
    public static double GetPeriods(DataTables tables, TimeSpan time) =>
        time.TotalMilliseconds
        / Math.Max(1, tables.CustomLoaders.AllianceSettingCustomLoader.GetValue(EAllianceSetting.TerritoryEarningGetTime));

    /// <summary>What arrives of an amount, rounded up. The tax is in per cent.</summary>
    public static long AfterTax(long amount, decimal taxRate) => (long)Math.Ceiling(amount * Math.Max(0, 100 - taxRate) / 100);

    /// <summary>Units a second, with the trading post's bonus, in per cent.</summary>
    public static float GetCarriageSpeed(DataTables tables, IPlayerStats player, float bonus) =>
        TroopRules.Increase(player, tables.FieldObjectAssistCarriage.CommonNode.MoveSpeed, bonus);

    private static double GetBonusShare(DataTables tables) =>
        tables.CustomLoaders.AllianceSettingCustomLoader.GetValue(EAllianceSetting.TerritoryBonusCurrencyGetRate) / 100.0;
}
