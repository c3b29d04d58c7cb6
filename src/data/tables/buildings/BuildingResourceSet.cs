namespace DataCenter.BuildingResourceSet;

/// Templates and sprites that `BuildingResource` chooses from.
[Table(13)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public int TemplateId { get; private set; }
    [Asset] public string TemplatePath { get; private set; }
    [Asset] public string UITemplatePath { get; private set; }
}
