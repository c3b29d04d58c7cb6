using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>The adventure's map, which shows one chapter at a time, with the rewards for its stars and the daily chest.</summary>
public sealed class UIAdventureScene : UIScene
{
    [Required]
    private SceneObject ChapterTransform;

    [Required]
    private SceneObject _areaInfoPlace;

    [Required]
    private UIORVEKButton _leftBtn,
        _rightBtn;

    [Required]
    private Label _chapterName,
        _chapterTotalStarCount;

    [Required]
    private Slider _slider;

    [Required]
    private UIBaseItemList _chapterStarCountRewards;

    [Required]
    private UIAdventureDailyReward _dailyReward;

    // The seconds that a claimed reward has to fly to its counter, before the map changes to the next chapter.
    private const double RewardSeconds = 1.5;

    private readonly Dictionary<string, UIAdventureChapter> _chapterTemplates = [];

    public override (string? Id, Action<UIBase>? BeforeInitialize) BackSceneParams => ("DefaultScene", null);

    /// <summary>The object beside which the tooltips of all areas open. There they cover neither an area nor the road.</summary>
    public SceneObject AreaInfoPlace => _areaInfoPlace;

    public bool HasChestAt(Vector2 point) => _dailyReward.HasChestAt(point);

    private static AdventureManager Adventure => AdventureManager.Instance;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Adventure.OnChapterDataUpdated.Listen(_disposables, UpdateSceneUI);
        MyCharacterContextManager.Instance.OnMyTempleLevelUpUpdated.Listen(_disposables, _ => UpdateSceneUI());
        _leftBtn.OnClick.Listen(_disposables, () => Turn(-1));
        _rightBtn.OnClick.Listen(_disposables, () => Turn(1));
        if (Adventure.GetOpeningArea() is { } area)
            _disposables.Run(token => LeadTo(area, token));
    }

    // Shows an area on the map, after all earlier chapters with unclaimed rewards. Ends early when the player goes to another chapter.
    private async Task LeadTo(AdventureAreaDataExtension area, CancellationToken token)
    {
        while (Adventure.GetChapterWithReward()?.ChapterNumber is { } number && number < area.Chapter.ChapterNumber)
        {
            SetCurChapter(number);
            await Wait.Until(() => Adventure.CurChapter?.ChapterNumber != number || !HasReward(number), token);
            await Wait.Seconds(RewardSeconds, token);
            if (Adventure.CurChapter?.ChapterNumber != number)
                return;
            LeaveMap();
        }
        SetCurChapter(area.Chapter.ChapterNumber);
        // A tooltip finds its place only once the screen is laid out.
        await Wait.Until(static () => !UISceneManager.Instance.IsSceneChanging, token);
        ViewOf(area.Chapter).ForceClickArea(area.AreaNumber);
        // Loads the stage's screen in advance, since the player goes there next.
        _ = Assets.Load<Template>("AdventureScene_Instage", token).EndWith(_disposables);

        static bool HasReward(int number) => Adventure.GetChapterData(number)?.GetTotalObtainableStarCountReward() > 0;
    }

    private static void SetCurChapter(int number)
    {
        if (Adventure.GetChapterData(number) is { } chapter)
            Adventure.UpdateCurChapter(chapter);
    }

    // Shows another chapter. The old map stays visible until everything on the new one can be drawn.
    private static void Turn(int step)
    {
        LeaveMap();
        SetCurChapter(Adventure.CurChapter!.ChapterNumber + step);
    }

    private static void LeaveMap()
    {
        UITooltip.CloseAllTooltip();
        UISceneManager.Instance.KeepPicture().Forget();
    }

    private void UpdateSceneUI()
    {
        if (Adventure.CurChapter is not { } chapter)
            return;
        var view = ViewOf(chapter.Row);
        foreach (var other in _chapterTemplates.Values)
            other.Owner.Active = other == view;
        view.SetData(chapter);
        _leftBtn.Owner.Active = chapter != Adventure.Chapters[0];
        _rightBtn.Owner.Active = chapter != Adventure.Chapters[^1];
        _chapterName.Text = StringUtil.FormatUI("Adventure_ChapterName", chapter.ChapterNumber);
        _chapterTotalStarCount.Text = StringUtil.FormatUI("Adventure_ChapterStarCount", chapter.GetTotalEarnedStar(), chapter.MostStars);
        _slider.Value = (float)chapter.GetTotalEarnedStar() / chapter.MostStars;
        var rewards = chapter.Row.StarAchievementRewardList;
        _chapterStarCountRewards.AddOrUpdateItems<UIAdventureStarReward>(rewards.Length, (i, item) => item.SetData(chapter, rewards[i]));
        _dailyReward.Refresh();
    }

    private UIAdventureChapter ViewOf(DataCenter.Adventure.DataNode chapter)
    {
        if (!_chapterTemplates.ContainsKey(chapter.ChapterTemplate))
        {
            var template = Assets.Get<Template>(chapter.ChapterTemplate).EndWith(Life).Value!;
            _chapterTemplates[chapter.ChapterTemplate] = template.Make<UIAdventureChapter>(ChapterTransform)!;
        }
        return _chapterTemplates[chapter.ChapterTemplate];
    }
}
