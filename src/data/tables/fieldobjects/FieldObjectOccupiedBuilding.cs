namespace DataCenter.FieldObjectOccupiedBuilding;

/// What holds for all cracks, passes and sanctuaries: territory, and when they open and close.
[Table(118)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public EFieldObjectType Type { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public int TerritorySize { get; private set; }
    public int AllianceOffLimitAreaSize { get; private set; }
    public int TeleportOffLimitAreaSize { get; private set; }
    public OccupiedBuildingStateSettingNode[] OccupiedBuildingStateSettingList { get; private set; }
    public OccupiedBuildingUINode[] OccupiedBuildingUIList { get; private set; }
}

[Row]
public sealed partial class OccupiedBuildingStateSettingNode
{
    public string? SubType { get; private set; }
    public int OpenedWaitMinute { get; private set; }
    public bool KeepOpened { get; private set; }
    public int? OpenedMinute { get; private set; }
    public int? ClosedMinute { get; private set; }
    public bool NeedConnectToOccupy { get; private set; }
}

[Row]
public sealed partial class OccupiedBuildingUINode
{
    [Key] public int Level { get; private set; }
    public string OccupiedBuildingCardGroup { get; private set; }
    public int OccupiedBuildingCardGroupOrder { get; private set; }
}
