/*
 * Shows one level's free and premium rewards, either as a row of the list or as the preview beside
 * it. SetData asks the pass manager for each track's state and gives each reward view its tap
 * action, which leads to Claim or to a toast. The item stores none of that state, so a changed
 * pass shows only after another SetData.
 */
using DataCenter;
using DataCenter.BattlePass;
using static Verdanth.BattlePassManager;

namespace Verdanth;

/// <summary>One level of the pass, with its two rewards.</summary>
public sealed class UIEventBattlePassRewardItem : UIWidget
{
    [Required]
    private UITrackReward _free;

    [Required]
    private UITrackReward _premium;
    private Label? _txtLevel;
    private SceneObject? _goReached,
        _goLastLevel;

    private static BattlePassManager Pass => BattlePassManager.Instance;

    /// <summary>Shows the level's rewards. With `isHighlight`, as a preview beside the list of levels, none can be claimed.</summary>
    public void SetData(RewardNode row, bool isHighlight)
    {
        Owner.Name = isHighlight ? "Highlight" : $"Level_{row.Level}";
        _txtLevel.SetTextSafe($"{row.Level}");
        _goReached.SetActiveSafe(Pass.GetUserLevel() >= row.Level);
        _goLastLevel.SetActiveSafe(Pass.GetPlayerLevel() == row.Level);
        Show(_free, EBattlePassRewardRequestType.Free, row.FreeRewardNode, isLocked: false);
        Show(
            _premium,
            EBattlePassRewardRequestType.Premium,
            row.PremiumRewardNode,
            Pass.GetPurchaseState() != PurchaseState.PremiumRegister
        );

        void Show(UITrackReward view, EBattlePassRewardRequestType track, IStuff reward, bool isLocked)
        {
            // The preview's fixed Normal state makes `waits` and `isTaken` false, but its lock
            // still shows.
            var state = isHighlight ? BattlePassRewardState.Normal : Pass.GetRewardState(row.Level, track);
            var waits = state == BattlePassRewardState.Complete && !isLocked;
            // Stays null for the preview and for an unlocked reward that isn't Complete; a tap
            // then only explains the reward.
            Action? tapped = null;
            if (waits)
                tapped = () => Claim(view, track, row.Level).Forget();
            else if (isLocked && !isHighlight)
                tapped = static () => UIToastManager.Instance.ShowToast("BattlePassGuide");
            view.SetData(reward, tapped);
            view.SetState(isLocked, waits, isTaken: state == BattlePassRewardState.Rewarded);
            view.Reddot.SetManualValue(waits);
        }
    }

    private static async Task Claim(UITrackReward view, EBattlePassRewardRequestType track, int level)
    {
        // The request names the track but not the level, so the manager is asked about this level
        // first. If level 3 was the last one rewarded, a refused tap on level 5 names level 4.
        if (!Pass.IsAbleReqRewarded(track, level))
            UIToastManager.Instance.ShowToastFormat(
                track == EBattlePassRewardRequestType.Free ? "FreeBattlePassRewardCount" : "PremiumBattlePassRewardCount",
                Pass.GetLastRewardedLevel(track) + 1
            );
        else if (await Pass.ReqLevelReward(track) is not null)
            view.PlayTrailEffect();
    }
}
