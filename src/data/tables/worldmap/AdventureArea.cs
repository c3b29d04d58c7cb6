namespace DataCenter.AdventureArea;

/// Battles of the adventure: camera, enemies and places for troops.
[Table(177)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string AdventureAreaId { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public int MapIndex { get; private set; }
    public CameraNode CameraNode { get; private set; }
    public AdventureEnemySlotNode[] AdventureEnemySlotList { get; private set; }
    public AdventureTroopSlotNode[] AdventureTroopSlotList { get; private set; }
}

[Row]
public sealed partial class CameraNode
{
    public float CameraStartPositionX { get; private set; }
    public float CameraStartPositionY { get; private set; }
    public float CameraStartDistance { get; private set; }
}

[Row]
public sealed partial class AdventureEnemySlotNode
{
    public int Index { get; private set; }
    [Reference("AdventureFieldSpawnSpots.FieldMapInfo.SpotData@templateId")] public int SpotTemplateId { get; private set; }
    [Reference("NpcLevel.Data@id")] public string NpcLevelId { get; private set; }
    [Asset] public string AdventureFloatingUIIcon { get; private set; }
    public bool IsBoss { get; private set; }
}

[Row]
public sealed partial class AdventureTroopSlotNode
{
    public int Index { get; private set; }
    [Reference("AdventureFieldSpawnSpots.FieldMapInfo.SpotData@templateId")] public int SpotTemplateId { get; private set; }
}
