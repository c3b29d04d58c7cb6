/*
 * Keeps the shape of the tree, as each row names its prerequisites by id. Times, costs and stats
 * are in `ResearchLevel`.
 */
namespace DataCenter.Research;

/// <summary>The research tree.</summary>
[Table(46)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row, Texts("ResearchName", "ResearchDesc")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial string Category { get; }
    public partial string Icon { get; }
    public partial ResearchConditionNode[] ResearchConditionList { get; }
}

[Row]
public sealed partial class ResearchConditionNode
{
    /// <summary>
    /// Plain text without a `Reference`, though it names a research.
    /// </summary>
    public partial string ResearchId { get; }
}
