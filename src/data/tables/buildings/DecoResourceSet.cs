namespace DataCenter.DecoResourceSet;

/// Templates and sprites that `DecoResource` chooses from.
[Table(167)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public int TemplateId { get; private set; }
    [Asset] public string TemplatePath { get; private set; }
    [Asset] public string UiTemplatePath { get; private set; }
}
