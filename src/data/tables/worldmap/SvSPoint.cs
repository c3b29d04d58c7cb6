/*
 * Gives the icon and the localized name for each type of point in the war between kingdoms.
 */
namespace DataCenter.SvSPoint;

/// <summary>Points of the war between kingdoms.</summary>
[Table(184)]
public sealed class Root : TableRoot<ESvSPointType, DataNode>;

[Row, Texts("SvSPointName")]
public sealed partial class DataNode
{
    [Key] public partial ESvSPointType Type { get; }
    [Asset] public partial string Icon { get; }
}
