using DataCenter;

namespace Verdanth;

/// <summary>The row of a reward, with the members of the rally who got it.</summary>
public sealed class UIRallyRewardRankItemBase : UIBase
{
    [Required]
    private UIBaseItemList Rewards;
    private Label? RewardType,
        Members;

    public void SetData(RallyRewardRakingSectionSchema section)
    {
        RewardType.SetTextSafe(
            MailTexts.RankInfo(section.rewardType == ERallyRewardType.Rate ? "RankingRateReward" : "RankingReward", section.value)
        );
        Rewards.ShowStuffs(section.rewards);
        Members.SetTextSafe(
            string.Join('\n', section.members.Select(static one => $"{one.rank.ToThousandSeperated()}.  {Markup.Literal(one.name)}"))
        );
    }
}
