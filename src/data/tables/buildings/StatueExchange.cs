namespace DataCenter.StatueExchange;

/// <summary>The exchange of common statues for those of a commander: how many it takes, and the chances of how many it brings.</summary>
[Table(111)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial long NeedCommonStatue { get; }
    public partial ReturnDataNode[] ReturnDataList { get; }
}

[Row]
public sealed partial class ReturnDataNode
{
    [Key] public partial int Index { get; }
    public partial int Prob { get; }
    public partial long ReturnStatue { get; }
    [Asset] public partial string? EffectTemplate { get; }
}
