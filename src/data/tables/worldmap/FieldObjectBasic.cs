namespace DataCenter.FieldObjectBasic;

/// <summary>Kinds of map objects: whether they can be rallied against, what comes first when touched.</summary>
[Table(53)]
public sealed class Root : TableRoot<string, EFieldObjectType, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial EFieldObjectType Type { get; }
    public partial bool IsRallyTarget { get; }
    public partial EUnitPrioritySet UnitPrioritySet { get; }
}
