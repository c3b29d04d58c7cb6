using DataCenter;

namespace Verdanth;

/// <summary>The chronicle as a row of cards, one for each stage. It shows the data with which it was opened.</summary>
public sealed class UIChroniclePopup : UIPopupBase
{
    // Where the chosen card begins, as a fraction of the view's width, so that the card is in the middle.
    private const float CardStartInView = 0.37f;

    [Required]
    private UIScrollListView _scrollRect;

    private List<UIChronicleStageData> _stageDatas = [];
    private bool _isViewing;

    public void SetData(SC_ENTER_CHRONICLE snapshot) => SetStages(snapshot.chronicleTemplateId, snapshot.stages, isViewing: false);

    public void SetData(SC_ENTER_CHRONICLE_FOR_VIEW snapshot)
    {
        var records = snapshot.stages.Select(static one => new ChronicleStageClientData
        {
            stageNumber = one.stageNumber,
            state = one.state,
            worldAchieveAmount = one.achieveAmount,
            // The records for viewing lack this amount. Only the card that counts an alliance's conquests shows it here, and its ranking
            // has the same number.
            personalAchieveAmount = one.rakingInfo.Find(static row => AllianceManager.IsMyAlliance(row.allianceId))?.achieveAmount ?? 0,
            isSuccess = one.isSuccess,
            startDate = one.startDate,
            finishDate = one.finishDate,
            rakingInfo = one.rakingInfo,
        });
        SetStages(snapshot.chronicleTemplateId, records, isViewing: true);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _scrollRect.Show<UIChronicleStage, UIChronicleStageData>(_stageDatas, static (card, stage) => card.SetData(stage));
        var first =
            _stageDatas.Find(static stage => stage.IsClaimable)
            ?? _stageDatas.FindLast(static stage => stage.StageState == EChronicleStageState.Progress)
            ?? _stageDatas.FindLast(static stage => stage.StageState == EChronicleStageState.Ended);
        if (first is not null)
            _scrollRect.StartAt(_stageDatas.IndexOf(first), CardStartInView);
        if (!_isViewing)
            ContentsManager.Instance.DelReddot(EContentsType.Chronicle);
    }

    private void SetStages(int chronicleTemplateId, IEnumerable<ChronicleStageClientData> records, bool isViewing)
    {
        _isViewing = isViewing;
        _stageDatas = [];
        var chronicle = DataContext.Tables.Chronicle.GetDataNodeByIndex(chronicleTemplateId);
        foreach (var record in records.OrderBy(static one => one.stageNumber))
        {
            if (chronicle?.GetChronicleStageNodeByIndex(record.stageNumber) is { } row)
                _stageDatas.Add(new UIChronicleStageData(row, record, isViewing));
            else
                Log.Warning($"The chronicle {chronicleTemplateId} has no stage {record.stageNumber}");
        }
    }
}
