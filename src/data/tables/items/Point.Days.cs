namespace DataCenter.Point;

public sealed partial class PointDataNode
{
    /// <summary>
    /// Returns how many of these points a player has at the start of a new day; null when the points are not reset each day.
    /// </summary>
    public int? GetCountOfNewDay() => ResetType == EResetType.Daily ? ResetCount ?? 0 : null;
}
