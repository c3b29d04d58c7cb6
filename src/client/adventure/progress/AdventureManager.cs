using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>How far the player has come in the adventure, and the way into a stage.</summary>
public sealed class AdventureManager : ComponentSingleton<AdventureManager>
{
    private int? _curChapterNumber;
    private DateTime _lastDailyRewardedTime = DateTime.MaxValue;
    private bool _isAsking;

    public Signal OnChapterDataUpdated { get; } = new();

    /// <summary>In the order of their numbers; empty until the server has told of them.</summary>
    public List<AdventureChapterDataExtension> Chapters { get; private set; } = [];

    /// <summary>The area whose stage was entered last; null until one has been.</summary>
    public AdventureAreaDataExtension? CurArea { get; private set; }

    private static string LastChapterKey => OrvekPlayerPrefsKey.OfCharacter("LastChallengedAdventureChapter");
    private static string LastAreaKey => OrvekPlayerPrefsKey.OfCharacter("LastChallengedAdventureArea");

    /// <summary>What the map screen shows, and before that the chapter of the last challenge.</summary>
    public AdventureChapterDataExtension? CurChapter =>
        GetChapterData(_curChapterNumber ?? Math.Max(1, OrvekPlayerPrefs.GetIntUnique(LastChapterKey)));

    public bool ExistDailyReward =>
        AdventureAreaDataExtension.TempleLevel >= EGeneralSetting.AdventureOpenTempleLevel.GetNodeValue() && !IsDailyRewardTaken;

    public bool HasStarsForDailyReward => GetUserTotalEarnedStar() >= DataContext.Tables.Adventure.CommonNode.DailyRewardNode.StarCount;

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

    /// <summary>Null when all are cleared.</summary>
    public AdventureAreaDataExtension? GetNextChallengable() => Areas.FirstOrDefault(static area => !area.IsCleared);

    /// <summary>The first with rewards of its stars to take; null without one.</summary>
    public AdventureChapterDataExtension? GetChapterWithReward() =>
        Chapters.Find(static chapter => chapter.GetTotalObtainableStarCountReward() > 0);

    /// <summary>Where the map screen leads: the next area, else the one last challenged, else the last.</summary>
    public AdventureAreaDataExtension? GetOpeningArea() =>
        GetNextChallengable()
        ?? GetChapterData(OrvekPlayerPrefs.GetIntUnique(LastChapterKey))?.GetAreaData(OrvekPlayerPrefs.GetIntUnique(LastAreaKey))
        ?? Areas.LastOrDefault();

    public bool CanChallenge(AdventureAreaDataExtension area) => area.IsCleared || area == GetNextChallengable();

    /// <summary>Null for the very first.</summary>
    public AdventureAreaDataExtension? GetAreaBefore(AdventureAreaDataExtension area) =>
        Areas.TakeWhile(one => one != area).LastOrDefault();

    /// <summary>What the victory over a chapter's last area tells: the next chapter begins with it. Null for the other areas.</summary>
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

    /// <summary>True when this was the area's first clearing.</summary>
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
        // A refusal tells it too: the reward may have been paid by an answer that never arrived.
        _lastDailyRewardedTime = reply.lastDailyRewarded;
        Changed();
        return reply.result == EResultCS.Success;
    }

    public async Task<bool> RequestStarCountReward(AdventureChapterDataExtension chapter, int starCount)
    {
        var request = new CS_ADVENTURE_STARACHEIEVEMENT_REWARD { chapterId = chapter.Row.TemplateId, starCount = starCount };
        var reply = await NetworkManager.Instance.Send<SC_ADVENTURE_STARACHEIEVEMENT_REWARD>(request);
        // Paid already, by an answer that never arrived.
        if (reply?.result is not (EResultCS.Success or EResultCS.FailedAlreadyAdventureStarReward))
            return false;
        GetChapterData(chapter.ChapterNumber)?.UpdateStarCountReward(starCount);
        Changed();
        return reply.result == EResultCS.Success;
    }

    /// <summary>From the chapter's map into the area's field. False when it is not entered.</summary>
    public async Task<bool> Challenge(AdventureAreaDataExtension area)
    {
        if (!await RequestStage(area, static () => UISceneManager.Instance is { IsSceneChanging: false, CurrentUIScene: UIAdventureScene }))
            return false;
        EnterField(area);
        return true;
    }

    /// <summary>It is the one that was challenged last, also after the next start of the game.</summary>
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
    /// Has the server make a stage, and hands its ids to the field. Whoever has turned away meanwhile gives it back. False without a stage, and
    /// while the server is being asked already: it would make a second one for a second tap.
    /// </summary>
    public async Task<bool> RequestStage(AdventureAreaDataExtension area, Func<bool> isWanted)
    {
        if (_isAsking)
            return false;
        _isAsking = true;
        // The stage is lined up with these, and the server answers in turn.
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
        // With a stage the server stops telling of the map. Who is still on the way out of another one asks for it there.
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
