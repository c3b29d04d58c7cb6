namespace DataCenter.ContentsOpen;

/// What opens with each level of the temple.
[Table(181)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    public int TemplateId { get; private set; }
    [Index] public int TempleLevel { get; private set; }
    public OpenContentsNode[] OpenContentsList { get; private set; }
}

[Row]
public sealed partial class OpenContentsNode
{
    public EContentsType ContentsType { get; private set; }
    [Asset] public string ContentsIcon { get; private set; }
    public int Order { get; private set; }
}
