using DataCenter;

namespace Verdanth;

/// <summary>A quest that is done once, whenever the player likes.</summary>
public sealed class SideQuestAttainmentData(DataCenter.SideQuest.QuestNode row)
    : QuestAttainment(row.TemplateId, row.AttainmentId, row.GoalAmount, row.RewardList)
{
    public override string Name => StringTable.GetQuestNameString(row.Id) ?? "";

    [RowOf("UIToast")]
    protected override string ClearToastId => "SideQuestClearNotice";
}
