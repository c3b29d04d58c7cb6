/*
 * Lists where fixed objects stand, in three levels: the map, the kind of object, and the spots of
 * that kind. AdventureFieldSpawnSpots is built alike but has no level for the kind.
 */
using System.Numerics;

namespace DataCenter.FieldSpawnSpots;

/// <summary>Where the fixed objects of each map stand.</summary>
[Table(54)]
public sealed partial class Root
{
    public partial FieldMapInfoNode[] FieldMapInfoList { get; }
}

[Row]
public sealed partial class FieldMapInfoNode
{
    [Key] public partial int Index { get; }
    public partial StaticSpotGroupNode[] StaticSpotGroupList { get; }
}

[Row]
public sealed partial class StaticSpotGroupNode
{
    /// <summary>
    /// The key of the group within its map, so the spots of one kind belong together in one group.
    /// </summary>
    [Key] public partial EFieldObjectType FieldObjectType { get; }
    public partial SpotDataNode[] SpotDataList { get; }
}

[Row]
public sealed partial class SpotDataNode
{
    [Key] public partial int TemplateId { get; }
    public partial Vector3 Position { get; }
    public partial int SpawnId { get; }
}
