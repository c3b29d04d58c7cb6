/*
 * Finds a decoration's look by its id, civilization and age together, in the same way as
 * `BuildingResource` does for buildings. Templates come from `DecoResourceSet`.
 */
namespace DataCenter.DecoResource;

/// <summary>The look of a decoration for each civilization and age.</summary>
[Table(166)]
public sealed partial class Root
{
    public partial DataNode[] DataList { get; }
}

[Row, Lookup(nameof(DecoId), nameof(CivilizationId), nameof(AgeValue))]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    [Reference("Decoration.Data@id")] public partial string DecoId { get; }
    public partial ECivilizationType CivilizationId { get; }
    public partial EAge AgeValue { get; }
    /// <summary>
    /// Holds the number that is the key there, not a text id.
    /// </summary>
    [Reference("DecoResourceSet.Data@templateId")] public partial int DecoResourceSetTid { get; }
    [Asset] public partial string DecoAsset { get; }
}
