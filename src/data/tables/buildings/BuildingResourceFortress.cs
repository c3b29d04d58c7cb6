/*
 * Finds the ground by civilization and age, with no id of its own. Each row then lists the
 * buildings that belong to that ground, with their assets, so they don't need a separate lookup in
 * `BuildingResource`.
 */
namespace DataCenter.BuildingResourceFortress;

/// <summary>The city's ground with its wall and guard post, for each civilization and age.</summary>
[Table(14)]
public sealed partial class Root
{
    public partial DataNode[] DataList { get; }
}

[Row, Lookup(nameof(CivilizationId), nameof(AgeValue))]
public sealed partial class DataNode
{
    public partial ECivilizationType CivilizationId { get; }
    public partial EAge AgeValue { get; }
    [Asset] public partial string TemplatePath { get; }
    public partial BuildingResourceNode[] BuildingResourceList { get; }
}

[Row]
public sealed partial class BuildingResourceNode
{
    /// <summary>
    /// Identifies a building only within its row; the same type can occur again under another
    /// civilization or age.
    /// </summary>
    [Key, Reference("BuildingBasic.Data@id")] public partial EBuildingType BuildingType { get; }
    [Asset] public partial string UITemplatePath { get; }
    [Capital, Asset] public partial string BuildAsset { get; }
    [Capital, Asset] public partial string BuildCompleteAsset { get; }
}
