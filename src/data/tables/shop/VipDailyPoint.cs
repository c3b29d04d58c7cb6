namespace DataCenter.VipDailyPoint;

/// VIP points for coming every day.
[Table(129)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public int CheckInDay { get; private set; }
    public long VipPointAmount { get; private set; }
}
