namespace DataCenter.FieldObjectCrack;

/// Cracks: garrison, rewards and what holding one gives.
[Table(119)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("CrackName")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Reference("FieldObjectOccupiedBuilding.Data@type")] public EFieldObjectType FieldObjectType { get; private set; }
    [Reference("FieldObjectAsset.Data@id")] public string AssetId { get; private set; }
    public int Level { get; private set; }
    public ECrackType CrackType { get; private set; }
    public FirstOccupationRewardNode[] FirstOccupationRewardList { get; private set; }
    public FirstOccupationSvSPointRewardNode[] FirstOccupationSvSPointRewardList { get; private set; }
    public TroopNode TroopNode { get; private set; }
    public StationNode StationNode { get; private set; }
    public StatDataNode[] StatDataList { get; private set; }
    public OccupySvSPointDurationRewardNode[] OccupySvSPointDurationRewardList { get; private set; }
}

[Row]
public sealed partial class FirstOccupationRewardNode
{
    [Key] public int Index { get; private set; }
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
    public bool IsLayerPopupDisplayAble { get; private set; }
}

[Row]
public sealed partial class FirstOccupationSvSPointRewardNode
{
    public ESvSPointType SvsPointType { get; private set; }
    public long Amount { get; private set; }
}

[Row]
public sealed partial class TroopNode
{
    public CommanderBasicSetNode CommanderBasicSetNode { get; private set; }
    public SoldierNode[] SoldierList { get; private set; }
}

[Row]
public sealed partial class CommanderBasicSetNode
{
    [Reference("CommanderBasicSet.Data@id")] public string MainId { get; private set; }
    [Reference("CommanderBasicSet.Data@id")] public string? SubId { get; private set; }
}

[Row]
public sealed partial class SoldierNode
{
    [Reference("Soldier.Data@id")] public string Id { get; private set; }
    public int Count { get; private set; }
}

[Row]
public sealed partial class StationNode
{
    public bool IsOneTroopPerUser { get; private set; }
    public int MaxTroopSize { get; private set; }
}

[Row]
public sealed partial class StatDataNode
{
    [Reference("Stat.Data@id")] public string StatId { get; private set; }
    public EStatRange StatRange { get; private set; }
    public string StatValue { get; private set; }
    public EStatReason StatReason { get; private set; }
    public StatDataApplyConditionNode StatDataApplyConditionNode { get; private set; }
}

[Row]
public sealed partial class StatDataApplyConditionNode
{
    public int ActiveOccupiedBuildingCount { get; private set; }
}

[Row]
public sealed partial class OccupySvSPointDurationRewardNode
{
    public ESvSPointType SvsPointType { get; private set; }
    public long Amount { get; private set; }
}
