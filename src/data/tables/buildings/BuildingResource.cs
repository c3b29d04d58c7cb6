namespace DataCenter.BuildingResource;

/// The look of a building for each civilization and age.
[Table(12)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Lookup(nameof(CivilizationId), nameof(BuildingType), nameof(AgeValue))]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    public int TemplateId { get; private set; }
    [Reference("BuildingBasic.Data@id")] public EBuildingType BuildingType { get; private set; }
    public ECivilizationType CivilizationId { get; private set; }
    public EAge AgeValue { get; private set; }
    [Reference("BuildingResourceSet.Data@templateId")] public int BuildingResourceSetTid { get; private set; }
    [Capital, Asset] public string BuildAsset { get; private set; }
    [Capital, Asset] public string BuildCompleteAsset { get; private set; }
}
