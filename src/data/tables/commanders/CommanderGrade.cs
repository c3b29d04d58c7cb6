namespace DataCenter.CommanderGrade;

/// Grades of commanders by rarity: the level they need, their price, the troops they may lead.
[Table(23)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Lookup(nameof(Rarity), nameof(Grade)), Texts("GradeName")]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    public ERarityType Rarity { get; private set; }
    public int Grade { get; private set; }
    public int NeedLevel { get; private set; }
    public int GetAbilityPoint { get; private set; }
    public bool SubCommanderPossible { get; private set; }
    public GradeUpCostNode? GradeUpCostNode { get; private set; }
    public MainStatDataNode MainStatDataNode { get; private set; }
    public SubStatDataNode SubStatDataNode { get; private set; }
}

[Row]
public sealed partial class GradeUpCostNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}

[Row]
public sealed partial class MainStatDataNode
{
    [Reference("Stat.Data@id")] public string StatId { get; private set; }
    public string StatValue { get; private set; }
    public EStatRange StatRange { get; private set; }
    public EStatReason StatReason { get; private set; }
}

[Row]
public sealed partial class SubStatDataNode
{
    [Reference("Stat.Data@id")] public string StatId { get; private set; }
    public string StatValue { get; private set; }
    public EStatRange StatRange { get; private set; }
    public EStatReason StatReason { get; private set; }
}
