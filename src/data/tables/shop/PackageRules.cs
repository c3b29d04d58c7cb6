using System.Globalization;

namespace DataCenter;

/// <summary>The shop's rules that client and realm both go by. Days, weeks and months are those of UTC.</summary>
public static class PackageRules
{
    /// <summary>A limit of this kind has begun anew between the two moments.</summary>
    public static bool HasReset(EPackagePurchaseLimitType? limit, DateTime then, DateTime now) =>
        limit switch
        {
            EPackagePurchaseLimitType.PerDay => then.Date < now.Date,
            EPackagePurchaseLimitType.PerMonth => MonthOf(then) < MonthOf(now),
            _ => false,
        };

    /// <summary>Null for a limit that never begins anew.</summary>
    public static DateTime? NextReset(EPackagePurchaseLimitType? limit, DateTime now) =>
        limit switch
        {
            EPackagePurchaseLimitType.PerDay => now.Date.AddDays(1),
            EPackagePurchaseLimitType.PerMonth => MonthOf(now).AddMonths(1),
            _ => null,
        };

    /// <summary>How many purchases count against the package's limit now.</summary>
    public static int Bought(Package.DataNode row, PackagePurchaseData? record, DateTime now) =>
        record is null || HasReset(row.PackagePurchaseLimitNode?.LimitType, record.lastPurchaseDate, now) ? 0 : record.purchaseAmount;

    /// <summary>A limit without an amount allows one purchase.</summary>
    public static bool IsSoldOut(Package.DataNode row, PackagePurchaseData? record, DateTime now) =>
        row.PackagePurchaseLimitNode is { LimitType: not EPackagePurchaseLimitType.None } limit
        && Bought(row, record, now) >= Math.Max(1, limit.LimitAmount ?? 1);

    /// <summary>A window whose ends cannot be read is never open. `serverTime` is in seconds.</summary>
    public static bool IsInTerm(Package.DataNode row, DateTime now, float serverTime) =>
        row.AvailableTimeNode switch
        {
            null or { TimeType: EPackageTimeType.None } => true,
            { TimeType: EPackageTimeType.DateTime } term => DateOf(term.Start) <= now && now <= DateOf(term.End),
            { TimeType: EPackageTimeType.ServerTime } term => NumberOf(term.Start) <= serverTime && serverTime <= NumberOf(term.End),
            _ => false,
        };

    /// <summary>The Monday at 00:00 with which the VIP store's week began.</summary>
    public static DateTime WeekOf(DateTime now) => now.Date.AddDays(-(((int)now.DayOfWeek + 6) % 7));

    /// <summary>The box behind a package's item; null for goods that are no box.</summary>
    public static Box.DataNode? BoxOf(DataTables tables, string? itemId) =>
        tables.ItemNormal.GetDataNode(itemId ?? "")?.RewardTypeInfoNode is { StuffType: EStuffType.Box } holds
            ? tables.Box.GetDataNode(holds.StuffId)
            : null;

    /// <summary>A row's `RequirePoint` is the total at which its level is left. Null for an empty table.</summary>
    public static Vip.DataNode? VipLevelAt(DataTables tables, long points) =>
        tables.Vip.DataList.FirstOrDefault(row => row.RequirePoint > points) ?? tables.Vip.DataList.LastOrDefault();

    /// <summary>The VIP points of the check-in that follows so many earlier ones.</summary>
    public static long VipPointsAfter(DataTables tables, long checkIns)
    {
        var rows = tables.VipDailyPoint.DataList;
        return (rows.LastOrDefault(row => row.CheckInDay <= checkIns + 1) ?? rows.LastOrDefault())?.VipPointAmount ?? 0;
    }

    /// <summary>No experience is level 1. Not capped at the pass's last level.</summary>
    public static int PassLevelAt(BattlePass.DataNode pass, long exp) => pass.LevelUpExp > 0 ? (int)(exp / pass.LevelUpExp) + 1 : 0;

    private static DateTime MonthOf(DateTime time) => time.Date.AddDays(1 - time.Day);

    private static DateTime? DateOf(string text) =>
        DateTime.TryParse(
            text,
            CultureInfo.InvariantCulture,
            DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal,
            out var date
        )
            ? date
            : null;

    private static int? NumberOf(string text) =>
        int.TryParse(text, NumberStyles.Any, CultureInfo.InvariantCulture, out var number) ? number : null;
}
