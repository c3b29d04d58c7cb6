/*
 * Connects the barracks to the shared systems: `Start` registers how a time job becomes a
 * `TrainingJob` and puts a work balloon control on each type of training building, while the
 * overrides leave progress questions and floating events to `TrainingManager`.
 */
namespace Verdanth.Entries;

/// <summary>Sets up the barracks, which train and upgrade soldiers.</summary>
internal sealed class TrainingEntry : GameFeature
{
    public override void Start()
    {
        var kinds = TimeJobManager.Instance.Kinds;
        // Both job types share one factory, so code that must tell them apart reads the job's
        // `Jobtype`.
        kinds[ETimeJobType.SoldierTraining] = kinds[ETimeJobType.SoldierUpgrade] = static data => new TrainingJob(data);
        foreach (var type in Enum.GetValues<EBuildingType>().Where(static one => one.IsTrainingBuilding()))
            BuildingBalloonManager.Instance.Controls[type] = static barracks => new WorkBalloonControl(barracks);
    }

    public override void Answer(FloatingFacts facts) =>
        facts.OfBuilding(
            EFloatingEventConditionType.BuildingProductionProgress,
            static building => TrainingManager.Instance.IsInProgressAt(building)
        );

    public override void BindFloating(UIFloatingEventControl floating) =>
        TrainingManager.Instance.BindFloating(floating, EFloatingEventTriggerType.TrainingUpdate);
}
