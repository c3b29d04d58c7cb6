namespace DataCenter.FieldObjectBasic;

/// <summary>
/// Types of map objects: whether a rally can attack them, and which commanders and soldiers the game suggests first for a troop that goes
/// to them.
/// </summary>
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
