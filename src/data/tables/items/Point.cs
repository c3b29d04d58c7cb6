/*
 * Keeps one row for a kind of point, found by its EPointType, with limits, reset and automatic
 * charging. GetCountOfNewDay reads the reset from here.
 */
namespace DataCenter.Point;

/// <summary>Points that the player collects: their icons, their limits, and when they are reset.</summary>
[Table(9)]
public sealed partial class Root
{
    public partial PointDataNode[] PointDataList { get; }
}

[Row, Texts("PointName")]
public sealed partial class PointDataNode
{
    [Key] public partial EPointType Id { get; }
    public partial string Icon { get; }
    public partial int Digit { get; }
    public partial int? PointMin { get; }
    public partial int? PointMax { get; }
    public partial bool IsAutoCharge { get; }
    public partial EResetType? ResetType { get; }
    /// <summary>
    /// Used for a new day only if ResetType is Daily: 5 gives 5 points, null gives 0. With another
    /// ResetType that method returns null whatever stands here.
    /// </summary>
    public partial int? ResetCount { get; }
    public partial float? AutoChargeCount { get; }
    public partial int? MaxChargeCount { get; }
    public partial bool? CanOverpossess { get; }
}
