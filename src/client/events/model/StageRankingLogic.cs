using DataCenter;
using DataCenter.EventStageRanking;
using Engine;

namespace Verdanth;

/// <summary>Which stage of an event runs and when it ends, and hands the stage's quests to `QuestManager`.</summary>
public sealed class StageRankingLogic
{
    /// <summary>The stage number when the last stage is over and only the results are shown.</summary>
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

    /// <summary>A stage has begun, or the last one has ended.</summary>
    public Signal OnStageChanged { get; } = new();

    /// <summary>Null for a round that the table lacks.</summary>
    public RoundInfoNode? RoundInfo { get; }

    /// <summary>0 until the server names a stage.</summary>
    public int CurrentStageNumber { get; private set; }
    public int StageCount => _stages.Length;
    public bool IsNoticeStage => CurrentStageNumber == NoticeStage;

    public DateTime CurrentStageEnd =>
        _event.StartDate.AddDays(_stages.Where(stage => stage.Stage <= CurrentStageNumber).Sum(static stage => stage.PeriodDay));

    /// <summary>Begins a stage with the quests for a temple of that level. The notice time is never left again.</summary>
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

    /// <summary>Moves on by the clock when the stage's time is up, ahead of the server's word. A stage that the server has named stays.</summary>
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
