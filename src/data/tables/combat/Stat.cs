namespace DataCenter.Stat;

/// <summary>
/// The values that buildings, research, commanders and buffs can change: their units, their targets and how they are shown.
/// </summary>
[Table(51)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row, Texts("StatName")]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial EStatType StatType { get; }
    public partial EStatValueType StatValueType { get; }
    public partial EStatUnit StatUnit { get; }
    public partial EStatDisplayType DisplayType { get; }
    public partial TargetDataNode? TargetDataNode { get; }
}

[Row]
public sealed partial class TargetDataNode
{
    public partial EStatTargetType TargetType { get; }
    public partial string TargetId { get; }
}
