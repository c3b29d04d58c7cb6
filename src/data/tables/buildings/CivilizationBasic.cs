namespace DataCenter.CivilizationBasic;

/// The civilizations: their gifts, their looks and what a change costs.
[Table(90)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row, Texts("CivilizationName", "CivilizationDesc", "CivilizationBuffName", "CivilizationBuffDesc")]
public sealed partial class DataNode
{
    [Key] public ECivilizationType Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Asset] public string? Icon { get; private set; }
    [Asset] public string? BgImage { get; private set; }
    [Asset] public string? ButtonImage { get; private set; }
    [Asset] public string? ButtonImageOff { get; private set; }
    [Asset] public string? VillageImgPath { get; private set; }
    public int SortOrder { get; private set; }
    public bool IsSelectable { get; private set; }
    public bool IsDefault { get; private set; }
    [Asset] public string? SmallIcon { get; private set; }
    public CommanderNode CommanderNode { get; private set; }
    public StatNode[] StatList { get; private set; }
    public StartStuffNode[] StartStuffList { get; private set; }
    public BeginnerRecommendNode? BeginnerRecommendNode { get; private set; }
}

[Row]
public sealed partial class CommanderNode
{
    public string ShowcaseId { get; private set; }
    public string StarterId { get; private set; }
}

[Row]
public sealed partial class StatNode
{
    [Reference("Stat.Data@id")] public string StatId { get; private set; }
    public EStatRange StatRange { get; private set; }
    public string StatValue { get; private set; }
    public EStatReason StatReason { get; private set; }
}

[Row]
public sealed partial class StartStuffNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}

[Row]
public sealed partial class BeginnerRecommendNode
{
    public ERecommendType Type { get; private set; }
    [Asset] public string? Path { get; private set; }
}
