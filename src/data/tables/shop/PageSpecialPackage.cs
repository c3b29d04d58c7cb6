namespace DataCenter.PageSpecialPackage;

/// Pages of the shop with rules of their own.
[Table(147)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Asset] public string PageTemplate { get; private set; }
    public string ContentsId { get; private set; }
    public ESpecialPackageType Type { get; private set; }
    public OpenNode OpenNode { get; private set; }
    public CloseNode CloseNode { get; private set; }
}

[Row]
public sealed partial class OpenNode
{
    public EEventPageCondition Condition { get; private set; }
    public string Parameter { get; private set; }
}

[Row]
public sealed partial class CloseNode
{
    public EEventPageCondition Condition { get; private set; }
    public string Parameter { get; private set; }
}
