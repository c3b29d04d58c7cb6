using DataCenter;

namespace Verdanth;

/// <summary>A box on the gauge of an alliance event. A tap shows what it holds; the server pays it by mail.</summary>
public sealed class UIEventAllianceRankingPageBox : UIRewardBoxBase
{
    private Label? _txtPoint;
    private string _goal = "";
    private IEnumerable<IStuff> _rewards = [];

    public void SetData(bool isReceived, string goal, IEnumerable<IStuff> rewards)
    {
        (_goal, _rewards) = (goal, rewards);
        _txtPoint.SetTextSafe(goal);
        SetOpen(isReceived);
    }

    protected override void OnClickButton()
    {
        base.OnClickButton();
        UITooltip.ShowTooltip<UITooltipRewardBox>(
            "ToolTip_EventAllianceRanking_Reward",
            Owner,
            tooltip => tooltip.SetData(StringUtil.FormatUI("EventAllianceRanking_ToolTip_Reward", _goal), QuestRewards.Of(_rewards))
        );
    }
}
