using DataCenter;
using Engine;
using NetworkMessage;
using GuideRow = DataCenter.TutorialGuide.DataNode;

namespace Verdanth;

/// <summary>Guides: a few lines that explain something the first time that the player meets it. Each counts as seen from its start.</summary>
public sealed class TutorialManager : VanillaSingleton<TutorialManager>
{
    private const string Adviser = "Tuto_L_1";
    private const int GuidedTempleLevel = 2;
    private const int GuidedSoldiers = 20;

    // By their order. Empty until the server has told which ones the player has seen; one goes when the server confirms it.
    private readonly List<GuideRow> _uncompleted = [];
    private Lifetime? _playing;
    private bool _isTold;

    public GuideRow? CurrentTutorial { get; private set; }
    public bool HasPlayingTutorial => CurrentTutorial is not null;

    /// <summary>A guide shows the player a speed-up button.</summary>
    public bool ConditionalForce => CurrentTutorial?.TriggerType == ETutorialTriggerType.ConditionalForce;

    /// <summary>The forced tutorial or a guide has the screen.</summary>
    public static bool HoldsInput => ForcedTutorialManager.IsLeading || Instance.HasPlayingTutorial;

    /// <summary>The forced tutorial leads, or a guide shows a speed-up button.</summary>
    public static bool ForcesScreen => ForcedTutorialManager.IsLeading || Instance.ConditionalForce;

    /// <summary>The map takes no touch. It does while the player places the tutorial's building.</summary>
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
    /// Plays the first unseen one of those guides whose conditions hold. Ends with it, or at once when there is none. False when the player
    /// has gone on to something else meanwhile.
    /// </summary>
    public async Task<bool> TryStartTutorial(Predicate<GuideRow> isOffered, ITutorialConditionTargetGetter target)
    {
        var stays = true;
        if (_uncompleted.Find(row => isOffered(row) && TutorialConditionControl.PassesCondition(row, target)) is { } guide)
            await Play(guide, async playing => stays = await UITutorial.Play(guide.StepList.Select(TutorialStepData.Of), playing.Token));
        return stays;
    }

    public void StopTutorial() => _playing?.Dispose();

    /// <summary>Each new level of the temple has a window of its own.</summary>
    public bool CelebratesTemple => _isTold;

    /// <summary>The main screen grows with the temple, from a few buttons on.</summary>
    public void OpenContents()
    {
        if (_isTold && MyCharacterContextManager.Instance.MyCityData is { } city)
            ContentsManager.Instance.FollowTemple(city.TempleLevel);
    }

    /// <summary>The level that the temple has got while the game was closed, until the player can play; 0 without one.</summary>
    public int TempleReachedWhileAway { get; set; }

    public void OnPlayerArrived()
    {
        if (TempleReachedWhileAway > 0)
            TellTempleNews(TempleReachedWhileAway);
        TempleReachedWhileAway = 0;
    }

    /// <summary>Celebrates a level of the temple that the player has reached alone. The forced tutorial shows its own.</summary>
    public void TellTempleNews(int level)
    {
        if (CelebratesTemple && !ForcedTutorialManager.IsLeading)
            LatentPopupOpenManager.Instance.RegisterLatentPopup(
                LatentPopupOpenManager.ELatentPopupPriority.WeekAttendance,
                new NewContentsLatentPopupData(level)
            );
    }

    public void TryStartTutorialBuildingUpgrade(Building building)
    {
        if (building is { BuildingType: EBuildingType.Temple, Level: GuidedTempleLevel })
            Hurry("Building_TimeReduction", building, ETimeJobType.UpgradeBuilding, EButtonType.AccelerateBuilding, firstLine: 43);
    }

    public void TryStartTutorialTrainingSoldier(Building barracks, TrainingOrder order)
    {
        if (barracks.Level <= 1 && order is { Amount: >= GuidedSoldiers, Soldier.UnitTier: 1 })
            Hurry("Traning_TimeReduction", barracks, ETimeJobType.SoldierTraining, EButtonType.AccelerateSoldierTraining, firstLine: 45);
    }

    public void TryStartTutorialResearch(ResearchData research)
    {
        var isFirstOfItsBranch = research.Level <= 0 && research.Node.ResearchConditionList.Length == 0;
        if (isFirstOfItsBranch && ConstructionManager.Instance.FindBuilding(EBuildingType.Academy) is { } academy)
            Hurry("Reserch_TimeReduction", academy, ETimeJobType.Research, EButtonType.AccelerateResearch, firstLine: 47);
    }

    // Shows a building's speed-up button, between two lines. Whoever goes on to something else during the first one is not led back.
    private void Hurry(string guideId, Building building, ETimeJobType type, EButtonType button, int firstLine)
    {
        var stays = false;
        if (_uncompleted.Find(row => row.Id == guideId) is { } guide)
            Show().Forget();

        async Task Show()
        {
            if (await Play(guide, Lead) && stays && await IsTaken(button.Group().ToString()))
                await Follow(guide, playing => UITutorial.Play([Line(firstLine + 1)], playing.Token));
        }

        // It ends early with the work.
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
        static TutorialStepData Line(int number) => new(Adviser, ETutorialNpcPosition.L, $"Tutorial_{number}", ETutorialTextPosition.LL);
    }

    // The hand is advice: whatever else the player does sends it away. That touch may also be the one on the button.
    private async Task<bool> IsTaken(string guideId)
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

    // False when it could not be shown to its end.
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
