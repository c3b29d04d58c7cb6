namespace DataCenter.Point;

public sealed partial class PointDataNode
{
    /// <summary>How many each new day begins with; null for points that outlast the day.</summary>
    public int? GetCountOfNewDay() => ResetType == EResetType.Daily ? ResetCount ?? 0 : null;
}
