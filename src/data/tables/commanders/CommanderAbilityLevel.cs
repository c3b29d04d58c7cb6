namespace DataCenter.CommanderAbilityLevel;

/// Every level of every ability: its price in points and what it gives.
[Table(79)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Lookup(nameof(AbilityId), nameof(Level)), Texts("AbilityLevelDesc")]
public sealed partial class DataNode
{
    public string Id { get; private set; }
    [Reference("CommanderAbility.Data@id")] public string AbilityId { get; private set; }
    public int Level { get; private set; }
    public int GodPower { get; private set; }
    public int AbilityPointCost { get; private set; }
    [Reference("SkillCore.Data@id")] public string? SkillId { get; private set; }
    public StatDataNode[] StatDataList { get; private set; }
}

[Row]
public sealed partial class StatDataNode
{
    [Reference("Stat.Data@id")] public string StatId { get; private set; }
    public string StatValue { get; private set; }
}
