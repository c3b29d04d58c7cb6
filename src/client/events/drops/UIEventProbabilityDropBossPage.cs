using DataCenter;

namespace Verdanth;

/// <summary>The page of a drop event that leads to a boss: its story, what can be won, and a button that leads there.</summary>
public sealed class UIEventProbabilityDropBossPage : UIEventPageBase
{
    private List<UIStuffIcon> _displayRewardIcons = [];
    private UIORVEKButton? _continueButton;

    protected override void Fill()
    {
        base.Fill();
        var row = DataContext.Tables.EventProbabilityDrop.GetDataNode(EventData.ContentsId);
        var rewards = row?.DisplayRewardList.OrderBy(static one => one.Index).ToList() ?? [];
        _displayRewardIcons.ShowEach(
            rewards,
            static (icon, one) =>
            {
                icon.SetData(one.StuffType, one.StuffId, 0, UIStuffIconContextParams.ShowTooltipOnly);
                icon.ShowAmount = false;
                icon.Apply();
            }
        );
        _continueButton?.OnClick.Listen(
            _disposables,
            () => StartShortcut(row?.ActionDataList.FirstOrDefault()?.RefNodeBy_ActionId()?.ShortcutCommand)
        );
    }
}
