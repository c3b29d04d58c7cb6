namespace Verdanth;

/// <summary>Rewards that are claimed in their order: any number of claimed ones, then one target, then the rest.</summary>
public sealed class RewardLadder(IEnumerable<AccessTimeRewardData> steps)
{
    private readonly List<AccessTimeRewardData> _steps = [.. steps];

    public IReadOnlyList<AccessTimeRewardData> Steps => _steps;

    /// <summary>The step to claim next; null when all are claimed.</summary>
    public AccessTimeRewardData? Target => _steps.Find(static step => step.IsProgressOrCompleteState());

    /// <summary>
    /// Updates the states of all steps. `lastClaimedId` is 0 before the first claim; with an unknown id, no step can be claimed. `measure`
    /// is the number to compare with the steps' goals.
    /// </summary>
    public void Update(int lastClaimedId, int measure)
    {
        var claimed = _steps.FindIndex(step => step.TemplateId == lastClaimedId) + 1;
        var hasTarget = claimed > 0 || lastClaimedId == 0;
        var previousGoal = 0;
        foreach (var (index, step) in _steps.Index())
        {
            var isReached = index < claimed || measure >= step.GoalValue;
            if (index < claimed)
                step.State = EQuestState.Rewarded;
            else if (index == claimed && hasTarget)
                step.State = isReached ? EQuestState.Complete : EQuestState.Progress;
            else
                step.State = EQuestState.None;
            step.Share = isReached ? 1 : Math.Max(0d, measure - previousGoal) / Math.Max(1, step.GoalValue - previousGoal);
            previousGoal = step.GoalValue;
        }
    }
}
