using DataCenter;
using Engine;
using NetworkMessage;
using GuideRow = DataCenter.TutorialGuide.DataNode;

namespace Verdanth;

/// <summary>Guides: a few lines that explain something the first time that the player meets it. Each counts as seen from its start.</summary>
public sealed class TutorialManager : VanillaSingleton<TutorialManager>
{
    private const string Adviser = "Tuto_L_1";
    private const int GuidedTempleLevel = 2,
        GuidedSoldiers = 20;

    // By their order. Empty until the server has told which ones the player has seen.
    private readonly List<GuideRow> _uncompleted = [];
    private Lifetime? _playing;

    public GuideRow? CurrentTutorial { get; private set; }
    public bool HasPlayingTutorial => CurrentTutorial is not null;

    /// <summary>A guide leads the player to a speed-up button, and cannot be skipped.</summary>
    public bool ConditionalForce => CurrentTutorial?.TriggerType == ETutorialTriggerType.ConditionalForce;

    /// <summary>The forced tutorial or a guide has the screen: map and camera take no input.</summary>
    public static bool HoldsInput => ForcedTutorialManager.IsLeading || TryGetInstance(out var guides) && guides.HasPlayingTutorial;

    /// <summary>Escape only asks whether to quit.</summary>
    public static bool HoldsEscape => ForcedTutorialManager.IsLeading || TryGetInstance(out var guides) && guides.ConditionalForce;

    private static bool CanStart => !HoldsInput && SocialServerManager.Instance.SocialState != SocialServerManager.ESocialState.Visit;

    public void OnSC_TUTORIAL_COMPLETE_LIST(SC_TUTORIAL_COMPLETE_LIST message)
    {
        var unseen = DataContext.Tables.TutorialGuide.DataList.Where(row => !message.completeList.Contains(row.TemplateId));
        _uncompleted.Clear();
        _uncompleted.AddRange(unseen.OrderBy(static row => row.Order));
    }

    public void OnSC_TUTORIAL_COMPLETE(SC_TUTORIAL_COMPLETE message)
    {
        if (message.result == EResultCS.Success)
            _uncompleted.RemoveAll(row => row.TemplateId == message.templateId);
    }

    /// <summary>Plays the first unseen one of those guides whose conditions hold. Ends with it, or at once when there is none.</summary>
    public Task TryStartTutorial(Predicate<GuideRow> isOffered, ITutorialConditionTargetGetter target)
    {
        if (_uncompleted.Find(row => isOffered(row) && TutorialConditionControl.PassesCondition(row, target)) is not { } guide)
            return Task.CompletedTask;
        return Play(guide, playing => UITutorial.Play(guide.StepList.Select(TutorialStepData.Of), playing.Token));
    }

    public void StopTutorial() => _playing?.Dispose();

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

    // Leads to a building's speed-up button, between two lines. It ends early with the work.
    private void Hurry(string guideId, Building building, ETimeJobType type, EButtonType button, int firstLine)
    {
        if (_uncompleted.Find(row => row.Id == guideId) is { } guide)
            Play(guide, Lead).Forget();

        async Task Lead(Lifetime playing)
        {
            var token = playing.Token;
            TutorialScreen.Open(playing);
            await TutorialScreen.Expect(IsAtWork, "the work", token);
            playing.Run(async watching =>
            {
                await Wait.Until(() => !IsAtWork(), watching);
                StopTutorial();
            });
            UIManager.Instance.ClosePopupAll();
            await UITutorial.Play([Line(firstLine)], token);
            await CameraManager.Instance.FocusTo(building).WaitAsync(token);
            building.CosmeticReverseSelector();
            await TutorialScreen.Press(button.Group().ToString(), 0.5f, token);
            await UITutorial.Play([Line(firstLine + 1)], token);
        }

        bool IsAtWork() => TimeJobManager.Instance.GetTimerJobs(type).Any(job => job.BelongsTo(building.ObjectId) && !job.IsDone());
        static TutorialStepData Line(int number) => new(Adviser, ETutorialNpcPosition.L, $"Tutorial_{number}", ETutorialTextPosition.LL);
    }

    private async Task Play(GuideRow guide, Func<Lifetime, Task> show)
    {
        if (!CanStart)
            return;
        _uncompleted.Remove(guide);
        NetworkManager.Instance.SendToServer(new CS_TUTORIAL_COMPLETE { templateId = guide.TemplateId });
        using var playing = Disposables.Add(new Lifetime());
        (CurrentTutorial, _playing) = (guide, playing);
        try
        {
            await show(playing);
        }
        catch (Exception e) when (e is OperationCanceledException or TimeoutException)
        {
            // A guide that cannot go on just ends.
        }
        finally
        {
            (CurrentTutorial, _playing) = (null, null);
            Disposables.Remove(playing);
        }
    }
}
