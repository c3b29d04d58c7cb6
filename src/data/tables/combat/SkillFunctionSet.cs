namespace DataCenter.SkillFunctionSet;

/// Groups of skill functions that take effect together.
[Table(106)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
}
