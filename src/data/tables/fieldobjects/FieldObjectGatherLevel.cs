namespace DataCenter.FieldObjectGatherLevel;

/// <summary>How much lies in a gather point of each level.</summary>
[Table(65)]
public sealed partial class Root
{
    public partial DataNode[] DataList { get; }
}

[Row, Lookup(nameof(GatherObjectType), nameof(Level))]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial EGatherObjectType GatherObjectType { get; }
    public partial int Level { get; }
    public partial int ResourceDeposit { get; }
}
