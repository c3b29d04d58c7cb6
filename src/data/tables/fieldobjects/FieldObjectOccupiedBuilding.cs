/*
 * Keeps one row for each building type, with the enum itself as key. Cracks, passes and
 * sanctuaries reach their row through FieldObjectType, so a change here affects all buildings of
 * that type.
 */
namespace DataCenter.FieldObjectOccupiedBuilding;

/// <summary>Settings that all cracks, passes or sanctuaries share: their territory, and when they open and close.</summary>
[Table(118)]
public sealed class Root : TableRoot<EFieldObjectType, int, DataNode>;

[Row, Texts("OccupiedBuildingName")]
public sealed partial class DataNode
{
    [Key] public partial EFieldObjectType Type { get; }
    [Index] public partial int TemplateId { get; }
    /// <summary>
    /// This size and the two below are stored separately; changing one leaves the others as they
    /// are.
    /// </summary>
    public partial int TerritorySize { get; }
    public partial int AllianceOffLimitAreaSize { get; }
    public partial int TeleportOffLimitAreaSize { get; }
    public partial OccupiedBuildingStateSettingNode[] OccupiedBuildingStateSettingList { get; }
    public partial OccupiedBuildingUINode[] OccupiedBuildingUIList { get; }
}

[Row]
public sealed partial class OccupiedBuildingStateSettingNode
{
    /// <summary>
    /// Null when the setting names no subtype.
    /// </summary>
    public partial string? SubType { get; }
    public partial int OpenedWaitMinute { get; }
    public partial bool KeepOpened { get; }
    /// <summary>
    /// Can be null, as can ClosedMinute, so look at KeepOpened and check both before calculating a
    /// time.
    /// </summary>
    public partial int? OpenedMinute { get; }
    public partial int? ClosedMinute { get; }
    public partial bool NeedConnectToOccupy { get; }
}

[Row]
public sealed partial class OccupiedBuildingUINode
{
    [Key] public partial int Level { get; }
    public partial string OccupiedBuildingCardGroup { get; }
    public partial int OccupiedBuildingCardGroupOrder { get; }
}
