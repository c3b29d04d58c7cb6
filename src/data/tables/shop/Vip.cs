namespace DataCenter.Vip;

/// VIP levels: points they need, what they give for good and each day.
[Table(128)]
public sealed partial class Root
{
    public VipInfoNode VipInfoNode { get; private set; }
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class VipInfoNode
{
    public long MaxAmount { get; private set; }
    public long MinAmount { get; private set; }
    public long VipOverPoint { get; private set; }
    [Asset] public string Icon { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public int Level { get; private set; }
    public int RequirePoint { get; private set; }
    [Asset] public string ImagePath { get; private set; }
    [Reference("Package.Data@id")] public string PackageId { get; private set; }
    public StatDataNode[] StatDataList { get; private set; }
    public DailyRewardNode[] DailyRewardList { get; private set; }
}

[Row]
public sealed partial class StatDataNode
{
    [Reference("Stat.Data@id")] public string StatId { get; private set; }
    public EStatRange StatRange { get; private set; }
    public string StatValue { get; private set; }
    public EStatReason StatReason { get; private set; }
    public bool IsNew { get; private set; }
    public int SortOrder { get; private set; }
}

[Row]
public sealed partial class DailyRewardNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
    public int SortOrder { get; private set; }
}
