namespace DataCenter.Stat;

/// Everything that buildings, research, commanders and buffs can change: unit, target and how it is shown.
[Table(51)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("StatName")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public EStatType StatType { get; private set; }
    public EStatValueType StatValueType { get; private set; }
    public EStatUnit StatUnit { get; private set; }
    public EStatDisplayType DisplayType { get; private set; }
    public TargetDataNode? TargetDataNode { get; private set; }
}

[Row]
public sealed partial class TargetDataNode
{
    public EStatTargetType TargetType { get; private set; }
    public string TargetId { get; private set; }
}
