using DataCenter;
using GuideRow = DataCenter.TutorialGuide.DataNode;

namespace Verdanth;

/// <summary>
/// Plays the guides: a few lines that explain something when the player first meets it. A guide counts as seen from its start.
/// </summary>
public sealed class TutorialManager : VanillaSingleton<TutorialManager>
{
    private const string AdviserCharacter = "Tuto_L_1";

    // The upgrade of the temple from this level has a guide.
    private const int GuidedUpgradeLevel = 2;

    // The first training of at least this many soldiers has a guide.
    private const int MinGuidedSoldiers = 20;

    // The guides that the player has not seen, in their order. Empty until the server has told which ones were seen.
    private readonly List<GuideRow> _uncompleted = [];
    private Lifetime? _playing;
    private bool _isTold;

    public GuideRow? CurrentTutorial { get; private set; }
    public bool HasPlayingTutorial => CurrentTutorial is not null;

    /// <summary>Whether a guide is showing the player a speed-up button.</summary>
    public bool ConditionalForce => CurrentTutorial?.TriggerType == ETutorialTriggerType.ConditionalForce;

    /// <summary>
    /// Whether a tutorial or guide is playing. The keys that move the camera are ignored then, and no window opens by itself.
    /// </summary>
    public static bool HoldsInput => ForcedTutorialManager.IsLeading || Instance.HasPlayingTutorial;

    /// <summary>Whether the forced tutorial leads the player, or a guide is showing a speed-up button.</summary>
    public static bool ForcesScreen => ForcedTutorialManager.IsLeading || Instance.ConditionalForce;

    /// <summary>Whether the map ignores touches. It takes them while the player places a building for the forced tutorial.</summary>
    public static bool HoldsMap => HoldsInput && !ForcedTutorialManager.IsPlacing;

    private static bool CanStart => !HoldsInput && SocialServerManager.Instance.SocialState != SocialServerManager.ESocialState.Visit;

    public void OnSC_TUTORIAL_COMPLETE_LIST(SC_TUTORIAL_COMPLETE_LIST message)
    {
        _isTold = true;
        var unseen = DataContext.Tables.TutorialGuide.DataList.Where(row => !message.completeList.Contains(row.TemplateId));
        _uncompleted.Clear();
        _uncompleted.AddRange(unseen.OrderBy(static row => row.Order));
    }

    public void OnSC_TUTORIAL_COMPLETE(SC_TUTORIAL_COMPLETE message)
    {
        if (message.result == EResultCS.Success)
            _uncompleted.RemoveAll(row => row.TemplateId == message.templateId);
    }

    /// <summary>
    /// Plays the first unseen guide that `isOffered` accepts and whose conditions are met. Ends with the guide, or at once when there is
    /// none. False when the player has gone on to something else meanwhile.
    /// </summary>
    public async Task<bool> TryStartTutorial(Predicate<GuideRow> isOffered, ITutorialConditionTargetGetter target)
    {
        var stays = true;
        if (_uncompleted.Find(row => isOffered(row) && TutorialConditionControl.PassesCondition(row, target)) is { } guide)
            await Play(guide, async playing => stays = await UITutorial.Play(guide.StepList.Select(TutorialStepData.Of), playing.Token));
        return stays;
    }

    public void StopTutorial() => _playing?.Dispose();

    /// <summary>
    /// Whether each new level of the temple is celebrated in a window. False until the server has told which guides the player has seen,
    /// which it does only in worlds with a tutorial.
    /// </summary>
    public bool CelebratesTemple => _isTold;

    /// <summary>Shows those buttons of the main screen that the temple's level unlocks.</summary>
    public void OpenContents()
    {
        if (_isTold && MyCharacterContextManager.Instance.MyCityData is { } city)
            ContentsManager.Instance.FollowTemple(city.TempleLevel);
    }

    /// <summary>The level that the temple has reached while the game was closed. 0 for none, and once the player has been told.</summary>
    public int TempleReachedWhileAway { get; set; }

    public void OnPlayerArrived()
    {
        if (TempleReachedWhileAway > 0)
            TellTempleNews(TempleReachedWhileAway);
        TempleReachedWhileAway = 0;
    }

    /// <summary>
    /// Celebrates a new level of the temple. The forced tutorial does so in its own way. The device stores the level as known when the
    /// window opens, since the game may log in again before that; without a window it does so at once.
    /// </summary>
    public void TellTempleNews(int level)
    {
        if (CelebratesTemple && !ForcedTutorialManager.IsLeading)
            LatentPopupOpenManager.Instance.RegisterLatentPopup(
                LatentPopupOpenManager.ELatentPopupPriority.WeekAttendance,
                new NewContentsLatentPopupData(level)
            );
        else
            OrvekPlayerPrefs.SetIntUnique(OrvekPlayerPrefsKey.LastTempleLevel, level);
    }

