namespace DataCenter.ContentsLock;

/// Switches that close a part of the game for everyone.
[Table(161)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public EContentsKey Id { get; private set; }
    [Capital] public bool Lock { get; private set; }
}
