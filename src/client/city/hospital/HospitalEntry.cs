/*
 * Connects hospitals to the shared managers: Start registers how cure jobs, balloons and
 * promotions are made, while Answer and BindFloating tie floating events to the state of
 * SoldierCureManager.
 */
namespace Verdanth.Entries;

/// <summary>Sets up the hospitals, which heal badly wounded soldiers.</summary>
internal sealed class HospitalEntry : GameFeature
{
    /// <summary>
    /// Holds nothing about a particular building, so one instance serves all hospitals.
    /// </summary>
    private static readonly BuildingPromotion Invitation = new(
        null,
        "icons/heart",
        static _ => UIManager.Instance.OpenPopupAsync("UIHospitalPopup")
    );

    private static SoldierCureManager Cures => SoldierCureManager.Instance;

    public override void Start()
    {
        TimeJobManager.Instance.Kinds[ETimeJobType.Cure] = static data => new CureJob(data);
        var balloons = BuildingBalloonManager.Instance;
        balloons.Controls[EBuildingType.Hospital] = static hospital => new WorkBalloonControl(hospital);
        // Null means no invitation. The cure state is shared, so all hospitals not under
        // construction qualify together, once soldiers are wounded and no job exists.
        balloons.Promotions[EBuildingType.Hospital] = static hospital =>
            !hospital.IsUnderConstruction && Cures.IsCureRunnable ? Invitation : null;
    }

    public override void Answer(FloatingFacts facts) =>
        facts.OfBuilding(EFloatingEventConditionType.BuildingCureProgress, static building => Cures.IsInProgressAt(building));

    public override void BindFloating(UIFloatingEventControl floating)
    {
        Cures.BindFloating(floating, EFloatingEventTriggerType.SoldierCureUpdate);
        Cures.BindFloating(floating, EFloatingEventTriggerType.SoldierCureRunnableChange);
    }
}
