/*
 * Routes the alliance's building messages to `AllianceManager` and lets the map's resource fields
 * raise spawn and despawn triggers on a floating control. `Bind` attaches the message handlers,
 * `Start` fills the Support entry of the shared `BuildingButtons.Actions`, and `EndLogin` requests
 * the building list. Nothing is stored here.
 */
using Engine;
using NetworkMessage;
using R3;
using static NetworkMessage.EAllianceResourceObjectType;
using static Verdanth.EFloatingEventTriggerType;

namespace Verdanth.Entries;

/// <summary>The alliance on the map: its buildings and fields, troops that stay with friends, and goods sent to them.</summary>
internal sealed class TerritoryFeature : GameFeature
{
    private static AllianceManager Alliance => AllianceManager.Instance;

    protected override void Bind()
    {
        On<SC_ALLIANCE_BUILDING_LIST_REQUEST>(message => Alliance.OnSC_ALLIANCE_BUILDING_LIST_REQUEST(message));
        On<SC_INIT_ALLIANCE_FORT>(message => Alliance.OnSC_INIT_ALLIANCE_FORT(message));
        On<SC_CHANGE_ALLIANCE_FORT>(message => Alliance.OnSC_CHANGE_ALLIANCE_FORT(message));
        On<SC_ALLIANCE_BUILDING_EXTINGUISH>(static message =>
        {
            if (message.result == EResultCS.Success)
                UIToastManager.Instance.ShowToast("SuccessAllianceBuildingExtinguish");
        });
    }

    /// <summary>
    /// `Forget` leaves the popup's task unawaited, so the button's action does not wait for the
    /// window to open.
    /// </summary>
    public override void Start() => BuildingButtons.Actions[EButtonType.Support] = static _ => UIAllianceSupportTroopPopup.Open().Forget();

    public override void EndLogin() => Alliance.RequestAllianceBuildingList().Forget();

    public override void BindFloating(UIFloatingEventControl floating)
    {
        var views = FieldObjectManager.Instance;
        Bind(AlliancePlantation, AllianceResourceFoodSpawn, AllianceResourceFoodDespawn);
        Bind(AllianceWoodland, AllianceResourceWoodSpawn, AllianceResourceWoodDespawn);
        Bind(AllianceStoneMine, AllianceResourceStoneSpawn, AllianceResourceStoneDespawn);
        Bind(AllianceGoldVein, AllianceResourceGoldSpawn, AllianceResourceGoldDespawn);
        Bind(AllianceRedStoneMine, AllianceResourceRedStoneSpawn, AllianceResourceRedStoneDespawn);

        // Shares `floating` and `views` with the enclosing method, so a further kind of field
        // needs only one more call with its two triggers.
        void Bind(EAllianceResourceObjectType kind, EFloatingEventTriggerType spawn, EFloatingEventTriggerType despawn)
        {
            floating.On(views.OnSpawnPlace.Where(IsOfKind), spawn);
            floating.On(views.OnDespawnPlace.Where(IsOfKind), despawn);

            // The pattern rejects views with null data or data of another type before it compares
            // the kind, so other objects on the map raise none of these triggers.
            bool IsOfKind(FieldObjectBase view) =>
                view.FieldObjectData is FieldObjectAllianceResource field && field.AllianceResourceObjectType == kind;
        }
    }
}
