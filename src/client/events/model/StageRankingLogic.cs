using DataCenter;
using DataCenter.EventStageRanking;

namespace Verdanth;

/// <summary>Keeps which stage of an event runs and when it ends, and gives the stage's quests to `QuestManager`.</summary>
public sealed class StageRankingLogic
{
    /// <summary>The stage's number after the last stage, when only the results are shown.</summary>
    public const int NoticeStage = -1;

    private readonly EventData _event;
    private readonly StageInfoNode[] _stages;

    public StageRankingLogic(EventData eventData)
    {
        _event = eventData;
        var table = DataContext.Tables.EventStageRanking;
        RoundInfo = table.GetDataNode(eventData.ContentsId)?.RoundInfoList.FirstOrDefault(one => one.Round == eventData.Round);
        _stages = RoundInfo?.RefNodeBy_RoundSetId()?.StageInfoList ?? [];
        if (_stages.Length == 0)
            Log.Warning($"The event {eventData.ContentsId} has no stages for round {eventData.Round}");
        else if (_stages.Sum(static stage => stage.PeriodDay) <= eventData.DaysSinceStart)
            CurrentStageNumber = NoticeStage;
    }

    /// <summary>Raised when a stage has begun, or when the last one has ended.</summary>
    public Signal OnStageChanged { get; } = new();

    /// <summary>The table's row for this round of the event; null when there is none.</summary>
    public RoundInfoNode? RoundInfo { get; }

    /// <summary>The running stage, from 1; 0 until the server has named one, and `NoticeStage` after the last.</summary>
    public int CurrentStageNumber { get; private set; }
    public int StageCount => _stages.Length;
    public bool IsNoticeStage => CurrentStageNumber == NoticeStage;

    public DateTime CurrentStageEnd =>
        _event.StartDate.AddDays(_stages.Where(stage => stage.Stage <= CurrentStageNumber).Sum(static stage => stage.PeriodDay));

    /// <summary>Begins a stage, with the quests for this level of the temple. After the last stage, none begins any more.</summary>
    public void SetEventAttainmentCriterion(int stageNumber, int startTempleLevel)
    {
        if (IsNoticeStage)
            return;
        var stage = Array.Find(_stages, one => one.Stage == stageNumber);
        if (stage is null && stageNumber != NoticeStage)
        {
            Log.Warning($"The event {_event.ContentsId} has no stage {stageNumber}");
            return;
        }
        CurrentStageNumber = stageNumber;
        if (stage is null)
            QuestManager.Instance.ClearStageRankingQuests(_event.ScheduleTId);
        else
            QuestManager.Instance.InitializeStageRankingQuests(_event.ScheduleTId, QuestsOf(stage, startTempleLevel));
        OnStageChanged.Raise();
    }

    /// <summary>
    /// Begins the next stage when the present one's time is up by the clock, without waiting for the server. If the server has named the
    /// next stage already, nothing changes.
    /// </summary>
    public void SetTemporaryStage()
    {
        if (IsNoticeStage || StageCount == 0 || TimeUtil.Now < CurrentStageEnd)
            return;
        var next = CurrentStageNumber < StageCount ? CurrentStageNumber + 1 : NoticeStage;
        SetEventAttainmentCriterion(next, MyCharacterContextManager.Instance.MyCityData?.TempleLevel ?? 1);
    }

    private static IEnumerable<QuestNode> QuestsOf(StageInfoNode stage, int templeLevel)
    {
        var startLevel = stage
            .QuestList.Select(static quest => quest.StartTempleLevel)
            .Where(level => level <= templeLevel)
            .DefaultIfEmpty(1)
            .Max();
        return stage.QuestList.Where(quest => quest.StartTempleLevel == startLevel);
    }
}
