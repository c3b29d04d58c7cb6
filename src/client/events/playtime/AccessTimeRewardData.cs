using DataCenter;

namespace Verdanth;

/// <summary>One step of a `RewardLadder`: a daily reward with a goal in minutes, or a bonus with a goal in claimed daily rewards.</summary>
public sealed class AccessTimeRewardData(int templateId, int goalValue, IEnumerable<IStuff> rewards)
{
    public int TemplateId => templateId;
    public int GoalValue => goalValue;
    public IEnumerable<UIStuffIcon.DataParam> StuffParams => QuestRewards.Of(rewards);

    /// <summary>`None` while an earlier reward is not claimed.</summary>
    public EQuestState State { get; internal set; }

    /// <summary>How far the player has come from the previous reward's goal to this one's, from 0 to 1.</summary>
    public double Share { get; internal set; }

    public bool IsProgressOrCompleteState() => State is EQuestState.Progress or EQuestState.Complete;
}
