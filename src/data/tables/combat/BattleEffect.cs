namespace DataCenter.BattleEffect;

/// Effects that the server names in battle.
[Table(163)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Asset] public string Path { get; private set; }
}
