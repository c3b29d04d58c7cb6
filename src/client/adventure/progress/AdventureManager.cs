using DataCenter;
using R3;

namespace Verdanth;

/// <summary>The player's progress in the adventure, and the requests for its rewards and stages.</summary>
public sealed class AdventureManager : ComponentSingleton<AdventureManager>
{
    private int? _curChapterNumber;
    private DateTime _lastDailyRewardedTime = DateTime.MaxValue;
    private bool _isAsking;

    public Signal OnChapterDataUpdated { get; } = new();

    /// <summary>The chapters in order; empty until the server has sent the player's progress.</summary>
    public List<AdventureChapterDataExtension> Chapters { get; private set; } = [];

    /// <summary>The area whose stage was entered last; null until one has been.</summary>
    public AdventureAreaDataExtension? CurArea { get; private set; }

    private static string LastChapterKey => OrvekPlayerPrefsKey.OfCharacter("LastChallengedAdventureChapter");
    private static string LastAreaKey => OrvekPlayerPrefsKey.OfCharacter("LastChallengedAdventureArea");

    /// <summary>The chapter that the map screen shows. Before that screen has opened, it is the chapter of the last challenge.</summary>
    public AdventureChapterDataExtension? CurChapter =>
        GetChapterData(_curChapterNumber ?? Math.Max(1, OrvekPlayerPrefs.GetIntUnique(LastChapterKey)));

    public bool ExistDailyReward =>
        AdventureAreaDataExtension.TempleLevel >= EGeneralSetting.AdventureOpenTempleLevel.GetNodeValue() && !IsDailyRewardTaken;

    public bool HasStarsForDailyReward => DataContext.Tables.Adventure.CommonNode.DailyRewardNode.TimesFor(GetUserTotalEarnedStar()) > 0;

    // The realm's `AdventureFeature.PayDaily` compares the same days.
    public bool IsDailyRewardTaken => _lastDailyRewardedTime.Date >= TimeUtil.Now.Date;

    private IEnumerable<AdventureAreaDataExtension> Areas => Chapters.SelectMany(static chapter => chapter.Areas);

    public void OnSC_ADVENTURE_DATA(SC_ADVENTURE_DATA data)
    {
        _lastDailyRewardedTime = data.lastDailyRewarded;
        Chapters =
        [
            .. DataContext
                .Tables.Adventure.DataList.OrderBy(static row => row.ChapterNumber)
                .Select(row => new AdventureChapterDataExtension(row, data.clearData.Find(told => told.templateId == row.TemplateId))),
        ];
        Changed();
    }

    public AdventureChapterDataExtension? GetChapterData(int chapterNum) => Chapters.Find(chapter => chapter.ChapterNumber == chapterNum);

    public void UpdateCurChapter(AdventureChapterDataExtension chapter)
    {
        _curChapterNumber = chapter.ChapterNumber;
        Changed();
    }

    /// <summary>Returns the first area that isn't cleared; null when all are.</summary>
    public AdventureAreaDataExtension? GetNextChallengable() => Areas.FirstOrDefault(static area => !area.IsCleared);

    /// <summary>Returns the first chapter with unclaimed rewards for stars; null when there is none.</summary>
    public AdventureChapterDataExtension? GetChapterWithReward() =>
        Chapters.Find(static chapter => chapter.GetTotalObtainableStarCountReward() > 0);

    /// <summary>
    /// Returns the area that the map screen opens at: the next one to clear, else the one last challenged, else the last one.
    /// </summary>
    public AdventureAreaDataExtension? GetOpeningArea() =>
        GetNextChallengable()
        ?? GetChapterData(OrvekPlayerPrefs.GetIntUnique(LastChapterKey))?.GetAreaData(OrvekPlayerPrefs.GetIntUnique(LastAreaKey))
        ?? Areas.LastOrDefault();

    public bool CanChallenge(AdventureAreaDataExtension area) => area.IsCleared || area == GetNextChallengable();

    /// <summary>
    /// Returns the area before this one, which may be in the previous chapter; null for the first area of the first chapter.
    /// </summary>
    public AdventureAreaDataExtension? GetAreaBefore(AdventureAreaDataExtension area) =>
        Areas.TakeWhile(one => one != area).LastOrDefault();

    /// <summary>
    /// Returns the text that follows a victory in a chapter's last area: the beginning of the next chapter, or the end of the story. Null
    /// for other areas.
    /// </summary>
    public string? GetClosingTale(AdventureAreaDataExtension area)
    {
        if (area.Row != area.Chapter.AdventureAreaList[^1])
            return null;
        var next = GetChapterData(area.Chapter.ChapterNumber + 1);
        return next is null ? StringTable.GetUIString("AdventureTale_End") : next.Areas[0].Tale;
    }

    public int GetUserTotalEarnedStar() => Chapters.Sum(static chapter => chapter.GetTotalEarnedStar());

    public int ExistLeftReward() => CountRewards(chapter => chapter.ChapterNumber < CurChapter?.ChapterNumber);

