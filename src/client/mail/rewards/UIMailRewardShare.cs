using DataCenter;

namespace Verdanth;

/// <summary>What one member of a rally got. The player's own name has another colour.</summary>
public sealed class UIMailRewardShare : UIBase
{
    [Required]
    private UIBaseItemList Rewards;

    [Required]
    private Label MemberName;
    private UIUserThumbnailWidget? ThumbnailWidget;
    private Color OwnColor,
        OtherColor;

    public void SetData(string name, int image, bool isMine, List<StuffData> rewards)
    {
        MemberName.Text = Markup.Literal(name);
        MemberName.Color = isMine ? OwnColor : OtherColor;
        ThumbnailWidget?.UpdateProfileImage(image);
        Rewards.ShowStuffs(MailUtil.MergeSameReward(rewards));
    }
}
