namespace DataCenter.SideQuest;

/// Quests that are open beside the story.
[Table(71)]
public sealed partial class Root
{
    public QuestNode[] QuestList { get; private set; }
}

[Row]
public sealed partial class QuestNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Reference("Attainment.Data@id")] public string AttainmentId { get; private set; }
    public long GoalAmount { get; private set; }
    public string IconResourcePath { get; private set; }
    public RewardNode[] RewardList { get; private set; }
}

[Row]
public sealed partial class RewardNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}
