namespace DataCenter.HighlightBuff;

/// Colours of map objects that a buff points out.
[Table(176)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key, Reference("Stat.Data@id")] public string Id { get; private set; }
    public int Empty { get; private set; }
    public int AllianceCity { get; private set; }
    public int EnemyCity { get; private set; }
    public int AllianceUserTroop { get; private set; }
    public int EnemyUserTroop { get; private set; }
    public int Npc { get; private set; }
    public int AllianceGatherObject { get; private set; }
    public int EnemyGatherObject { get; private set; }
    public int EmptyFood { get; private set; }
    public int EmptyWood { get; private set; }
    public int EmptyStone { get; private set; }
    public int EmptyGold { get; private set; }
    public int EmptyGem { get; private set; }
}
