using static Verdanth.EFloatingEventTriggerType;

namespace Verdanth.Entries;

/// <summary>Tells the tags that float above scouts and the observation post when the player's scouts change.</summary>
internal sealed class ScoutEntry : GameFeature
{
    public override void BindFloating(UIFloatingEventControl floating)
    {
        var scouts = ScoutManager.Instance;
        scouts.OnStartScoutInProgress.Listen(floating.Life, troop => floating.ExecuteTrigger(ScoutTroopInProgressStart, troop));
        scouts.OnEndScoutInProgress.Listen(floating.Life, troop => floating.ExecuteTrigger(ScoutTroopInProgressEnd, troop));
        scouts.OnUpdateScout.Listen(
            floating.Life,
            () => floating.ExecuteTriggerForBuildings(ScoutTroopUpdate, EBuildingType.ObservationPost)
        );
    }
}
