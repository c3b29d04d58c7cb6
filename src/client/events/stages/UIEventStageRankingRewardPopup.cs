using DataCenter.EventStageRanking;

namespace Verdanth;

/// <summary>
/// The prizes of a round: one tab for the ranking of a single stage, whose prizes are the same in all stages, and one for the total.
/// </summary>
public sealed class UIEventStageRankingRewardPopup : UIRankingRewardPopup
{
    [Required]
    private UITab _tab;

    private RoundInfoNode? _round;

    public void SetData(RoundInfoNode? round)
    {
        _round = round;
        SetData(round?.StageRankingRewardId);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _tab.SetToggleOn(0, notify: false);
        _tab.OnTabItemClick.Listen(
            _disposables,
            index => GenerateRewardList(index == 0 ? _round?.StageRankingRewardId : _round?.TotalRankingRewardId)
        );
    }
}
