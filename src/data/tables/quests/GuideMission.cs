/*
 * Arranges missions as chapters that hold quests, with rewards on both levels: RewardList for the
 * chapter and QuestRewardList for each quest. Chapters are chained backwards through PrevChapter,
 * and quests through PrevQuest. UICriterionNode stands once beside the list and applies to no
 * single chapter.
 */
namespace DataCenter.GuideMission;

/// <summary>The missions that lead a new player, chapter by chapter.</summary>
[Table(73)]
public sealed partial class Root
{
    public partial UICriterionNode UICriterionNode { get; }
    public partial ChapterNode[] ChapterList { get; }
}

[Row]
public sealed partial class UICriterionNode
{
    [Capital] public partial int HUDContractChapterNum { get; }
}

[Row]
public sealed partial class ChapterNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    /// <summary>
    /// Points back into this same table; null for a chapter that names no predecessor. A chapter
    /// inserted between two others must also be entered here in the later one.
    /// </summary>
    [Reference("GuideMission.Chapter@id")] public partial string? PrevChapter { get; }
    [Asset] public partial string HudButtonImage { get; }
    public partial RewardNode[] RewardList { get; }
    public partial QuestNode[] QuestList { get; }
}

[Row]
public sealed partial class RewardNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
    /// <summary>
    /// Chapter rewards alone have this flag, which is why they don't share a type with
    /// QuestRewardNode.
    /// </summary>
    public partial bool? IsCoreReward { get; }
}

[Row]
public sealed partial class QuestNode
{
    [Key] public partial string Id { get; }
    [Index] public partial int TemplateId { get; }
    [Reference("Attainment.Data@id")] public partial string AttainmentId { get; }
    public partial long GoalAmount { get; }
    public partial int SubQuestNumber { get; }
    public partial string? PrevQuest { get; }
    public partial string? Funnel { get; }
    public partial QuestRewardNode[] QuestRewardList { get; }
}

[Row]
public sealed partial class QuestRewardNode
{
    public partial EStuffType StuffType { get; }
    public partial string StuffId { get; }
    public partial long StuffAmount { get; }
}
