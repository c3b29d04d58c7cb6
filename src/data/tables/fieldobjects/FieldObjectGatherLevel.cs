namespace DataCenter.FieldObjectGatherLevel;

/// How much lies in a gather point of each level.
[Table(65)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Lookup(nameof(GatherObjectType), nameof(Level))]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public EGatherObjectType GatherObjectType { get; private set; }
    public int Level { get; private set; }
    public int ResourceDeposit { get; private set; }
}
