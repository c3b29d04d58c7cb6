using System.Numerics;

namespace Verdanth;

/// <summary>
/// A chest on the progress bar of an event's page. It claims its reward itself; the page calls `SetData` again when the event's quests have
/// changed.
/// </summary>
public sealed class UIDailyQuestSectionReward : UIWidget
{
    private Label? _txtmGoal;
    private UIORVEKButton? _btnProgress;
    private UIORVEKButton? _btnComplete;
    private UIORVEKButton? _btnRewarded;

    private EventDailyOpenSectionQuestData? _section;
    private int _scheduleTId;

    /// <summary>Shows the chest on its parent, the bar, at the point where its goal is reached. The whole bar is `maxQuestCount`.</summary>
    public void SetData(EventDailyOpenSectionQuestData section, int scheduleTId, float maxQuestCount)
    {
        _section = section;
        _scheduleTId = scheduleTId;
        _txtmGoal.SetTextSafe($"{section.GoalAmount}");
        var rect = Owner.MakeRect();
        rect.AnchorMin = rect.AnchorMax = new Vector2(section.GoalAmount / Math.Max(1, maxQuestCount), 0.5f);
        rect.Offset = Vector2.Zero;
        _btnProgress.SetActiveSafe(section is { IsCompelete: false, IsRewareded: false });
        _btnComplete.SetActiveSafe(section.IsCompelete);
        _btnRewarded.SetActiveSafe(section.IsRewareded);
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        _btnProgress?.OnClick.Listen(Life, OnShowRewardTooltip);
        _btnComplete?.OnClick.Listen(Life, () => OnRewardClaim().Forget());
    }

    private void OnShowRewardTooltip()
    {
        if (_section is not { } section)
            return;
        UITooltip.ShowTooltip<UITooltipRewardBox>(
            "ToolTip_EventDailyOpenQuest_SectionReward",
            _btnProgress?.Owner,
            tooltip =>
                tooltip.SetData(StringUtil.FormatUI("EventDailyOpen_ToolTip_SectionReward", section.GoalAmount), section.RewardStuffParams)
        );
    }

    private async Task OnRewardClaim()
    {
        if (_section is not { IsCompelete: true } section)
            return;
        var request = new CS_EVENT_DAILY_OPEN_QUEST_RECEIVE_SECTION_REWARD
        {
            scheduleTId = _scheduleTId,
            serverId = ScheduleManager.Instance.GetServerId(_scheduleTId),
        };
        var reply = await NetworkManager.Instance.Send<SC_EVENT_DAILY_OPEN_QUEST_RECEIVE_SECTION_REWARD>(request);
        if (reply?.result != EResultCS.Success)
            return;
        QuestManager.Instance.ClaimEventDailyOpenSectionQuest(request.scheduleTId, reply.lastRewardedSectionIndex);
        UIRewardSystem.Instance.ShowToast(section.RewardStuffParams);
    }
}
