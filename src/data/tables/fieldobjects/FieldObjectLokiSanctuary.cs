/*
 * Describes each sanctuary by its asset, garrison, limits for stationed troops and first
 * occupation rewards. Unlike cracks, the rows hold no level, stats or SvS points. The node classes
 * share names with those of cracks and passes, but each namespace declares its own, so a change
 * here does not reach the others.
 */
namespace DataCenter.FieldObjectLokiSanctuary;

/// <summary>The sanctuaries in the middle of a map.</summary>
[Table(121)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial ELokiSanctuaryType LokiSanctuaryType { get; }
    /// <summary>
    /// Leads by type, not by id, to the shared territory and opening times.
    /// </summary>
    [Reference("FieldObjectOccupiedBuilding.Data@type")] public partial EFieldObjectType FieldObjectType { get; }
    [Reference("FieldObjectAsset.Data@id")] public partial string AssetId { get; }
    public partial FirstOccupationRewardNode[] FirstOccupationRewardList { get; }
    public partial TroopNode TroopNode { get; }
    public partial StationNode StationNode { get; }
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
    /// Null when there is no second commander; MainId has to be set.
    /// </summary>
    [Reference("CommanderBasicSet.Data@id")] public partial string? SubId { get; }
}

[Row]
public sealed partial class SoldierNode
{
    [Reference("Soldier.Data@id")] public partial string Id { get; }
    /// <summary>
    /// Adds up over the list to the size of the garrison.
    /// </summary>
    public partial int Count { get; }
}

[Row]
public sealed partial class StationNode
{
    public partial bool IsOneTroopPerUser { get; }
    public partial int MaxTroopSize { get; }
}
