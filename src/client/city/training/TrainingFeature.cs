/*
 * Answers whether a building's production is in progress by asking `TrainingManager`, and binds
 * floating events to that manager's training updates; it registers no jobs or balloons.
 */
namespace Verdanth.Entries;

/// <summary>The barracks train and upgrade soldiers.</summary>
internal sealed class TrainingFeature : GameFeature
{
    public override void Answer(FloatingFacts facts) =>
        facts.OfBuilding(
            EFloatingEventConditionType.BuildingProductionProgress,
            static building => TrainingManager.Instance.IsInProgressAt(building)
        );

    public override void BindFloating(UIFloatingEventControl floating) =>
        TrainingManager.Instance.BindFloating(floating, EFloatingEventTriggerType.TrainingUpdate);
}
