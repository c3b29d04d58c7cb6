/*
 * Gives the sight of map objects by kind and sub-type, which VisionRules.GetSeen turns into a
 * square of fog cells.
 */
namespace DataCenter.FieldObjectVision;

/// <summary>How far map objects see through the fog.</summary>
[Table(93)]
public sealed class Root : TableRoot<EFieldObjectType, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial EFieldObjectType FieldObjectType { get; }
    public partial SubTypeInfoNode[] SubTypeInfoList { get; }
}

[Row]
public sealed partial class SubTypeInfoNode
{
    /// <summary>
    /// GetSeen compares this with regard to case. When its caller names no sub-type, it takes the
    /// first entry, so the order of the list matters.
    /// </summary>
    public partial string? SubType { get; }
    /// <summary>
    /// Reaches this far to each side of the object, in map units. With a range of 30 at (50, 50),
    /// the square runs from 20 to 80, which is cells 1 to 4 on both axes.
    /// </summary>
    public partial int VisionRange { get; }
    public partial int DiscoveryTerritorySize { get; }
}
