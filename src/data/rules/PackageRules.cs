using System.Globalization;

namespace DataCenter;

/// <summary>The rules of the shop. Client and realm both use them. Days, weeks and months are in UTC.</summary>
public static class PackageRules
{
    /// <summary>Whether a purchase limit of this type has been reset between the two times.</summary>
    public static bool HasReset(EPackagePurchaseLimitType? limit, DateTime then, DateTime now) =>
        limit switch
        {
            EPackagePurchaseLimitType.PerDay => then.Date < now.Date,
            EPackagePurchaseLimitType.PerMonth => MonthOf(then) < MonthOf(now),
            _ => false,
        };

    /// <summary>Returns when a purchase limit of this type is reset next; null when it never is.</summary>
    public static DateTime? NextReset(EPackagePurchaseLimitType? limit, DateTime now) =>
        limit switch
        {
            EPackagePurchaseLimitType.PerDay => now.Date.AddDays(1),
            EPackagePurchaseLimitType.PerMonth => MonthOf(now).AddMonths(1),
            _ => null,
        };

    /// <summary>Returns when the player can take a daily gift again, after taking it at `last`.</summary>
    public static DateTime NextGift(DateTime last) => last.Date.AddDays(1);

    /// <summary>Returns how many purchases now count against the package's limit.</summary>
    public static int Bought(Package.DataNode row, PackagePurchaseData? record, DateTime now) =>
        record is null || HasReset(row.PackagePurchaseLimitNode?.LimitType, record.lastPurchaseDate, now) ? 0 : record.purchaseAmount;

    /// <summary>Whether the player has reached the package's purchase limit. A limit without an amount allows one purchase.</summary>
    public static bool IsSoldOut(Package.DataNode row, PackagePurchaseData? record, DateTime now) =>
        row.PackagePurchaseLimitNode is { LimitType: not EPackagePurchaseLimitType.None } limit
        && Bought(row, record, now) >= Math.Max(1, limit.LimitAmount ?? 1);

    /// <summary>
    /// Whether the package is on sale now. If its start or end can't be read, it never is. `serverTime` is compared with rows whose start
    /// and end are numbers of seconds.
    /// </summary>
    public static bool IsInTerm(Package.DataNode row, DateTime now, float serverTime) =>
        row.AvailableTimeNode switch
        {
            null or { TimeType: EPackageTimeType.None } => true,
            { TimeType: EPackageTimeType.DateTime } term => DateOf(term.Start) <= now && now <= DateOf(term.End),
            { TimeType: EPackageTimeType.ServerTime } term => NumberOf(term.Start) <= serverTime && serverTime <= NumberOf(term.End),
            _ => false,
        };

    /// <summary>Returns the Monday, at 00:00, on which the present week of the VIP store began.</summary>
    public static DateTime WeekOf(DateTime now) => now.Date.AddDays(-(((int)now.DayOfWeek + 6) % 7));

    /// <summary>Returns the box that belongs to this item of a package; null when the item is no box.</summary>
    public static Box.DataNode? BoxOf(DataTables tables, string? itemId) =>
        tables.ItemNormal.GetDataNode(itemId ?? "")?.RewardTypeInfoNode is { StuffType: EStuffType.Box } holds
            ? tables.Box.GetDataNode(holds.StuffId)
            : null;

    /// <summary>
    /// Returns the VIP level for this number of points; null for an empty table. A row's `RequirePoint` is the total at which the next
    /// level begins.
    /// </summary>
    public static Vip.DataNode? VipLevelAt(DataTables tables, long points) =>
        tables.Vip.DataList.FirstOrDefault(row => row.RequirePoint > points) ?? tables.Vip.DataList.LastOrDefault();

    /// <summary>Returns the VIP points for a day's check-in, after this number of earlier ones.</summary>
    public static long VipPointsAfter(DataTables tables, long checkIns)
    {
        var rows = tables.VipDailyPoint.DataList;
        return (rows.LastOrDefault(row => row.CheckInDay <= checkIns + 1) ?? rows.LastOrDefault())?.VipPointAmount ?? 0;
    }

    /// <summary>Returns the pass's level for this experience, beginning with 1. The result can be above the pass's last level.</summary>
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
