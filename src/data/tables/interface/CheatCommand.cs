namespace DataCenter.CheatCommand;

/// What the developer's command menu offers, and the widget that edits each kind of parameter.
[Table(5)]
public sealed partial class Root
{
    public ParamWidgetMappingNode ParamWidgetMappingNode { get; private set; }
    public ItemNode[] ItemList { get; private set; }
}

[Row]
public sealed partial class ParamWidgetMappingNode
{
    public WidgetDataNode[] WidgetDataList { get; private set; }
}

[Row]
public sealed partial class WidgetDataNode
{
    [Key] public string Id { get; private set; }
    public string TemplatePath { get; private set; }
}

[Row]
public sealed partial class ItemNode
{
    public string Id { get; private set; }
    public string Title { get; private set; }
    public string Desc { get; private set; }
    public ParamNode[] ParamList { get; private set; }
}

[Row]
public sealed partial class ParamNode
{
    public string Id { get; private set; }
    [Reference("CheatCommand.ParamWidgetMapping.WidgetData@id")] public string WidgetId { get; private set; }
    public string Title { get; private set; }
    public string Desc { get; private set; }
}
