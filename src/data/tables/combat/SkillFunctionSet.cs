namespace DataCenter.SkillFunctionSet;

/// <summary>Groups of skill functions that take effect together.</summary>
[Table(106)]
public sealed class Root : TableRoot<string, int, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
}
