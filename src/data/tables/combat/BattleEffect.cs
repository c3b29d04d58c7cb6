namespace DataCenter.BattleEffect;

/// <summary>Visual effects of battles. The server sends their ids.</summary>
[Table(163)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    [Asset] public partial string Path { get; }
}
