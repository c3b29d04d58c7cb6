/*
 * Registers handlers that pass building and fort messages to the shared `AllianceManager`, sets
 * the action of the Support button, and asks for the building list in `EndLogin`. For the icons
 * above resource fields, `BindFloating` filters the view streams of `FieldObjectManager` by kind
 * of field and connects each stream to a trigger of the floating control. The class keeps no state
 * of its own; the data stays in the managers.
 */
using R3;
using static NetworkMessage.EAllianceResourceObjectType;
using static Verdanth.EFloatingEventTriggerType;

namespace Verdanth.Entries;

/// <summary>
/// Passes the server's messages about the alliance's buildings on the map to `AllianceManager`, and updates the icons above resource
/// fields.
/// </summary>
internal sealed class TerritoryEntry : GameFeature
{
    private static AllianceManager Alliance => AllianceManager.Instance;

    protected override void Bind()
    {
        On<SC_ALLIANCE_BUILDING_LIST_REQUEST>(message => Alliance.OnSC_ALLIANCE_BUILDING_LIST_REQUEST(message));
        On<SC_INIT_ALLIANCE_FORT>(message => Alliance.OnSC_INIT_ALLIANCE_FORT(message));
        On<SC_CHANGE_ALLIANCE_FORT>(message => Alliance.OnSC_CHANGE_ALLIANCE_FORT(message));
        // Only a success is announced; another result shows no toast here, and this handler
        // changes no building data.
        On<SC_ALLIANCE_BUILDING_EXTINGUISH>(static message =>
        {
            if (message.result == EResultCS.Success)
                UIToastManager.Instance.ShowToast("SuccessAllianceBuildingExtinguish");
        });
    }

    public override void Start() => BuildingButtons.Actions[EButtonType.Support] = static _ => UIAllianceSupportTroopPopup.Open().Forget();

    public override void EndLogin() => Alliance.RequestAllianceBuildingList().Forget();

    public override void BindFloating(UIFloatingEventControl floating)
    {
        var views = FieldObjectManager.Instance;
        // Inside this method `Bind` means the local function below, which hides the override
        // without parameters. Each call ties one kind of field to its own four triggers.
        Bind(
            AlliancePlantation,
            AllianceResourceFoodSpawn,
            AllianceResourceFoodDespawn,
            AllianceResourceFoodUpdate,
            AllianceResourceFoodUpdateNotActive
        );
        Bind(
            AllianceWoodland,
            AllianceResourceWoodSpawn,
            AllianceResourceWoodDespawn,
            AllianceResourceWoodUpdate,
            AllianceResourceWoodUpdateNotActive
        );
        Bind(
            AllianceStoneMine,
            AllianceResourceStoneSpawn,
            AllianceResourceStoneDespawn,
            AllianceResourceStoneUpdate,
            AllianceResourceStoneUpdateNotActive
        );
        Bind(
            AllianceGoldVein,
            AllianceResourceGoldSpawn,
            AllianceResourceGoldDespawn,
            AllianceResourceGoldUpdate,
            AllianceResourceGoldUpdateNotActive
        );
        Bind(
            AllianceRedStoneMine,
            AllianceResourceRedStoneSpawn,
            AllianceResourceRedStoneDespawn,
            AllianceResourceRedStoneUpdate,
            AllianceResourceRedStoneUpdateNotActive
        );

        // `updateNotActive` is raised for a field that belongs to no alliance.
        void Bind(
            EAllianceResourceObjectType kind,
            EFloatingEventTriggerType spawn,
            EFloatingEventTriggerType despawn,
            EFloatingEventTriggerType update,
            EFloatingEventTriggerType updateNotActive
        )
        {
            // Dropping views of other kinds first also makes `FieldObjectData!` valid in the next
            // two filters, because `IsOfKind` is false when the data is null.
            var updated = views.OnUpdatePlace.Select(static one => one.View).Where(IsOfKind);
            // The alliance's id is read at each update and picks just one of the two triggers: id
            // 7 gives `update`, id 0 gives `updateNotActive`.
            floating.On(updated.Where(static view => view.FieldObjectData!.AllianceId != 0), update);
            floating.On(updated.Where(static view => view.FieldObjectData!.AllianceId == 0), updateNotActive);
            floating.On(views.OnSpawnPlace.Where(IsOfKind), spawn);
            floating.On(views.OnDespawnPlace.Where(IsOfKind), despawn);

            bool IsOfKind(FieldObjectBase view) =>
                view.FieldObjectData is FieldObjectAllianceResource field && field.AllianceResourceObjectType == kind;
        }
    }
}
