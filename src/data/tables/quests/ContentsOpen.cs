namespace DataCenter.ContentsOpen;

/// <summary>The parts of the game that each level of the temple opens.</summary>
[Table(181)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    public partial int TemplateId { get; }
    [Index] public partial int TempleLevel { get; }
    public partial OpenContentsNode[] OpenContentsList { get; }
}

[Row]
public sealed partial class OpenContentsNode
{
    public partial EContentsType ContentsType { get; }
    [Asset] public partial string ContentsIcon { get; }
    public partial int Order { get; }
}
