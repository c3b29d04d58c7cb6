namespace DataCenter.BuildingResourceFortress;

/// The look of the city as a whole, seen from the map, for each civilization and age.
[Table(14)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Lookup(nameof(CivilizationId), nameof(AgeValue))]
public sealed partial class DataNode
{
    public ECivilizationType CivilizationId { get; private set; }
    public EAge AgeValue { get; private set; }
    [Asset] public string TemplatePath { get; private set; }
    public BuildingResourceNode[] BuildingResourceList { get; private set; }
}

[Row]
public sealed partial class BuildingResourceNode
{
    [Key, Reference("BuildingBasic.Data@id")] public EBuildingType BuildingType { get; private set; }
    [Asset] public string UITemplatePath { get; private set; }
    [Capital, Asset] public string BuildAsset { get; private set; }
    [Capital, Asset] public string BuildCompleteAsset { get; private set; }
}
