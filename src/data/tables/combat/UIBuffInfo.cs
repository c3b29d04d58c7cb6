namespace DataCenter.UIBuffInfo;

/// <summary>The temple's list of buffs: which stats are listed under which heading.</summary>
[Table(84)]
public sealed class Root : TableRoot<int, DataNode>;

[Row]
public sealed partial class DataNode
{
    public partial string Id { get; }
    [Key] public partial int TemplateId { get; }
    public partial ETempleBuffCategory Category { get; }
    public partial int Order { get; }
    [Asset] public partial string Icon { get; }
    public partial StatDataNode[] StatDataList { get; }
}

[Row]
public sealed partial class StatDataNode
{
    [Key] public partial string StatId { get; }
}
