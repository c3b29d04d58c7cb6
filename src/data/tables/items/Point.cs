namespace DataCenter.Point;

/// Points that the player collects: icon, bounds, when they start anew.
[Table(9)]
public sealed partial class Root
{
    public PointDataNode[] PointDataList { get; private set; }
}

[Row, Texts("PointName")]
public sealed partial class PointDataNode
{
    [Key] public EPointType Id { get; private set; }
    public string Icon { get; private set; }
    public int Digit { get; private set; }
    public int? PointMin { get; private set; }
    public int? PointMax { get; private set; }
    public bool IsAutoCharge { get; private set; }
    public EResetType? ResetType { get; private set; }
    public int? ResetCount { get; private set; }
    public float? AutoChargeCount { get; private set; }
    public int? MaxChargeCount { get; private set; }
    public bool? CanOverpossess { get; private set; }
}
