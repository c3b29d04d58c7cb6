using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Members of a rally who got the same reward.</summary>
public sealed class UIRallyRewardRankItemBase : UIBase
{
    [Required]
    private UIBaseItemList Rewards = null!;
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
