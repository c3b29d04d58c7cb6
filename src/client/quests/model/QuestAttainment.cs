using DataCenter;

namespace Verdanth;

/// <summary>
/// One quest of any kind, with the progress that the server has told. The quests of events use this class itself; other kinds derive from
/// it.
/// </summary>
public class QuestAttainment(int templateId, string attainmentId, long goalAmount, IEnumerable<IStuff> rewards)
{
    private readonly DataCenter.Attainment.DataNode? _attainmentNode = DataContext.Tables.Attainment.GetDataNode(attainmentId);
    private bool _isInitailized;

    public int TemplateId => templateId;

    /// <summary>The id of the row in `Attainment` that says what is counted; empty when there is no such row.</summary>
    public string Id => _attainmentNode?.Id ?? "";
    public long GoalAmount => goalAmount;
    public long CurrentAmount { get; private set; }
    public bool IsRewareded { get; private set; }

    /// <summary>Whether the reward can be claimed. The server never sends a count above the goal, so only an equal one will do.</summary>
    public bool IsCompelete => !IsRewareded && CurrentAmount == GoalAmount;

    public EQuestState State
    {
        get
        {
            if (IsRewareded)
                return EQuestState.Rewarded;
            return IsCompelete ? EQuestState.Complete : EQuestState.Progress;
        }
    }

    public virtual string Name => "";

    /// <summary>A name for `QuestResource.GetIcon`; null for none.</summary>
    public string? IconResourcePath { get; init; }

    /// <summary>What the player has to do, with the count and the goal.</summary>
    public string Desc =>
        StringUtil.SafeFormat(
            StringTable.GetAttainmentDescString(_attainmentNode?.StringId ?? ""),
            Math.Min(Math.Max(0, CurrentAmount), GoalAmount),
            GoalAmount
        );

    /// <summary>The progress from 0 to 1.</summary>
    public double Share => GoalAmount > 0 ? Math.Clamp((double)CurrentAmount / GoalAmount, 0, 1) : 1;

    /// <summary>
    /// The shortcut that leads the player to the task. In the row, {0} stands for the goal, such as a level to search for.
    /// </summary>
    public string ShortcutCommand => StringUtil.SafeFormat(_attainmentNode?.ShortcutCommand ?? "", GoalAmount);

    /// <summary>The building where finished work that counts for this quest waits to be collected; null for none.</summary>
    public Building? FinishedAt
    {
        get
        {
            ETimeJobType? kind = _attainmentNode?.ParameterList.FirstOrDefault()?.Value switch
            {
                "Trained" => ETimeJobType.SoldierTraining,
                "Healed" => ETimeJobType.Cure,
                "Researched" => ETimeJobType.Research,
                _ => null,
            };
            if (IsRewareded || kind is not { } known)
                return null;
            var job = TimeJobManager.Instance.GetFinishWaitingJob(known);
            return job?.IsALotOfWaitting() == true
                ? ConstructionManager.Instance.Tiler?.GetVillageObjects<Building>().FirstOrDefault(one => job.BelongsTo(one.ObjectId))
                : null;
        }
    }

    public IEnumerable<UIStuffIcon.DataParam> RewardStuffParams => QuestRewards.Of(rewards);

    /// <summary>The toast that says that the quest is done; null for kinds of quests without one.</summary>
    protected virtual string? ClearToastId => null;

    /// <summary>Takes over a record of the server. The first record never shows a toast.</summary>
    public void UpdateAchieve(AttainContentsSyncData record, bool isQuiet = false)
    {
        CurrentAmount = record.attainValue;
        IsRewareded = record.rewarded;
        if (IsCompelete && _isInitailized && !isQuiet && ClearToastId is { } toast)
            QuestManager.ShowCompleteToast(toast, Name);
        _isInitailized = true;
    }

    /// <summary>Removes all progress, without raising a signal.</summary>
    public void ResetAchieve()
    {
        CurrentAmount = 0;
        IsRewareded = false;
    }
}
