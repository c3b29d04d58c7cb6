namespace DataCenter.CommanderSkillLevelUp;

/// <summary>The price of each skill level that a commander buys. `Times` is 1 for the first, and goes on over all his skills.</summary>
[Table(26)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial int Times { get; }
    public partial NeedStuffNode[] NeedStuffList { get; }
}

[Row]
public sealed partial class NeedStuffNode
{
    [Key] public partial ERarityType Rarity { get; }
    public partial long Amount { get; }
}
