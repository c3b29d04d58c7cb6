namespace DataCenter.FieldObjectBasic;

/// Kinds of map objects: whether they can be rallied against, what comes first when touched.
[Table(53)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public EFieldObjectType Type { get; private set; }
    public bool IsRallyTarget { get; private set; }
    public EUnitPrioritySet UnitPrioritySet { get; private set; }
}
