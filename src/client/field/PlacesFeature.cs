/*
 * Connects nests, cracks, passes, sanctuaries, memorials, alliance buildings and teleporting
 * cities to server messages and floating events. Messages go straight to the construction and
 * memorial managers, which hold the state; the class keeps none. `BindFloating` turns spawns,
 * despawns and teleports into triggers, while `Answer` supplies the conditions about the same
 * objects.
 */
using NetworkMessage;
using R3;
using static Verdanth.EFloatingEventConditionType;
using static Verdanth.EFloatingEventTriggerType;

namespace Verdanth.Entries;

/// <summary>What stands on the map beside cities and troops, and the cities' moves across it.</summary>
internal sealed class PlacesFeature : GameFeature
{
    /// <summary>
    /// Looked up at each use, so the handlers in `Bind` reach the instance present when a message
    /// arrives. `BindFloating` instead subscribes to the signals of the instance present when it
    /// runs.
    /// </summary>
    private static FieldObjectConstructionManager Construction => FieldObjectConstructionManager.Instance;

    protected override void Bind()
    {
        On<SC_TELEPORT_FIELD_OBJECT>(message => Construction.OnSC_TELEPORT_FIELD_OBJECT(message));
        On<SC_DESPAWN_CITY_FIELD_OBJECT>(message => Construction.OnDespawnOtherCity(message.data));
        On<SC_MEMORIAL_FULL_DATA>(message => MemorialManager.Instance.OnSC_MEMORIAL_FULL_DATA(message));
        On<SC_MEMORIAL_UPDATE>(message => MemorialManager.Instance.OnSC_MEMORIAL_UPDATE(message));
        // The message's content is ignored; its arrival alone shows the toast.
        On<SC_MEMORIAL_LOCKED_ONE_DEACTIVATED>(_ => UIToastManager.Instance.ShowToast("MemorialForceDeActivate"));
    }

    public override void BindFloating(UIFloatingEventControl floating)
    {
        var views = FieldObjectManager.Instance;
        Bind(EFieldObjectType.MonsterNest, MonsterNestSpawn, MonsterNestDespawn);
        Bind(EFieldObjectType.Crack, CrackSpawn, CrackDespawn);
        Bind(EFieldObjectType.Pass, PassSpawn, PassDespawn);
        Bind(EFieldObjectType.LokiSanctuary, LokiSanctuarySpawn, LokiSanctuaryDespawn);
        Bind(EFieldObjectType.Memorial, MemorialSpawn, MemorialDespawn);
        Bind(EFieldObjectType.AllianceBuilding, AllianceBuildingSpawn, AllianceBuildingDespawn);
        floating.On(Construction.OnTeleportDeparture, CityTeleportDeparture);
        floating.On(Construction.OnTeleportArrival, CityTeleportArrival);

        // Within this method the name `Bind` means this local function, not the override without
        // parameters.
        void Bind(EFieldObjectType kind, EFloatingEventTriggerType spawn, EFloatingEventTriggerType despawn)
        {
            // Both streams carry places of different kinds, so without the filter a spawning crack
            // would also fire `MonsterNestSpawn`.
            floating.On(views.OnSpawnPlace.Where(view => view.GetObjectType() == kind), spawn);
            floating.On(views.OnDespawnPlace.Where(view => view.GetObjectType() == kind), despawn);
        }
    }

    public override void Answer(FloatingFacts facts)
    {
        facts.Kind<FieldObjectMonsterNest>(IsMonsterNest);
        facts.Kind<FieldObjectCrack>(IsCrack);
        facts.Kind<FieldObjectPass>(IsPass);
        facts.Kind<FieldObjectLokiSanctuary>(IsLokiSanctuary);
        facts.Kind<FieldObjectAllianceBuilding>(IsAllianceBuilding);
        // Both must be false: a permanent flag building still fails this condition.
        facts.Of<FieldObjectAllianceBuilding>(IsAllianceBuildingNeedNameTag, static one => !one.IsTemporary && !one.IsFlagBuilding);
        facts.Of<FieldObjectAllianceBuilding>(IsAllianceBuildingBurning, static one => one.BuildingState == EAllianceBuildingState.Burning);
        facts.Of<FieldObjectAllianceBuilding>(IsAllianceBuildingConstruct, static one => one.IsUnderConstruction);
        // The four memorial conditions compare the same `State` with different values, so a
        // memorial in another state meets none of them.
        facts.Of<FieldObjectMemorial>(IsMemorialExcavatable, static one => one.State == EMemorialState.Excavatable);
        facts.Of<FieldObjectMemorial>(IsMemorialRestorable, static one => one.State == EMemorialState.Restorable);
        facts.Of<FieldObjectMemorial>(IsMemorialRestoring, static one => one.State == EMemorialState.Restoring);
        facts.Of<FieldObjectMemorial>(IsMemorialActivating, static one => one.State == EMemorialState.Activating);
    }

    /// <summary>
    /// The flag is read during the call, so it must be up to date before this runs.
    /// </summary>
    public override void Visiting() => MemorialManager.Instance.UpdateMemorialFullData(SocialServerManager.Instance.InOrginServer);

    /// <summary>
    /// Empties the managers only. The subscriptions stay, so later messages still reach them.
    /// </summary>
    public override void ClearWorld()
    {
        Construction.EndAll();
        MemorialManager.Instance.Clear();
    }
}
