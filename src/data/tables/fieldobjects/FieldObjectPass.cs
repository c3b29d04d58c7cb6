/*
 * Describes each pass: its garrison, the limits for stationed troops, and the stuffs and SvS
 * points for its first occupation. Unlike cracks, it gives no stats and no points for the time
 * held. Shared territory and opening times come from FieldObjectOccupiedBuilding, and a row may
 * add its own wait before it opens fully.
 */
namespace DataCenter.FieldObjectPass;

/// <summary>Passes between the areas of a map: garrison and rewards.</summary>
[Table(120)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row, Texts("PassName")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    /// <summary>
    /// Matches the key of that table, so passes of one type share a single row of settings.
    /// </summary>
    [Reference("FieldObjectOccupiedBuilding.Data@type")] public partial EFieldObjectType FieldObjectType { get; }
    public partial EPassType PassType { get; }
    public partial int Level { get; }
    [Reference("FieldObjectAsset.Data@id")] public partial string AssetId { get; }
    public partial FirstOccupationRewardNode[] FirstOccupationRewardList { get; }
    public partial TroopNode TroopNode { get; }
    public partial StationNode StationNode { get; }
    /// <summary>
    /// Null for a pass without such a step; check the node first and then the minutes inside it.
    /// </summary>
    public partial PartOpenedToFullOpenDataNode? PartOpenedToFullOpenDataNode { get; }
    public partial FirstOccupationSvSPointRewardNode[] FirstOccupationSvSPointRewardList { get; }
}

[Row]
public sealed partial class FirstOccupationRewardNode
{
    [Key] public partial int Index { get; }
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
    public partial bool IsLayerPopupDisplayAble { get; }
}

[Row]
public sealed partial class TroopNode
{
    public partial CommanderBasicSetNode CommanderBasicSetNode { get; }
    public partial SoldierNode[] SoldierList { get; }
}

[Row]
public sealed partial class CommanderBasicSetNode
{
    [Reference("CommanderBasicSet.Data@id")] public partial string MainId { get; }
    /// <summary>
    /// Null when the garrison has only a main commander.
    /// </summary>
    [Reference("CommanderBasicSet.Data@id")] public partial string? SubId { get; }
}

[Row]
public sealed partial class SoldierNode
{
    [Reference("Soldier.Data@id")] public partial string Id { get; }
    /// <summary>
    /// Counts one kind of soldier; the whole garrison is the sum over the list.
    /// </summary>
    public partial int Count { get; }
}

[Row]
public sealed partial class StationNode
{
    public partial bool IsOneTroopPerUser { get; }
    public partial int MaxTroopSize { get; }
}

[Row]
public sealed partial class PartOpenedToFullOpenDataNode
{
    /// <summary>
    /// Null even though the node exists means that no wait is set, which differs from a wait of 0.
    /// </summary>
    public partial int? FullOpenWaitMinute { get; }
}

[Row]
public sealed partial class FirstOccupationSvSPointRewardNode
{
    public partial ESvSPointType SvsPointType { get; }
    public partial long Amount { get; }
}
