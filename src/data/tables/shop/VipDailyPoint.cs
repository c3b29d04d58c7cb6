namespace DataCenter.VipDailyPoint;

/// <summary>The VIP points that a player gets for coming every day.</summary>
[Table(129)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial int CheckInDay { get; }
    public partial long VipPointAmount { get; }
}