    public void TryStartTutorialBuildingUpgrade(Building building)
    {
        if (building is { BuildingType: EBuildingType.Temple, Level: GuidedUpgradeLevel })
            ShowSpeedUp("Building_TimeReduction", building, ETimeJobType.UpgradeBuilding, EButtonType.AccelerateBuilding, firstLine: 43);
    }

    public void TryStartTutorialTrainingSoldier(Building barracks, TrainingOrder order)
    {
        if (barracks.Level <= 1 && order is { Amount: >= MinGuidedSoldiers, Soldier.UnitTier: 1 })
            ShowSpeedUp(
                "Traning_TimeReduction",
                barracks,
                ETimeJobType.SoldierTraining,
                EButtonType.AccelerateSoldierTraining,
                firstLine: 45
            );
    }

    public void TryStartTutorialResearch(ResearchData research)
    {
        var isFirstOfItsBranch = research.Level <= 0 && research.Node.ResearchConditionList.Length == 0;
        if (isFirstOfItsBranch && ConstructionManager.Instance.FindBuilding(EBuildingType.Academy) is { } academy)
            ShowSpeedUp("Reserch_TimeReduction", academy, ETimeJobType.Research, EButtonType.AccelerateResearch, firstLine: 47);
    }

    // Shows a building's speed-up button, with a line of speech before and after. When the player goes on to something else during the
    // first line, the rest is left out.
    private void ShowSpeedUp(string guideId, Building building, ETimeJobType type, EButtonType button, int firstLine)
    {
        var stays = false;
        if (_uncompleted.Find(row => row.Id == guideId) is { } guide)
            Show().Forget();

        async Task Show()
        {
            if (await Play(guide, Lead) && stays && await WaitForPress(button.Group().ToString()))
                await Follow(guide, playing => UITutorial.Play([Line(firstLine + 1)], playing.Token));
        }

        // Says the first line, and moves the camera to `building`. Ends early when the work there ends.
        async Task Lead(Lifetime playing)
        {
            var token = playing.Token;
            await TutorialScreen.Expect(IsAtWork, "the work", token);
            playing.Run(async watching =>
            {
                await Wait.Until(() => !IsAtWork(), watching);
                StopTutorial();
            });
            UIManager.Instance.ClosePopupAll();
            stays = await UITutorial.Play([Line(firstLine)], token);
            if (!stays)
                return;
            await CameraManager.Instance.FocusTo(building).WaitAsync(token);
            building.CosmeticReverseSelector();
            await TutorialScreen.Expect(() => TutorialScreen.Registered(button.Group().ToString()) is not null, "the speed-up", token);
        }

        bool IsAtWork() => TimeJobManager.Instance.GetTimerJobs(type).Any(job => job.BelongsTo(building.ObjectId) && !job.IsDone());
        static TutorialStepData Line(int number) =>
            new(AdviserCharacter, ETutorialNpcPosition.L, $"Tutorial_{number}", ETutorialTextPosition.LL);
    }

    // Points a hand at a button. True when the player presses it, false when the player does something else. Any touch removes the hand; if
    // that touch was the press, it is noticed only a moment later.
    private async Task<bool> WaitForPress(string guideId)
    {
        const float TouchSeconds = 0.5f;
        if (TutorialScreen.Registered(guideId) is not { } guide || guide.GetGuideButton() is not { } button)
            return false;
        using var shown = new Lifetime();
        var isPressed = false;
        button.OnRelease.Listen(shown, () => isPressed = true);
        guide.PlayGuideEffect();
        await Wait.Until(() => isPressed || guide.IsDead || !IndicatorManager.Instance.IsFocusing, Disposables.Token);
        if (!isPressed)
            await Wait.Seconds(TouchSeconds, Disposables.Token);
        return isPressed;
    }

    private async Task<bool> Play(GuideRow guide, Func<Lifetime, Task> show)
    {
        if (!CanStart)
            return false;
        NetworkManager.Instance.SendToServer(new CS_TUTORIAL_COMPLETE { templateId = guide.TemplateId });
        return await Follow(guide, show);
    }

    // Plays a guide. False when it could not be shown to its end.
    private async Task<bool> Follow(GuideRow guide, Func<Lifetime, Task> show)
    {
        if (!CanStart)
            return false;
        using var playing = Disposables.Add(new Lifetime());
        (CurrentTutorial, _playing) = (guide, playing);
        TutorialScreen.StepAside(playing);
        try
        {
            await show(playing);
            return true;
        }
        catch (Exception e) when (e is OperationCanceledException or TimeoutException)
        {
            return false;
        }
        finally
        {
            (CurrentTutorial, _playing) = (null, null);
            Disposables.Remove(playing);
        }
    }
}
