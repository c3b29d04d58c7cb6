/*
 * Holds pairs of templates, for the city and for the UI, that a row of `BuildingResource` names by
 * `TemplateId`.
 */
namespace DataCenter.BuildingResourceSet;

/// <summary>Templates and sprites that `BuildingResource` chooses from.</summary>
[Table(13)]
public sealed class Root : TableRoot<int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial int TemplateId { get; }
    [Asset] public partial string TemplatePath { get; }
    [Asset] public partial string UITemplatePath { get; }
}
