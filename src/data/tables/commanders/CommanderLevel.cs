namespace DataCenter.CommanderLevel;

/// Levels of commanders by rarity: experience, power and stats.
[Table(22)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Lookup(nameof(Rarity), nameof(Level))]
public sealed partial class DataNode
{
    public ERarityType Rarity { get; private set; }
    public int Level { get; private set; }
    public int? AccumulatedExp { get; private set; }
    public int NeedGrade { get; private set; }
    public int GodPower { get; private set; }
    public int GetAbilityPoint { get; private set; }
    public int RequiredExp { get; private set; }
    public StatDataNode[] StatDataList { get; private set; }
}

[Row]
public sealed partial class StatDataNode
{
    [Reference("Stat.Data@id")] public string StatId { get; private set; }
    public EStatRange StatRange { get; private set; }
    public string StatValue { get; private set; }
    public EStatReason StatReason { get; private set; }
}
