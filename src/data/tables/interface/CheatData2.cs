/*
 * Lists commands whose parameters lie in the row itself, each with its own Type, name and bounds.
 * As in CheatData the list is flat, and ParentId gives the place of a command in the hierarchy.
 */
namespace DataCenter.CheatData2;

/// <summary>Developer commands with an icon and typed parameters.</summary>
[Table(4)]
public sealed partial class Root
{
    public partial CheatItemNode[] CheatItemList { get; }
}

[Row]
public sealed partial class CheatItemNode
{
    public partial string CheatId { get; }
    public partial string ParentId { get; }
    public partial string Title { get; }
    public partial string Desc { get; }
    public partial string? Decoration { get; }
    [Asset] public partial string? IconPath { get; }
    [Asset] public partial string? WidgetPath { get; }
    public partial string? Command { get; }
    public partial CheatParamNode[] CheatParamList { get; }
}

[Row]
public sealed partial class CheatParamNode
{
    public partial string Type { get; }
    public partial string? Name { get; }
    public partial string? ParamId { get; }
    public partial string? Desc { get; }
    /// <summary>
    /// The default and both bounds are text whatever the Type is, so they must be parsed before
    /// use, and a parameter may lack them.
    /// </summary>
    public partial string? DefaultValue { get; }
    public partial string? MinValue { get; }
    public partial string? MaxValue { get; }
}
