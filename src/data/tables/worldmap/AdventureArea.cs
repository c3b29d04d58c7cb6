/*
 * Sets up the battles of the adventure, found by area id or by TemplateId. A row names a map, the
 * start of the camera, and slots for enemies and troops. Slots hold no coordinates: they refer to
 * spots in AdventureFieldSpawnSpots, which has the positions.
 */
namespace DataCenter.AdventureArea;

/// <summary>The battles of the adventure: the camera, the enemies and the positions for troops.</summary>
[Table(177)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string AdventureAreaId { get; }
    [Index] public partial int TemplateId { get; }
    public partial int MapIndex { get; }
    public partial CameraNode CameraNode { get; }
    public partial AdventureEnemySlotNode[] AdventureEnemySlotList { get; }
    public partial AdventureTroopSlotNode[] AdventureTroopSlotList { get; }
}

[Row]
public sealed partial class CameraNode
{
    public partial float CameraStartPositionX { get; }
    public partial float CameraStartPositionY { get; }
    public partial float CameraStartDistance { get; }
}

[Row]
public sealed partial class AdventureEnemySlotNode
{
    public partial int Index { get; }
    /// <summary>
    /// Spots are grouped by map in AdventureFieldSpawnSpots, so finding one takes the map as well
    /// as this number.
    /// </summary>
    [Reference("AdventureFieldSpawnSpots.FieldMapInfo.SpotData@templateId")] public partial int SpotTemplateId { get; }
    /// <summary>
    /// Refers to a row of NpcLevel, which fixes the monster, its level and its troop at once.
    /// </summary>
    [Reference("NpcLevel.Data@id")] public partial string NpcLevelId { get; }
    [Asset] public partial string AdventureFloatingUIIcon { get; }
    public partial bool IsBoss { get; }
}

[Row]
public sealed partial class AdventureTroopSlotNode
{
    public partial int Index { get; }
    /// <summary>
    /// A troop slot names only a place, while an enemy slot also names who stands there.
    /// </summary>
    [Reference("AdventureFieldSpawnSpots.FieldMapInfo.SpotData@templateId")] public partial int SpotTemplateId { get; }
}
