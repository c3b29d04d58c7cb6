namespace DataCenter.CommanderBlessingLevel;

/// Every level of every blessing: its price and what it gives.
[Table(123)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Lookup(nameof(BlessingId), nameof(Level)), Texts("BlessingStatDesc")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Reference("CommanderBlessing.Data@id")] public string BlessingId { get; private set; }
    public int Level { get; private set; }
    public int GodPower { get; private set; }
    public int CommanderLevel { get; private set; }
    public LevelUpCostNode? LevelUpCostNode { get; private set; }
    public StatDataNode[] StatDataList { get; private set; }
}

[Row]
public sealed partial class LevelUpCostNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public int StuffAmount { get; private set; }
}

[Row]
public sealed partial class StatDataNode
{
    [Reference("Stat.Data@id")] public string StatId { get; private set; }
    public EStatRange StatRange { get; private set; }
    public string StatValue { get; private set; }
    public EStatReason StatReason { get; private set; }
}
