using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>Shows an area's story, its stars, the rewards for the first victory and the button that enters its stage.</summary>
public sealed class UITooltipAdventureAreaInfo : UITooltip
{
    [Required]
    private Label _stage,
        _tale,
        _templeLevelConditionTxt;

    [Required]
    private UIBaseItemList _firstClearRewards;

    [Required]
    private UIORVEKButton _challengeBtn;

    [Required]
    private SceneObject _isCleared,
        _isOffered;

    private List<SceneObject> _stars = [];

    public AdventureAreaDataExtension? Area { get; private set; }

    public void SetData(AdventureAreaDataExtension area)
    {
        Area = area;
        _stage.Text = StringUtil.FormatUI("Adventure_AreaName", area.Chapter.ChapterNumber, area.AreaNumber);
        _tale.Text = area.Tale;
        _stars.ShowFirst(area.earnedStar);
        _firstClearRewards.ShowRewards(area.Row.FirstClearRewardList, hasTooltips: !area.IsCleared);
        _isCleared.Active = area.IsCleared;
        _isOffered.Active = !area.IsCleared;
        _templeLevelConditionTxt.Owner.Active = area.NeedsHigherTemple;
        _templeLevelConditionTxt.Text = StringUtil.FormatUI("AdventureAreaTempleConditionInfo", area.Row.TempleLevelCondition);
        _challengeBtn.Owner.Active = !area.NeedsHigherTemple;
        _challengeBtn.State = AdventureManager.Instance.CanChallenge(area) ? EUIButtonState.Normal : EUIButtonState.Dimmed;
    }

    // Stays open when the player taps the daily chest, so that the stage can still be entered afterwards.
    protected override bool StaysAt(Vector2 point) =>
        UISceneManager.Instance.CurrentUIScene is UIAdventureScene map && map.HasChestAt(point);

    protected override void SubscribeEvents()
    {
        base.SubscribeEvents();
        _challengeBtn.OnClickWithStateAddListenerSafe(OnChallengeClicked).EndWith(_subscriptions);
        MyCharacterContextManager.Instance.OnMyTempleLevelUpUpdated.Listen(_subscriptions, _ => SetData(Area!));
    }

    // Enters the stage. When that fails, the tooltip stays open, so that the player can try again.
    private async Task Challenge(AdventureAreaDataExtension area)
    {
        var isEntered = await AdventureManager.Instance.Challenge(area);
        if (isEntered && !IsDead)
            Close();
    }

    private void OnChallengeClicked(EUIButtonState state)
    {
        if (Area is not { } area)
            return;
        if (state == EUIButtonState.Normal)
            Challenge(area).Forget();
        else if (AdventureManager.Instance.GetAreaBefore(area) is { } before)
            UIToastManager.Instance.ShowToastFormat(
                "Fail_AdventureChallenge_NotClearPreArea",
                before.Chapter.ChapterNumber,
                before.AreaNumber
            );
    }
}
