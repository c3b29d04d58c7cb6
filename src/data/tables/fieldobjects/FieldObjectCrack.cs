/*
 * Describes each crack: the troop that guards it, the limits for stationed troops, and what the
 * holder gains. Gains come as stuffs and SvS points for the first occupation, SvS points for the
 * time held, and stats with a condition. Territory and opening times are not here but in the
 * FieldObjectOccupiedBuilding row for the crack's FieldObjectType.
 */
namespace DataCenter.FieldObjectCrack;

/// <summary>Cracks: garrison, rewards and what holding one gives.</summary>
[Table(119)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row, Texts("CrackName")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    /// <summary>
    /// Matches the type column, which is the key of that table, so cracks of one type share its
    /// settings.
    /// </summary>
    [Reference("FieldObjectOccupiedBuilding.Data@type")] public partial EFieldObjectType FieldObjectType { get; }
    [Reference("FieldObjectAsset.Data@id")] public partial string AssetId { get; }
    public partial int Level { get; }
    public partial ECrackType CrackType { get; }
    public partial FirstOccupationRewardNode[] FirstOccupationRewardList { get; }
    public partial FirstOccupationSvSPointRewardNode[] FirstOccupationSvSPointRewardList { get; }
    public partial TroopNode TroopNode { get; }
    public partial StationNode StationNode { get; }
    public partial StatDataNode[] StatDataList { get; }
    /// <summary>
    /// Paid for holding the crack, not for taking it; the length of time that earns an amount is
    /// not stored in the node.
    /// </summary>
    public partial OccupySvSPointDurationRewardNode[] OccupySvSPointDurationRewardList { get; }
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
public sealed partial class FirstOccupationSvSPointRewardNode
{
    public partial ESvSPointType SvsPointType { get; }
    public partial long Amount { get; }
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
    /// Null for a troop led by its main commander alone.
    /// </summary>
    [Reference("CommanderBasicSet.Data@id")] public partial string? SubId { get; }
}

[Row]
public sealed partial class SoldierNode
{
    [Reference("Soldier.Data@id")] public partial string Id { get; }
    /// <summary>
    /// Counts one kind of soldier, so the troop's size is the sum over the list: 300 and 200 make
    /// 500.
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
public sealed partial class StatDataNode
{
    [Reference("Stat.Data@id")] public partial string StatId { get; }
    public partial EStatRange StatRange { get; }
    /// <summary>
    /// Kept as text, so it must be parsed before any calculation.
    /// </summary>
    public partial string StatValue { get; }
    public partial EStatReason StatReason { get; }
    public partial StatDataApplyConditionNode StatDataApplyConditionNode { get; }
}

[Row]
public sealed partial class StatDataApplyConditionNode
{
    /// <summary>
    /// Only the count is stored; how it is compared is up to the reader.
    /// </summary>
    public partial int ActiveOccupiedBuildingCount { get; }
}

[Row]
public sealed partial class OccupySvSPointDurationRewardNode
{
    public partial ESvSPointType SvsPointType { get; }
    public partial long Amount { get; }
}
