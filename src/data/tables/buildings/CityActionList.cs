namespace DataCenter.CityActionList;

/// What the city list reminds the player of.
[Table(169)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public ECityActionCategory CityActionCategory { get; private set; }
    public int Order { get; private set; }
    public CategoryInfoNode[] CategoryInfoList { get; private set; }
}

[Row]
public sealed partial class CategoryInfoNode
{
    public string Id { get; private set; }
    [Reference("BuildingBasic.Data@id")] public EBuildingType NeedBuildingId { get; private set; }
    public string? NeedScoutId { get; private set; }
    public int CategoryInOrder { get; private set; }
    public ShortCutConditionNode[] ShortCutConditionList { get; private set; }
}

[Row]
public sealed partial class ShortCutConditionNode
{
    [Key] public ECityActionShortCutType CityActionShortCutType { get; private set; }
    public string ShortCutCommand { get; private set; }
}
