namespace DataCenter.BuildingGuardPost;

/// The guard post.
[Table(83)]
public sealed partial class Root
{
    public DataNode DataNode { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    public int RepairTerm { get; private set; }
    public float RepairRate { get; private set; }
    public GuardPostStateNode[] GuardPostStateList { get; private set; }
}

[Row]
public sealed partial class GuardPostStateNode
{
    public string StateString { get; private set; }
    public float MinHPPercent { get; private set; }
    public float AddAttackRate { get; private set; }
    public float DefenseRate { get; private set; }
}
