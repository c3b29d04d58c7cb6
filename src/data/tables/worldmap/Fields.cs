/*
 * Describes the building blocks of the map. One FieldSizeNode sets the measures for all templates,
 * and a template lists its objects and the wealth of its tiles. Changing the measures therefore
 * affects how the contents of every template are read.
 */
using System.Numerics;

namespace DataCenter.Fields;

/// <summary>Templates of map chunks: what stands on them and how rich each tile is.</summary>
[Table(7, Sheets = ["Field.xml"])]
public sealed partial class Root
{
    public partial FieldSizeNode FieldSizeNode { get; }
    public partial FieldTemplateNode[] FieldTemplateList { get; }
}

[Row]
public sealed partial class FieldSizeNode
{
    public partial int TileCountPerChunk { get; }
    /// <summary>
    /// A float, so a tile need not span a whole number of map units.
    /// </summary>
    public partial float UnitPerTile { get; }
    public partial int ChunkWidth { get; }
    public partial int ChunkHeight { get; }
}

[Row]
public sealed partial class FieldTemplateNode
{
    [Key] public partial int TemplateId { get; }
    public partial string Asset { get; }
    public partial FieldObjectNode[] FieldObjectList { get; }
    public partial WealthyInfoNode[] WealthyInfoList { get; }
}

[Row]
public sealed partial class FieldObjectNode
{
    public partial int TemplateId { get; }
    public partial int RefTemplateId { get; }
    public partial Vector3 Position { get; }
    /// <summary>
    /// Null when the template sets no rotation, which a reader can tell apart from a rotation of 0.
    /// </summary>
    public partial float? RotationY { get; }
}

[Row]
public sealed partial class WealthyInfoNode
{
    /// <summary>
    /// One number stands for the tile instead of an X and Y pair. As the key, it allows one wealth
    /// per tile in a template.
    /// </summary>
    [Key] public partial int TileIndex { get; }
    public partial EResourceWealthy Wealth { get; }
}
