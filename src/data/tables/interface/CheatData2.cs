namespace DataCenter.CheatData2;

/// Developer commands with an icon and typed parameters.
[Table(4)]
public sealed partial class Root
{
    public CheatItemNode[] CheatItemList { get; private set; }
}

[Row]
public sealed partial class CheatItemNode
{
    public string CheatId { get; private set; }
    public string ParentId { get; private set; }
    public string Title { get; private set; }
    public string Desc { get; private set; }
    public string? Decoration { get; private set; }
    [Asset] public string? IconPath { get; private set; }
    [Asset] public string? WidgetPath { get; private set; }
    public string? Command { get; private set; }
    public CheatParamNode[] CheatParamList { get; private set; }
}

[Row]
public sealed partial class CheatParamNode
{
    public string Type { get; private set; }
    public string? Name { get; private set; }
    public string? ParamId { get; private set; }
    public string? Desc { get; private set; }
    public string? DefaultValue { get; private set; }
    public string? MinValue { get; private set; }
    public string? MaxValue { get; private set; }
}
