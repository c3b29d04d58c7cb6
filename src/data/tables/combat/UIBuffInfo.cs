namespace DataCenter.UIBuffInfo;

/// The temple's list of buffs: which stats stand under which heading.
[Table(84)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    public string Id { get; private set; }
    [Key] public int TemplateId { get; private set; }
    public ETempleBuffCategory Category { get; private set; }
    public int Order { get; private set; }
    [Asset] public string Icon { get; private set; }
    public StatDataNode[] StatDataList { get; private set; }
}

[Row]
public sealed partial class StatDataNode
{
    [Key] public string StatId { get; private set; }
}
