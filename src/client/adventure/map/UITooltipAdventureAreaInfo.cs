using System.Numerics;
using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>What has happened in an area, its stars and first rewards, and the button that challenges it.</summary>
public sealed class UITooltipAdventureAreaInfo : UITooltip
{
    [Required]
    private Label _stage = null!,
        _tale = null!,
        _templeLevelConditionTxt = null!;

    [Required]
    private UIBaseItemList _firstClearRewards = null!;

    [Required]
    private UIORVEKButton _challengeBtn = null!;

    [Required]
    private SceneObject _isCleared = null!,
        _isOffered = null!;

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

    // Whoever takes the daily chest wants to challenge the stage all the same.
    protected override bool StaysAt(Vector2 point) =>
        UISceneManager.Instance.CurrentUIScene is UIAdventureScene map && map.HasChestAt(point);

    protected override void SubscribeEvents()
    {
        base.SubscribeEvents();
        _challengeBtn.OnClickWithStateAddListenerSafe(OnChallengeClicked).EndWith(_subscriptions);
        MyCharacterContextManager.Instance.OnMyTempleLevelUpUpdated.Listen(_subscriptions, _ => SetData(Area!));
    }

    // After a refusal it stays, and the player can press again.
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
