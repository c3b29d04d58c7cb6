namespace DataCenter.EventDailyOpenQuest;

/// Event quests that open day by day.
[Table(82)]
public sealed partial class Root
{
    public DataNode[] DataList { get; private set; }
}

[Row]
public sealed partial class DataNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public DayGroupNode[] DayGroupList { get; private set; }
    public RewardSectionNode[] RewardSectionList { get; private set; }
}

[Row]
public sealed partial class DayGroupNode
{
    [Key] public int DayNumber { get; private set; }
    public SubGroupNode[] SubGroupList { get; private set; }
}

[Row]
public sealed partial class SubGroupNode
{
    [Key] public int ColumnNumber { get; private set; }
    public string StringId { get; private set; }
    public QuestNode[] QuestList { get; private set; }
}

[Row]
public sealed partial class QuestNode
{
    [Key] public int TemplateId { get; private set; }
    public int DisplayOrder { get; private set; }
    [Reference("Attainment.Data@id")] public string AttainmentId { get; private set; }
    public long GoalAmount { get; private set; }
    public RewardNode[] RewardList { get; private set; }
}

[Row]
public sealed partial class RewardNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}

[Row]
public sealed partial class RewardSectionNode
{
    [Key] public int Index { get; private set; }
    public int ClearQuestCount { get; private set; }
    public StuffRewardNode[] StuffRewardList { get; private set; }
}

[Row]
public sealed partial class StuffRewardNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}
