namespace DataCenter.ContentsLock;

/// <summary>Switches that close a part of the game for everyone.</summary>
[Table(161)]
public sealed class Root : TableRoot<EContentsKey, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial EContentsKey Id { get; }
    [Capital] public partial bool Lock { get; }
}
