namespace DataCenter.HighlightBuff;

/// <summary>How much each bonus matters for each kind of target. The formation window puts those with a 2 forward.</summary>
[Table(176)]
public sealed class Root : TableRoot<string, DataNode>;

[Row]
public sealed partial class DataNode
{
    [Key, Reference("Stat.Data@id")] public partial string Id { get; }
    public partial int Empty { get; }
    public partial int AllianceCity { get; }
    public partial int EnemyCity { get; }
    public partial int AllianceUserTroop { get; }
    public partial int EnemyUserTroop { get; }
    public partial int Npc { get; }
    public partial int AllianceGatherObject { get; }
    public partial int EnemyGatherObject { get; }
    public partial int EmptyFood { get; }
    public partial int EmptyWood { get; }
    public partial int EmptyStone { get; }
    public partial int EmptyGold { get; }
    public partial int EmptyGem { get; }
}
