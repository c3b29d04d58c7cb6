/*
 * Describes the VIP levels. The root is a single object instead of a keyed table, because it holds
 * one VipInfoNode for the whole system beside the list of levels. A level row links to a package
 * by id and nests its permanent stats and its daily rewards.
 */
namespace DataCenter.Vip;

/// <summary>VIP levels: the points they need, what they give permanently, and what they give each day.</summary>
[Table(128)]
public sealed partial class Root
{
    public partial VipInfoNode VipInfoNode { get; }
    public partial DataNode[] DataList { get; }
}

[Row]
public sealed partial class VipInfoNode
{
    public partial long MaxAmount { get; }
    public partial long MinAmount { get; }
    public partial long VipOverPoint { get; }
    [Asset] public partial string Icon { get; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial int Level { get; }
    /// <summary>
    /// An int, while the points in VipInfoNode and VipDailyPoint are long. Keep a player's total in
    /// a long and compare it with this value, which widens without loss.
    /// </summary>
    public partial int RequirePoint { get; }
    [Asset] public partial string ImagePath { get; }
    [Reference("Package.Data@id")] public partial string PackageId { get; }
    public partial StatDataNode[] StatDataList { get; }
    public partial DailyRewardNode[] DailyRewardList { get; }
}

[Row]
public sealed partial class StatDataNode
{
    [Reference("Stat.Data@id")] public partial string StatId { get; }
    public partial EStatRange StatRange { get; }
    /// <summary>
    /// Kept as text, so it must be parsed before any calculation. StatId and StatRange say which
    /// stat it belongs to and where that applies.
    /// </summary>
    public partial string StatValue { get; }
    public partial EStatReason StatReason { get; }
    public partial bool IsNew { get; }
    public partial int SortOrder { get; }
}

[Row]
public sealed partial class DailyRewardNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    /// <summary>
    /// A long, like the reward amounts in Adventure, whereas the amounts in StoreVip are int. Code
    /// that handles both should use long.
    /// </summary>
    public partial long StuffAmount { get; }
    public partial int SortOrder { get; }
}
