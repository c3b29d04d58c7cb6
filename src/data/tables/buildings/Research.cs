namespace DataCenter.Research;

/// The research tree.
[Table(46)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("ResearchName", "ResearchDesc")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public string Category { get; private set; }
    public string Icon { get; private set; }
    public ResearchConditionNode[] ResearchConditionList { get; private set; }
}

[Row]
public sealed partial class ResearchConditionNode
{
    public string ResearchId { get; private set; }
}
