namespace DataCenter.CommanderSkillLevelUp;

/// The price of a commander's next skill level, by how many have been bought before.
[Table(26)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public int Times { get; private set; }
    public NeedStuffNode[] NeedStuffList { get; private set; }
}

[Row]
public sealed partial class NeedStuffNode
{
    [Key] public ERarityType Rarity { get; private set; }
    public long Amount { get; private set; }
}
