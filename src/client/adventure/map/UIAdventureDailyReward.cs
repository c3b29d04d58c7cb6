/*
 * Shows one of two chest buttons, depending on whether today's reward is taken: one claims it, the
 * other only shows a toast. UIAdventureScene calls Refresh when the progress changes.
 * RequestDailyReward raises that change itself, so Claim doesn't switch the buttons.
 */
using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>The chest that the player can open once a day. Its reward is multiplied by the number of the player's stars.</summary>
public sealed class UIAdventureDailyReward : UIWidget
{
    [Required]
    private UIORVEKButton _complete,
        _rewarded,
        _dailyRewardInfoBtn;

    [Required]
    private TweenPlayer _opens;

    private static DataCenter.Adventure.DailyRewardNode Reward => DataContext.Tables.Adventure.CommonNode.DailyRewardNode;

    public void Refresh()
    {
        _rewarded.Owner.Active = AdventureManager.Instance.IsDailyRewardTaken;
        _complete.Owner.Active = !_rewarded.Owner.Active;
    }

    /// <summary>
    /// Only the visible chest counts. UITooltipAdventureAreaInfo asks this, through the scene, to
    /// stay open when the chest is tapped.
    /// </summary>
    public bool HasChestAt(Vector2 point) =>
        new[] { _complete, _rewarded }.Any(chest => chest.Owner.ActiveInTree && chest.Owner.MakeRect().Contains(point));

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _complete.OnClick.Listen(_disposables, () => Claim().Forget());
        _rewarded.OnClick.Listen(_disposables, static () => UIToastManager.Instance.ShowToast("Fail_AdventureDailyReward_AlreadyAcquire"));
        _dailyRewardInfoBtn.OnClick.Listen(
            _disposables,
            () => UITooltip.ShowTooltip<UITooltipAdventureDailyRewardInfo>("ToolTip_AdventureDailyRewardInfo", _dailyRewardInfoBtn.Owner)
        );
    }

    private async Task Claim()
    {
        // The factor for each reward amount; 0 means too few stars. With a factor of 3, an amount
        // of 10 becomes 30.
        var times = Reward.TimesFor(AdventureManager.Instance.GetUserTotalEarnedStar());
        if (times == 0)
        {
            UIToastManager.Instance.ShowToastFormat("Fail_AdventureDailyReward_NeedStarCount", Reward.StarCount);
            return;
        }
        // False for a refusal as well as for a missing reply.
        if (!await AdventureManager.Instance.RequestDailyReward())
            return;
        var rewards = QuestRewards.Of(Reward.RewardList).Select(one => one with { Amount = one.Amount * times });
        UIRewardSystem.Instance.ShowToastInWordsOf("Success_AdventureDailyReward", rewards);
        // The widget may be gone after the wait for the server. The toast doesn't need it, but the
        // animation and the trail do.
        if (!this.IsAlive())
            return;
        await _opens.Play();
        // Only the first reward flies to its counter, so the list must not be empty.
        var first = Reward.RewardList[0];
        if (
            Stuff.ToRecord(DataContext.Tables.CustomLoaders.Loaders, first.StuffType, first.StuffId, first.StuffAmount * times) is { } stuff
        )
            TrailEffectManager.Instance.TrailOnStuffAcquire(Owner, stuff.type, stuff.templateId, stuff.amount);
    }
}
