/*
 * Gives each god a row with its packages and one mileage reward, while SettingNode holds what is
 * common to the page. The packages are only named here: their contents and limits come from the
 * Package table.
 */
namespace DataCenter.PackageDailyGod;

/// <summary>The shop page that features another god each day.</summary>
[Table(182)]
public sealed partial class Root
{
    public partial SettingNode SettingNode { get; }
    public partial DataNode[] DataList { get; }
}

[Row]
public sealed partial class SettingNode
{
    /// <summary>
    /// The cost stands once for the table and the reward once for each god, so a change here alters
    /// the price of all the mileage rewards together.
    /// </summary>
    public partial MileageRewardCostNode MileageRewardCostNode { get; }
    public partial DailyFreeRewardNode[] DailyFreeRewardList { get; }
}

[Row]
public sealed partial class MileageRewardCostNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}

[Row]
public sealed partial class DailyFreeRewardNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial string GodId { get; }
    [Asset] public partial string GodPortrait { get; }
    public partial int Order { get; }
    /// <summary>
    /// Wraps each id in a PackageNode, so take PackageId from the element before looking up the
    /// package.
    /// </summary>
    public partial PackageNode[] PackageList { get; }
    public partial MileageRewardNode MileageRewardNode { get; }
}

[Row]
public sealed partial class PackageNode
{
    [Reference("Package.Data@id")] public partial string PackageId { get; }
}

[Row]
public sealed partial class MileageRewardNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}
