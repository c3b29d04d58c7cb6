namespace DataCenter.WeekAttendanceBook;

/// Rewards for coming every day of a week.
[Table(188)]
public sealed partial class Root
{
    public DataNode DataNode { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    public string Id { get; private set; }
    public int TemplateId { get; private set; }
    public int TempleLevel { get; private set; }
    public int Period { get; private set; }
    public RewardInfoNode[] RewardInfoList { get; private set; }
}

[Row]
public sealed partial class RewardInfoNode
{
    [Index] public int Order { get; private set; }
    [Key] public int TemplateId { get; private set; }
    public int? NextRewardTemplateId { get; private set; }
    public RewardNode[] RewardList { get; private set; }
}

[Row]
public sealed partial class RewardNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}
