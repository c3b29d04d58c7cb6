using Engine;
using NetworkMessage;
using static Verdanth.EFloatingEventTriggerType;

namespace Verdanth.Entries;

/// <summary>Connects the player's scouts with the floating tags. The scouts' objects on the map come with the player's troops.</summary>
internal sealed class ScoutFeature : GameFeature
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
