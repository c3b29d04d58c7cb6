/*
 * Finds a building's look by civilization, type and age together. The row carries the two building
 * assets itself and takes its templates from `BuildingResourceSet`, so several rows can share one
 * set.
 */
namespace DataCenter.BuildingResource;

/// <summary>The look of a building for each civilization and age.</summary>
[Table(12)]
public sealed partial class Root
{
    public partial DataNode[] DataList { get; }
}

[Row, Lookup(nameof(CivilizationId), nameof(BuildingType), nameof(AgeValue))]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    public partial int TemplateId { get; }
    [Reference("BuildingBasic.Data@id")] public partial EBuildingType BuildingType { get; }
    public partial ECivilizationType CivilizationId { get; }
    public partial EAge AgeValue { get; }
    /// <summary>
    /// Refers to `templateId`, since the sets are keyed by number and have no text id.
    /// </summary>
    [Reference("BuildingResourceSet.Data@templateId")] public partial int BuildingResourceSetTid { get; }
    [Capital, Asset] public partial string BuildAsset { get; }
    [Capital, Asset] public partial string BuildCompleteAsset { get; }
}
