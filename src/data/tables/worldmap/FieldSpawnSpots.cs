using System.Numerics;

namespace DataCenter.FieldSpawnSpots;

/// Where the fixed objects of each map stand.
[Table(54)]
public sealed partial class Root
{
    public FieldMapInfoNode[] FieldMapInfoList { get; private set; }
}

[Row]
public sealed partial class FieldMapInfoNode
{
    [Key] public int Index { get; private set; }
    public StaticSpotGroupNode[] StaticSpotGroupList { get; private set; }
}

[Row]
public sealed partial class StaticSpotGroupNode
{
    [Key] public EFieldObjectType FieldObjectType { get; private set; }
    public SpotDataNode[] SpotDataList { get; private set; }
}

[Row]
public sealed partial class SpotDataNode
{
    [Key] public int TemplateId { get; private set; }
    public Vector3 Position { get; private set; }
    public int SpawnId { get; private set; }
}
