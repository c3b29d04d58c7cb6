/*
 * Describes shop pages that bring their own template, found by a string id. Unlike PagePackage, a
 * row lists no packages but names its contents by ContentsId and Type, and its conditions use
 * EEventPageCondition.
 */
namespace DataCenter.PageSpecialPackage;

/// <summary>Pages of the shop that have a template and conditions of their own.</summary>
[Table(147)]
public sealed class Root : TableRoot<string, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Asset] public partial string PageTemplate { get; }
    public partial string ContentsId { get; }
    public partial ESpecialPackageType Type { get; }
    /// <summary>
    /// Null when the row sets no opening condition. A row has room for one such condition, where
    /// PagePackage has a list.
    /// </summary>
    public partial OpenNode? OpenNode { get; }
    public partial CloseNode? CloseNode { get; }
}

[Row]
public sealed partial class OpenNode
{
    public partial EEventPageCondition Condition { get; }
    public partial string Parameter { get; }
}

[Row]
public sealed partial class CloseNode
{
    public partial EEventPageCondition Condition { get; }
    public partial string Parameter { get; }
}
