/*
 * Holds a single book instead of a list, which is why DataNode carries no key attributes. Its
 * rewards have an order and also form a chain, each naming the next.
 */
namespace DataCenter.WeekAttendanceBook;

/// <summary>Rewards for logging in on each day of a week.</summary>
[Table(188)]
public sealed partial class Root
{
    public partial DataNode DataNode { get; }
}

[Row]
public sealed partial class DataNode
{
    public partial string Id { get; }
    public partial int TemplateId { get; }
    public partial int TempleLevel { get; }
    public partial int Period { get; }
    public partial RewardInfoNode[] RewardInfoList { get; }
}

[Row]
public sealed partial class RewardInfoNode
{
    [Index] public partial int Order { get; }
    [Key] public partial int TemplateId { get; }
    /// <summary>
    /// Holds the TemplateId of another reward in the list, not its Order; null means no reward
    /// follows.
    /// </summary>
    public partial int? NextRewardTemplateId { get; }
    public partial RewardNode[] RewardList { get; }
}

[Row]
public sealed partial class RewardNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}
