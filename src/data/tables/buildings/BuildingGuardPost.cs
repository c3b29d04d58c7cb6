namespace DataCenter.BuildingGuardPost;

/// <summary>The guard post: how fast it is repaired, and how its state changes attack and defence. No rule uses these numbers.</summary>
[Table(83)]
public sealed partial class Root
{
    public partial DataNode DataNode { get; }
}

[Row]
public sealed partial class DataNode
{
    public partial int RepairTerm { get; }
    public partial float RepairRate { get; }
    public partial GuardPostStateNode[] GuardPostStateList { get; }
}

[Row]
public sealed partial class GuardPostStateNode
{
    public partial string StateString { get; }
    public partial float MinHPPercent { get; }
    public partial float AddAttackRate { get; }
    public partial float DefenseRate { get; }
}
