namespace DataCenter.FieldObjectPass;

/// Passes between the areas of a map: garrison and rewards.
[Table(120)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("PassName")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Reference("FieldObjectOccupiedBuilding.Data@type")] public EFieldObjectType FieldObjectType { get; private set; }
    public EPassType PassType { get; private set; }
    public int Level { get; private set; }
    [Reference("FieldObjectAsset.Data@id")] public string AssetId { get; private set; }
    public FirstOccupationRewardNode[] FirstOccupationRewardList { get; private set; }
    public TroopNode TroopNode { get; private set; }
    public StationNode StationNode { get; private set; }
    public PartOpenedToFullOpenDataNode? PartOpenedToFullOpenDataNode { get; private set; }
    public FirstOccupationSvSPointRewardNode[] FirstOccupationSvSPointRewardList { get; private set; }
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
public sealed partial class PartOpenedToFullOpenDataNode
{
    public int? FullOpenWaitMinute { get; private set; }
}

[Row]
public sealed partial class FirstOccupationSvSPointRewardNode
{
    public ESvSPointType SvsPointType { get; private set; }
    public long Amount { get; private set; }
}
