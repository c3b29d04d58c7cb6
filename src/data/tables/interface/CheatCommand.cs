/*
 * Describes a menu of commands as a tree: the root holds the items, an item its parameters. A
 * parameter doesn't carry its widget's path but names a row of the mapping node, which gives the
 * template, so that several parameters can share one widget.
 */
namespace DataCenter.CheatCommand;

/// <summary>What the developer's command menu offers, and the widget that edits each kind of parameter.</summary>
[Table(5)]
public sealed partial class Root
{
    public partial ParamWidgetMappingNode ParamWidgetMappingNode { get; }
    public partial ItemNode[] ItemList { get; }
}

[Row]
public sealed partial class ParamWidgetMappingNode
{
    public partial WidgetDataNode[] WidgetDataList { get; }
}

[Row]
public sealed partial class WidgetDataNode
{
    [Key] public partial string Id { get; }
    public partial string TemplatePath { get; }
}

[Row]
public sealed partial class ItemNode
{
    public partial string Id { get; }
    public partial string Title { get; }
    public partial string Desc { get; }
    public partial ParamNode[] ParamList { get; }
}

[Row]
public sealed partial class ParamNode
{
    public partial string Id { get; }
    /// <summary>
    /// Must be the Id of a WidgetDataNode in this same table; renaming a widget there means
    /// changing the parameters that name it.
    /// </summary>
    [Reference("CheatCommand.ParamWidgetMapping.WidgetData@id")] public partial string WidgetId { get; }
    public partial string Title { get; }
    public partial string Desc { get; }
}
