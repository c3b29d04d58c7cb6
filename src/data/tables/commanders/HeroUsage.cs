/*
 * Texts are reached in two steps: a hero by his key, then his list of texts, whose entries have no
 * key of their own.
 */
namespace DataCenter.HeroUsage;

/// <summary>Texts about each hero. No window shows them.</summary>
[Table(6)]
public sealed partial class Root
{
    public partial HeroNode[] HeroList { get; }
}

[Row]
public sealed partial class HeroNode
{
    [Key] public partial string Id { get; }
    public partial DataNode[] DataList { get; }
}

[Row]
public sealed partial class DataNode
{
    public partial string TitleText { get; }
    public partial string? DetailTextType { get; }
    /// <summary>
    /// Nullable apart from its type, so check each by itself.
    /// </summary>
    public partial string? DetailText { get; }
}
