namespace DataCenter.BuildingBasic;

/// Kinds of buildings: size on the city's grid, how many there may be, what they open.
[Table(11)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("BuildingName", "BuildingDesc", "BuildingDetailDesc")]
public sealed partial class DataNode
{
    [Key] public EBuildingType Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public EBuildingCategory Category { get; private set; }
    public int Size { get; private set; }
    public int MaxAmount { get; private set; }
    public int? DisplayOrder { get; private set; }
    public int? RecommendOrder { get; private set; }
    public bool NeedBuildLine { get; private set; }
    public bool IsUpgradable { get; private set; }
    public bool IsSpecial { get; private set; }
    public bool IsMovable { get; private set; }
    public bool IsChainable { get; private set; }
    public bool IsRemovable { get; private set; }
    public bool IsRemoveConfirm { get; private set; }
    public bool IsDeployable { get; private set; }
    public bool IsShowNextAgeEffect { get; private set; }
    public DeployDataNode[] DeployDataList { get; private set; }
}

[Row]
public sealed partial class DeployDataNode
{
    public int CommanderPriority { get; private set; }
    [Reference("CommanderBasic.Data@id")] public string CommanderId { get; private set; }
}
