namespace Verdanth;

/// <summary>
/// A reward for a certain number of stars in a chapter. A tap claims it once the player has the stars, and explains it before.
/// </summary>
public sealed class UIAdventureStarReward : UIWidget
{
    [Required]
    private UIStuffIcon stuffIcon;

    [Required]
    private Label starCountText;

    [Required]
    private SceneObject RewardedImg;

    // The button over the icon, shown while the reward can be claimed.
    [Required]
    private UIORVEKButton _claim;

    private Reddot? _reddot;
    private AdventureChapterDataExtension _chapter = null!;
    private DataCenter.Adventure.StarAchievementRewardNode _reward = null!;
    private int _starCount;

    public void SetData(AdventureChapterDataExtension chapter, DataCenter.Adventure.StarAchievementRewardNode reward)
    {
        (_chapter, _reward, _starCount) = (chapter, reward, reward.StarCount);
        var first = reward.RewardList[0];
        stuffIcon.SetData(first, UIStuffIconContextParams.ShowTooltipOnly).Apply();
        starCountText.Text = _starCount.ToThousandSeperated();
        RewardedImg.Active = chapter.IsStarCountRewarded(_starCount);
        _claim.Owner.Active = chapter.CanObtainStarCountReward(_starCount);
        _reddot?.UpdateReddotBinding(new HasStarCountReward { StarCount = _starCount });
    }

    protected override void SubscribeEvents()
    {
        base.SubscribeEvents();
        _claim.OnClick.Listen(_subscriptions, () => OnStarCountRewardClicked().Forget());
    }

    private async Task OnStarCountRewardClicked()
    {
        var rewards = QuestRewards.Of(_reward.RewardList);
        if (!await AdventureManager.Instance.RequestStarCountReward(_chapter, _starCount))
            return;
        stuffIcon.OrNull()?.PlayTrailEffect();
        UIRewardSystem.Instance.ShowToastInWordsOf("Success_AdventureStarAchievementReward", rewards);
    }
}
