namespace DataCenter.Attainment;

/// <summary>The goals that the server counts. All kinds of quests refer to them.</summary>
[Table(70)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    public partial string StringId { get; }
    public partial string ShortcutCommand { get; }
    public partial ParameterNode[] ParameterList { get; }
}

[Row]
public sealed partial class ParameterNode
{
    public partial string Value { get; }
}
