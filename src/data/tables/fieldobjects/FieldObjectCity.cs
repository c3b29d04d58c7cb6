namespace DataCenter.FieldObjectCity;

/// What holds for every city on the map.
[Table(69)]
public sealed partial class Root
{
    public DataNode DataNode { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    public StationNode StationNode { get; private set; }
}

[Row]
public sealed partial class StationNode
{
    public bool IsOneTroopPerUser { get; private set; }
    public int MaxTroopSize { get; private set; }
}
