namespace DataCenter.PackageDailyGod;

/// The shop page that features another god each day.
[Table(182)]
public sealed partial class Root
{
    public SettingNode SettingNode { get; private set; }
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class SettingNode
{
    public MileageRewardCostNode MileageRewardCostNode { get; private set; }
    public DailyFreeRewardNode[] DailyFreeRewardList { get; private set; }
}

[Row]
public sealed partial class MileageRewardCostNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}

[Row]
public sealed partial class DailyFreeRewardNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public string GodId { get; private set; }
    [Asset] public string GodPortrait { get; private set; }
    public int Order { get; private set; }
    public PackageNode[] PackageList { get; private set; }
    public MileageRewardNode MileageRewardNode { get; private set; }
}

[Row]
public sealed partial class PackageNode
{
    [Reference("Package.Data@id")] public string PackageId { get; private set; }
}

[Row]
public sealed partial class MileageRewardNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}
