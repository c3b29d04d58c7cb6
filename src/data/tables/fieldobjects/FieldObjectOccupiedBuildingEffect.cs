namespace DataCenter.FieldObjectOccupiedBuildingEffect;

/// Effects around cracks, passes and sanctuaries, by their state.
[Table(124)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public EFieldObjectType FieldObjectType { get; private set; }
    [Key] public int TemplateId { get; private set; }
    [Key] public EOccupiedBuildingState OccupiedBuildingState { get; private set; }
    [Asset] public string TemplatePath { get; private set; }
}
