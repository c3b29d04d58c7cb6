namespace DataCenter.GuideMission;

/// The missions that lead a new player, chapter by chapter.
[Table(73)]
public sealed partial class Root
{
    public UICriterionNode UICriterionNode { get; private set; }
    public ChapterNode[] ChapterList { get; private set; }
}

[Row]
public sealed partial class UICriterionNode
{
    [Capital] public int HUDContractChapterNum { get; private set; }
}

[Row]
public sealed partial class ChapterNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Reference("GuideMission.Chapter@id")] public string? PrevChapter { get; private set; }
    [Asset] public string HudButtonImage { get; private set; }
    public RewardNode[] RewardList { get; private set; }
    public QuestNode[] QuestList { get; private set; }
}

[Row]
public sealed partial class RewardNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
    public bool? IsCoreReward { get; private set; }
}

[Row]
public sealed partial class QuestNode
{
    [Key] public string Id { get; private set; }
    [Index] public int TemplateId { get; private set; }
    [Reference("Attainment.Data@id")] public string AttainmentId { get; private set; }
    public long GoalAmount { get; private set; }
    public int SubQuestNumber { get; private set; }
    public string? PrevQuest { get; private set; }
    public string? Funnel { get; private set; }
    public QuestRewardNode[] QuestRewardList { get; private set; }
}

[Row]
public sealed partial class QuestRewardNode
{
    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; }
    public long StuffAmount { get; private set; }
}
