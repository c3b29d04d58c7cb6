using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>One quest of any kind, as the server has last told of it. The quests of events are plain ones; other kinds add to it.</summary>
public class QuestAttainment(int templateId, string attainmentId, long goalAmount, IEnumerable<IStuff> rewards)
{
    private readonly DataCenter.Attainment.DataNode? _attainmentNode = DataContext.Tables.Attainment.GetDataNode(attainmentId);
    private bool _isInitailized;

    public int TemplateId => templateId;

    /// <summary>The attainment's id; empty when there is no such row.</summary>
    public string Id => _attainmentNode?.Id ?? "";
    public long GoalAmount => goalAmount;
    public long CurrentAmount { get; private set; }
    public bool IsRewareded { get; private set; }

    /// <summary>The reward can be claimed. A count beyond the goal is none that the server sends, and does not do.</summary>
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

    /// <summary>What is to be done, with the count.</summary>
    public string Desc =>
        StringUtil.SafeFormat(
            StringTable.GetAttainmentDescString(_attainmentNode?.StringId ?? ""),
            Math.Min(Math.Max(0, CurrentAmount), GoalAmount),
            GoalAmount
        );

    /// <summary>From 0 to 1.</summary>
    public double Share => GoalAmount > 0 ? Math.Clamp((double)CurrentAmount / GoalAmount, 0, 1) : 1;

    /// <summary>Where the row says {0}, the goal stands: a level to be searched for.</summary>
    public string ShortcutCommand => StringUtil.SafeFormat(_attainmentNode?.ShortcutCommand ?? "", GoalAmount);

    /// <summary>The building whose work has counted for this, and waits there for the player; null when none does.</summary>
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

    /// <summary>The toast that tells the player when it is done; null for a kind that has none.</summary>
    protected virtual string? ClearToastId => null;

    /// <summary>Takes over a record of the server. The first one never toasts.</summary>
    public void UpdateAchieve(AttainContentsSyncData record, bool isQuiet = false)
    {
        CurrentAmount = record.attainValue;
        IsRewareded = record.rewarded;
        if (IsCompelete && _isInitailized && !isQuiet && ClearToastId is { } toast)
            QuestManager.ShowCompleteToast(toast, Name);
        _isInitailized = true;
    }

    /// <summary>Tells nobody.</summary>
    public void ResetAchieve()
    {
        CurrentAmount = 0;
        IsRewareded = false;
    }
}
