namespace DataCenter.DailyQuest;

/// Quests of the day and the rewards for their points.
[Table(72)]
public sealed partial class Root
{
    public GroupNode[] GroupList { get; private set; }
}

[Row]
public sealed partial class GroupNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    public bool IsPointQuest { get; private set; }
    public QuestNode[] QuestList { get; private set; }
}

[Row]
public sealed partial class QuestNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Reference("Attainment.Data@id")] public string AttainmentId { get; private set; }
    public long GoalAmount { get; private set; }
    public int StartTempleLevel { get; private set; }
    public string? IconResourcePath { get; private set; }
    public RewardNode[] RewardList { get; private set; }
}

[Row]
public sealed partial class RewardNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}
