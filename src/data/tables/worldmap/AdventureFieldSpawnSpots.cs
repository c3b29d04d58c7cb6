using System.Numerics;

namespace DataCenter.AdventureFieldSpawnSpots;

/// Where enemies and troops stand in each adventure map.
[Table(55)]
public sealed partial class Root
{
    public FieldMapInfoNode[] FieldMapInfoList { get; private set; }
}

[Row]
public sealed partial class FieldMapInfoNode
{
    [Key] public int Index { get; private set; }
    public SpotDataNode[] SpotDataList { get; private set; }
}

[Row]
public sealed partial class SpotDataNode
{
    [Key] public int TemplateId { get; private set; }
    public Vector3 Position { get; private set; }
    public int Rotation { get; private set; }
}
