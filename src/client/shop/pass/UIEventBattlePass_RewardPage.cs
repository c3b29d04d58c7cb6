/*
 * Shows the pass's levels, keeps the preview beside them current, and claims all waiting rewards
 * at once. OnOpen builds the sorted list and scrolls it; from then on OnFrame looks up the preview
 * from the scroll position and redraws it only when the level changes. Each update of the pass
 * runs OnRefresh, which refills the rows and resets the button.
 */
using DataCenter;
using DataCenter.BattlePass;

namespace Verdanth;

/// <summary>
/// The pass's levels in a row. Beside the row stands the next level with a highlighted reward, searched from the last visible level on.
/// </summary>
public sealed class UIEventBattlePass_RewardPage : UIWidget
{
    [Required]
    private UIScrollListView _rewardScroll;

    [Required]
    private UIORVEKButton _btnReqAllReward;

    [Required]
    private UIEventBattlePassRewardItem _showReward;

    private List<RewardNode> _levels = [];
    private RewardNode? _highlighted;

    private static BattlePassManager Pass => BattlePassManager.Instance;

    public void OnOpen()
    {
        // Without a reward group the list is empty. The order matters, because NextGreatReward
        // walks it by index.
        _levels = [.. Pass.RewardGroup?.RewardList.OrderBy(static row => row.Level).ToArray() ?? []];
        _rewardScroll.Show<UIEventBattlePassRewardItem, RewardNode>(_levels, static (item, row) => item.SetData(row, isHighlight: false));
        _rewardScroll.StartAt(Pass.GetMinAbleRewardLevel());
        OnRefresh();
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _btnReqAllReward.OnClick.Listen(_disposables, static () => OnClickReqAllReward().Forget());
        Pass.OnUpdateBattlePass.Listen(_disposables, _ => OnRefresh());
    }

    protected override void OnFrame()
    {
        var next = NextGreatReward();
        // With no further highlighted level, the last preview stays.
        if (next is null || next == _highlighted)
            return;
        _highlighted = next;
        _showReward.SetData(next, isHighlight: true);
    }

    private RewardNode? NextGreatReward()
    {
        if (_rewardScroll.VisibleRows is not [.., var last])
            return null;
        // Includes the last visible row: if that is index 6 and indexes 4 and 9 have ShowReward, 9
        // is returned.
        for (var i = last.Index; i < _levels.Count; i++)
            if (_levels[i].ShowReward)
                return _levels[i];
        return null;
    }

    private void OnRefresh()
    {
        _rewardScroll.Refill();
        // Forces the next frame to draw the preview again, even for the same level, so that its
        // lock follows the pass.
        _highlighted = null;
        _btnReqAllReward.State = Pass.GetRewardReddotCount() > 0 ? EUIButtonState.Normal : EUIButtonState.Dimmed;
    }

    private static async Task OnClickReqAllReward()
    {
        if (Pass.GetRewardReddotCount() == 0)
        {
            UIToastManager.Instance.ShowToast("BattlePassNoReward");
            return;
        }
        if (await Pass.ReqLevelReward(EBattlePassRewardRequestType.All) is not { } reply || Pass.RewardGroup is not { } group)
            return;
        // A level without a node gives null, which OfType drops below. 100 and 50 of the same
        // stuff become one icon with 150.
        IStuff?[] rewards =
        [
            .. reply.premiumRewardedLevels.Select(level => group.GetRewardNode(level)?.PremiumRewardNode),
            .. reply.freeRewardedLevels.Select(level => group.GetRewardNode(level)?.FreeRewardNode),
        ];
        // Adds up equal rewards of several levels, since the toast has room for a few icons only.
        UIRewardSystem.Instance.ShowToast(
            rewards
                .OfType<IStuff>()
                .GroupBy(static reward => (reward.StuffType, reward.StuffId), static reward => reward.StuffAmount)
                .Select(static same => new UIStuffIcon.DataParam(same.Key.StuffType, same.Key.StuffId, same.Sum()))
        );
    }
}
