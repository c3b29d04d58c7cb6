using System.Numerics;

namespace DataCenter.Fields;

/// Templates of map chunks: what stands on them and how rich each tile is.
[Table(7, Sheets = ["Field.xml"])]
public sealed partial class Root
{
    public FieldSizeNode FieldSizeNode { get; private set; }
    public FieldTemplateNode[] FieldTemplateList { get; private set; }
}

[Row]
public sealed partial class FieldSizeNode
{
    public int TileCountPerChunk { get; private set; }
    public float UnitPerTile { get; private set; }
    public int ChunkWidth { get; private set; }
    public int ChunkHeight { get; private set; }
}

[Row]
public sealed partial class FieldTemplateNode
{
    [Key] public int TemplateId { get; private set; }
    public string Asset { get; private set; }
    public FieldObjectNode[] FieldObjectList { get; private set; }
    public WealthyInfoNode[] WealthyInfoList { get; private set; }
}

[Row]
public sealed partial class FieldObjectNode
{
    public int TemplateId { get; private set; }
    public int RefTemplateId { get; private set; }
    public Vector3 Position { get; private set; }
    public float? RotationY { get; private set; }
}

[Row]
public sealed partial class WealthyInfoNode
{
    [Key] public int TileIndex { get; private set; }
    public EResourceWealthy Wealth { get; private set; }
}
