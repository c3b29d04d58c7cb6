/*
 * Holds one node for all cities, with no key, to limit the troops stationed in a city.
 */
namespace DataCenter.FieldObjectCity;

/// <summary>Settings that all cities on the map share.</summary>
[Table(69)]
public sealed partial class Root
{
    public partial DataNode DataNode { get; }
}

[Row]
public sealed partial class DataNode
{
    public partial StationNode StationNode { get; }
}

[Row]
public sealed partial class StationNode
{
    public partial bool IsOneTroopPerUser { get; }
    public partial int MaxTroopSize { get; }
}
