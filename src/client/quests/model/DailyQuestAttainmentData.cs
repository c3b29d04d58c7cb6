using DataCenter;
using DataCenter.DailyQuest;

namespace Verdanth;

/// <summary>A task of the day, or one of the chests that open when the tasks' points are enough.</summary>
public sealed class DailyQuestAttainmentData(GroupNode group, QuestNode row)
    : QuestAttainment(row.TemplateId, row.AttainmentId, row.GoalAmount, row.RewardList)
{
    public int GroupTid => group.TemplateId;
    public bool IsPointQuest => group.IsPointQuest;

    public override string Name => StringTable.GetQuestNameString(row.Id) ?? "";

    // No toast while the forced tutorial leads: the toast sends the player to the tasks' window, whose button is still hidden.
    [RowOf("UIToast")]
    protected override string? ClearToastId => IsPointQuest || ForcedTutorialManager.IsLeading ? null : "DailyQuestClearNotice";
}
