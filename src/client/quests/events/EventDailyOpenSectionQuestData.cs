namespace Verdanth;

/// <summary>A chest of an event. It can be claimed when a number of the event's quests have been.</summary>
public sealed class EventDailyOpenSectionQuestData(DataCenter.EventDailyOpenQuest.RewardSectionNode row)
{
    private bool _rewarded;

    [Listed]
    public int Index => row.Index;
    public int GoalAmount => row.ClearQuestCount;
    public long CurrentAmount { get; private set; }
    public bool IsRewareded => _rewarded && CurrentAmount == GoalAmount;
    public bool IsCompelete => !_rewarded && CurrentAmount == GoalAmount;

    public IEnumerable<UIStuffIcon.DataParam> RewardStuffParams => QuestRewards.Of(row.StuffRewardList);

    public void UpdateAchieve(long count, bool rewarded)
    {
        _rewarded = rewarded;
        CurrentAmount = Math.Min(GoalAmount, count);
    }
}
