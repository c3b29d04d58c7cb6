namespace DataCenter.Attainment;

/// Goals that the server counts; quests of every kind name them.
[Table(70)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public string StringId { get; private set; }
    public string ShortcutCommand { get; private set; }
    public ParameterNode[] ParameterList { get; private set; }
}

[Row]
public sealed partial class ParameterNode
{
    public string Value { get; private set; }
}
