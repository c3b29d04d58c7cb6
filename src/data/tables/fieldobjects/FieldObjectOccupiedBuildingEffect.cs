/*
 * Finds an effect by building type, template id and state together. The key tuple in the root
 * lists the types in the order of the Key properties, so change both together.
 */
namespace DataCenter.FieldObjectOccupiedBuildingEffect;

/// <summary>Visual effects around cracks, passes and sanctuaries, by their state.</summary>
[Table(124)]
public sealed class Root : TableRoot<(EFieldObjectType, int, EOccupiedBuildingState), DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial EFieldObjectType FieldObjectType { get; }
    [Key] public partial int TemplateId { get; }
    [Key] public partial EOccupiedBuildingState OccupiedBuildingState { get; }
    [Asset] public partial string TemplatePath { get; }
}