    public int ExistRightReward() => CountRewards(chapter => chapter.ChapterNumber > CurChapter?.ChapterNumber);

    /// <summary>Stores a victory. Returns true when the area was cleared for the first time.</summary>
    public bool AreaCleared(SC_ADVENTUREAREA_CLEAR message)
    {
        var area = Chapters.Find(chapter => chapter.Row.TemplateId == message.chapterId)?.GetAreaData(message.adventureAreaNumber);
        var isFirst = area is { IsCleared: false };
        area?.AreaCleared(message.starCount);
        Changed();
        return isFirst;
    }

    public async Task<bool> RequestDailyReward()
    {
        var reply = await NetworkManager.Instance.Send<SC_ADVENTURE_DAILY_REWARD>(new CS_ADVENTURE_DAILY_REWARD());
        if (reply is null)
            return false;
        // A refusal also contains the time of the last reward, which may have been paid with a reply that was lost.
        _lastDailyRewardedTime = reply.lastDailyRewarded;
        Changed();
        return reply.result == EResultCS.Success;
    }

    public async Task<bool> RequestStarCountReward(AdventureChapterDataExtension chapter, int starCount)
    {
        var request = new CS_ADVENTURE_STARACHEIEVEMENT_REWARD { chapterId = chapter.Row.TemplateId, starCount = starCount };
        var reply = await NetworkManager.Instance.Send<SC_ADVENTURE_STARACHEIEVEMENT_REWARD>(request);
        // "Already rewarded" means that an earlier reply was lost. The reward counts as claimed then, too.
        if (reply?.result is not (EResultCS.Success or EResultCS.FailedAlreadyAdventureStarReward))
            return false;
        GetChapterData(chapter.ChapterNumber)?.UpdateStarCountReward(starCount);
        Changed();
        return reply.result == EResultCS.Success;
    }

    /// <summary>Enters the stage of an area from the chapter's map. Returns false when that fails.</summary>
    public async Task<bool> Challenge(AdventureAreaDataExtension area)
    {
        if (!await RequestStage(area, static () => UISceneManager.Instance is { IsSceneChanging: false, CurrentUIScene: UIAdventureScene }))
            return false;
        EnterField(area);
        return true;
    }

    /// <summary>Stores the area as the last one challenged, also for the next start of the game.</summary>
    public void SetCurArea(AdventureAreaDataExtension area)
    {
        CurArea = area;
        OrvekPlayerPrefs.SetIntUnique(LastChapterKey, area.Chapter.ChapterNumber);
        OrvekPlayerPrefs.SetIntUnique(LastAreaKey, area.AreaNumber);
    }

    public void EnterField(AdventureAreaDataExtension area)
    {
        SetCurArea(area);
        FieldManager.Instance.Enter(FieldManager.FieldEntryData.CreateEntryParam(area.Field.MapIndex, EClientFieldType.Adventure));
    }

    /// <summary>
    /// Asks the server to create a stage, and stores the reply in `AdventureFieldContext.Instance`. If `isWanted` returns false by then,
    /// the stage is ended again. Returns false without a stage, and while an earlier request is under way.
    /// </summary>
    public async Task<bool> RequestStage(AdventureAreaDataExtension area, Func<bool> isWanted)
    {
        if (_isAsking)
            return false;
        _isAsking = true;
        // Asks the server how many soldiers the player has, since the player forms troops from them on the stage. The reply arrives before
        // the stage, since the server replies in order.
        MySoldierContextManager.Instance.RequestStatisticSoldierAmount().Forget();
        var request = new CS_ADVENTURE_START_CHECK { chapterId = area.Chapter.TemplateId, adventureAreaNumber = area.AreaNumber };
        var stage = await NetworkManager.Instance.Send<SC_ADVENTURE_START_CHECK>(request);
        _isAsking = false;
        if (
            stage is not { result: EResultCS.Success }
            || !FieldManager.Instance.TryGetFieldStateContext(EClientFieldType.Adventure, out var field)
        )
            return false;
        if (isWanted())
        {
            ((AdventureFieldContext)field).Instance = stage;
            return true;
        }
        NetworkManager.Instance.SendToServer(new CS_ADVENTURE_END { instanceDungeonIndex = stage.instanceDungeonIndex });
        // During a stage the server sends no updates of the map, so they are requested again after its end. If the player is still on the
        // field of an earlier stage, `AdventureFieldStateMachine.OnExit` requests them.
        if (AdventureFieldStateMachine.Current is null)
            FieldObjectContextManager.Instance.ResyncObject();
        return false;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        TimeUtil.OnDayHasPassed.Subscribe(_ => Changed()).EndWith(Life);
    }

    private int CountRewards(Predicate<AdventureChapterDataExtension> counts) =>
        Chapters.FindAll(counts).Sum(static chapter => chapter.GetTotalObtainableStarCountReward());

    private void Changed()
    {
        OnChapterDataUpdated.Raise();
        ReddotManager.Instance.Refresh(ReddotTagHelper.AdventureReddotTag);
    }
}
