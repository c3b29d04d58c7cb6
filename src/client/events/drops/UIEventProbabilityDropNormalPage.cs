using DataCenter;
using DataCenter.EventProbabilityDrop;

namespace Verdanth;

/// <summary>The page of an event in which everyday deeds drop items: a row for each kind of deed, and a button to the ranking.</summary>
public sealed class UIEventProbabilityDropNormalPage : UIEventPageBase
{
    [Required]
    private UIScrollListView _actionItemSetter;

    [Required]
    private UIEventStanding _rankingObject;

    private List<ProbabilityDropActionData>? _datas;

    /// <summary>Sets what has dropped so far in all events. With null, the page requests it.</summary>
    public void SetDrops(List<ProbabilityDropActionData>? drops) => _datas = drops;

    protected override void Fill()
    {
        base.Fill();
        var hasRanking = !string.IsNullOrEmpty(EventData.RankingRewardId);
        _rankingObject.SetActiveSafe(hasRanking);
        _rankingObject.ShowPrizes(EventData.RankingRewardId);
        EventManager.Instance.OnDayResetEventsUpdated.Listen(_disposables, _ => RequestDrops().Forget());
        ShowActions();
        if (_datas is null)
            RequestDrops().Forget();
        KeepRequesting(RequestDrops);
    }

    private async Task RequestDrops()
    {
        var drops = await EventManager.RequestDropActions();
        if (drops is null || !IsStillOpen)
            return;
        _datas = drops;
        _actionItemSetter.Refill();
    }

    private void ShowActions()
    {
        var entries = DataContext.Tables.EventProbabilityDrop.GetDataNode(EventData.ContentsId)?.ActionDataList ?? [];
        _actionItemSetter.Show<UIEventProbabilityDropNormalActionItem, ActionDataNode>(
            [.. entries.Where(static entry => entry.RefNodeBy_ActionId() is not null)],
            ShowAction
        );
    }

    private void ShowAction(UIEventProbabilityDropNormalActionItem row, ActionDataNode entry)
    {
        var action = entry.RefNodeBy_ActionId()!;
        var record = _datas?.Find(one => one.scheduleTId == EventScheduleTId && one.actionTId == action.TemplateId);
        row.SetData(record, action, entry, () => StartShortcut(action.ShortcutCommand));
    }
}
