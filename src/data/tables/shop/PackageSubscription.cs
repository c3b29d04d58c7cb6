namespace DataCenter.PackageSubscription;

/// Subscriptions: how long they last and what each day brings.
[Table(150)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public int AddDay { get; private set; }
    public GoodsNode[] GoodsList { get; private set; }
}

[Row]
public sealed partial class GoodsNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
    public EPackageConditionType? ConditionType { get; private set; }
}
