/*
 * Connects research to the rest of the game: server messages go to ResearchManager, timed jobs of
 * the research kind become ResearchJob objects, and the academy gets its balloons and floating
 * events.
 */
namespace Verdanth.Entries;

/// <summary>Sets up the academy and its research.</summary>
internal sealed class ResearchEntry : GameFeature
{
    private static readonly BuildingPromotion Invitation = BuildingPromotion.Word("Research", EButtonType.Research);

    private static ResearchManager Research => ResearchManager.Instance;

    protected override void Bind()
    {
        On<SC_INIT_RESEARCH_DATA>(message => Research.OnSC_INIT_RESEARCH_DATA(message));
        On<SC_CHANGE_RESEARCH_DATA>(message => Research.OnSC_CHANGE_RESEARCH_DATA(message));
    }

    public override void Start()
    {
        // ResearchManager finds the running research by the type ResearchJob, so jobs of this kind
        // must be created as that type.
        TimeJobManager.Instance.Kinds[ETimeJobType.Research] = static data => new ResearchJob(data);
        var balloons = BuildingBalloonManager.Instance;
        balloons.Controls[EBuildingType.Academy] = static academy => new WorkBalloonControl(academy);
        // Invites only over a finished academy. A research job that is done but not yet collected
        // still counts as running and holds the invitation back.
        balloons.Promotions[EBuildingType.Academy] = static academy =>
            !academy.IsUnderConstruction && Research.IsResearchRunnable ? Invitation : null;
    }

    public override void Answer(FloatingFacts facts) =>
        facts.OfBuilding(EFloatingEventConditionType.BuildingResearchProgress, static building => Research.IsInProgressAt(building));

    public override void BindFloating(UIFloatingEventControl floating)
    {
        Research.BindFloating(floating, EFloatingEventTriggerType.ResearchUpdate);
        Research.BindFloating(floating, EFloatingEventTriggerType.ResearchRunnableChange);
    }
}
