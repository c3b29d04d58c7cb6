using DataCenter;
using DataCenter.DailyQuest;
using Engine;

namespace Verdanth;

/// <summary>A task of the day, or one of the chests that the day's points open.</summary>
public sealed class DailyQuestAttainmentData(GroupNode group, QuestNode row)
    : QuestAttainment(row.TemplateId, row.AttainmentId, row.GoalAmount, row.RewardList)
{
    public int GroupTid => group.TemplateId;
    public bool IsPointQuest => group.IsPointQuest;

    public override string Name => StringTable.GetQuestNameString(row.Id) ?? "";

    // Its text leads to the tasks, which have no button yet while the tutorial leads.
    [RowOf("UIToast")]
    protected override string? ClearToastId => IsPointQuest || ForcedTutorialManager.IsLeading ? null : "DailyQuestClearNotice";
}
