namespace DataCenter.FieldObjectRallyNpc;

/// Monsters that take a rally to beat.
[Table(157)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("RallyNpcName")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public ERallyNpcType RallyNpcType { get; private set; }
    public int RecommendUnitTier { get; private set; }
    public int RecommendUnitCount { get; private set; }
    public int AliveTimeSec { get; private set; }
    public int ActionPoint { get; private set; }
    public string ProfilePath { get; private set; }
    public string FloatingUIIcon { get; private set; }
    public TroopNode TroopNode { get; private set; }
    public DisplayRewardNode[] DisplayRewardList { get; private set; }
}

[Row]
public sealed partial class TroopNode
{
    public CommanderBasicSetNode CommanderBasicSetNode { get; private set; }
    public SoldierNode[] SoldierList { get; private set; }
}

[Row]
public sealed partial class CommanderBasicSetNode
{
    [Reference("CommanderBasicSet.Data@id")] public string MainId { get; private set; }
    [Reference("CommanderBasicSet.Data@id")] public string? SubId { get; private set; }
}

[Row]
public sealed partial class SoldierNode
{
    [Reference("Soldier.Data@id")] public string Id { get; private set; }
    public int Count { get; private set; }
}

[Row]
public sealed partial class DisplayRewardNode
{
    public int Index { get; private set; }
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}
