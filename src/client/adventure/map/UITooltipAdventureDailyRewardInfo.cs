/*
 * Fills the reward list and the text once, at initialization, from the daily reward's table row
 * and the player's current star total.
 */
using DataCenter;

namespace Verdanth;

/// <summary>What the daily chest gives for each star.</summary>
public sealed class UITooltipAdventureDailyRewardInfo : UITooltip
{
    [Required]
    private UIBaseItemList _dailyRewards;

    [Required]
    private Label _about;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        var reward = DataContext.Tables.Adventure.CommonNode.DailyRewardNode;
        // These are the table's amounts, before Claim in UIAdventureDailyReward multiplies them.
        _dailyRewards.ShowRewards(reward.RewardList);
        _about.Text = StringUtil.FormatUI(
            "Adventure_DailyRewardInfo",
            reward.StarCount,
            AdventureManager.Instance.GetUserTotalEarnedStar()
        );
    }
}
