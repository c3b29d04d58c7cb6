/*
 * Passes server messages about places on the map to their managers, and turns changes of these
 * places into triggers and conditions for the floating tags. Bind takes the messages, BindFloating
 * maps the views' spawn, despawn and update signals to triggers, and Answer supplies the
 * conditions as checks on a place's data. The class keeps no state of its own but works through
 * shared managers, two of which ClearWorld empties.
 */
using R3;
using static Verdanth.EFloatingEventConditionType;
using static Verdanth.EFloatingEventTriggerType;

namespace Verdanth.Entries;

/// <summary>
/// Connects nests, buildings of alliances, memorials and moving cities with the server's messages and with the floating tags.
/// </summary>
internal sealed class PlacesEntry : GameFeature
{
    private static FieldObjectConstructionManager Construction => FieldObjectConstructionManager.Instance;

    protected override void Bind()
    {
        On<SC_TELEPORT_FIELD_OBJECT>(message => Construction.OnSC_TELEPORT_FIELD_OBJECT(message));
        On<SC_DESPAWN_CITY_FIELD_OBJECT>(message => Construction.OnDespawnOtherCity(message.data));
        On<SC_MEMORIAL_FULL_DATA>(message => MemorialManager.Instance.OnSC_MEMORIAL_FULL_DATA(message));
        On<SC_MEMORIAL_UPDATE>(message => MemorialManager.Instance.OnSC_MEMORIAL_UPDATE(message));
        // This message only tells the player; nothing is passed on to MemorialManager here.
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
        // A temporary alliance building has triggers of its own: its spawn raises the one for
        // preparing, and its despawn the one for confirming. Both depend on IsPreview, which looks
        // at the data and not at the object type.
        floating.On(views.OnSpawnPlace.Where(IsPreview), AllianceBuildingTemporaryConstructionPrepare);
        floating.On(views.OnDespawnPlace.Where(IsPreview), AllianceBuildingTemporaryConstructionConfirm);
        views.OnUpdatePlace.Subscribe(
            floating.Life,
            update =>
            {
                // One update can raise two triggers: when a crack's hit points change, CrackUpdate
                // comes first and HpUpdate second. A place without a trigger of its own, such as a
                // memorial, still raises HpUpdate for such a change.
                if (TriggerOf(update.View.FieldObjectData, update.Change) is { } trigger)
                    floating.ExecuteTrigger(trigger, update.View);
                if (update.Change is UpdateObjectHpData)
                    floating.ExecuteTrigger(HpUpdate, update.View);
            }
        );

        // The spawn and despawn signals are shared by several kinds of place, so each pair of
        // triggers listens through a filter on the type. Without it, a new nest would also raise
        // the triggers of cracks and passes. Within BindFloating, the name Bind means this local
        // function and not the override that takes the messages.
        void Bind(EFieldObjectType kind, EFloatingEventTriggerType spawn, EFloatingEventTriggerType despawn)
        {
            floating.On(views.OnSpawnPlace.Where(view => view.GetObjectType() == kind), spawn);
            floating.On(views.OnDespawnPlace.Where(view => view.GetObjectType() == kind), despawn);
        }
    }

    private static bool IsPreview(FieldObjectBase view) => view.FieldObjectData is FieldObjectAllianceBuilding { IsTemporary: true };

    /// <summary>
    /// Cracks, passes and sanctuaries give their trigger for any change. An alliance building gives
    /// one only when its hit points change while it is burning, under repair or stopped in repair;
    /// the same change to an active building gives null. Null is also the answer for other places
    /// and for a view without data.
    /// </summary>
    private static EFloatingEventTriggerType? TriggerOf(FieldObjectCommon? place, FieldObjectUpdateData change) =>
        place switch
        {
            FieldObjectCrack => CrackUpdate,
            FieldObjectPass => PassUpdate,
            FieldObjectLokiSanctuary => LokiSanctuaryUpdate,
            FieldObjectAllianceBuilding
            {
                BuildingState: EAllianceBuildingState.Burning or EAllianceBuildingState.Repair or EAllianceBuildingState.RepairStop
            } when change is UpdateObjectHpData => AllianceBuildingStatusUpdate,
            _ => null,
        };

    public override void Answer(FloatingFacts facts)
    {
        facts.Kind<FieldObjectMonsterNest>(IsMonsterNest);
        facts.Kind<FieldObjectCrack>(IsCrack);
        facts.Kind<FieldObjectPass>(IsPass);
        facts.Kind<FieldObjectLokiSanctuary>(IsLokiSanctuary);
        facts.Kind<FieldObjectAllianceBuilding>(IsAllianceBuilding);
        // Previews and flags are left out, so neither asks for a name tag.
        facts.Of<FieldObjectAllianceBuilding>(IsAllianceBuildingNeedNameTag, static one => !one.IsTemporary && !one.IsFlagBuilding);
        facts.Of<FieldObjectAllianceBuilding>(
            IsAllianceBuildingDisplableInFilterView,
            static one => one.TypeNode?.DisplayInFilterView == true
        );
        // A difference of 1 still counts as full: with a maximum of 1000, 999 passes and 998
        // doesn't.
        facts.Of<FieldObjectAllianceBuilding>(IsFullHp, static one => Math.Abs(one.MaxHp - one.Hp) <= 1);
        // An alliance id of 0 counts as having no alliance, which makes the resource inactive.
        facts.Of<FieldObjectAllianceResource>(IsAllianceResourceActive, static one => one.AllianceId != 0);
        Stands(IsAllianceBuildingBurning, EAllianceBuildingState.Burning);
        Stands(IsAllianceBuildingRepairing, EAllianceBuildingState.Repair);
        Stands(IsAllianceBuildingStoppedRepairing, EAllianceBuildingState.RepairStop);
        Stands(IsAllianceBuildingActive, EAllianceBuildingState.Activate);
        Stands(IsAllianceBuildingDeactive, EAllianceBuildingState.Deactivate);
        // Construction is read from its own property, unlike the five conditions above, which each
        // compare BuildingState with a single value.
        facts.Of<FieldObjectAllianceBuilding>(IsAllianceBuildingConstruct, static one => one.IsUnderConstruction);
        facts.Of<FieldObjectMemorial>(IsMemorialExcavatable, static one => one.State == EMemorialState.Excavatable);
        facts.Of<FieldObjectMemorial>(IsMemorialRestorable, static one => one.State == EMemorialState.Restorable);
        facts.Of<FieldObjectMemorial>(IsMemorialRestoring, static one => one.State == EMemorialState.Restoring);
        facts.Of<FieldObjectMemorial>(IsMemorialActivating, static one => one.State == EMemorialState.Activating);

        // Ties a condition to exactly one building state, so at most one of the conditions set up
        // this way holds for a building at a time. The lambda captures the state and therefore
        // can't be static like the others.
        void Stands(EFloatingEventConditionType condition, EAllianceBuildingState state) =>
            facts.Of<FieldObjectAllianceBuilding>(condition, one => one.BuildingState == state);
    }

    public override void Visiting() => MemorialManager.Instance.UpdateMemorialFullData(SocialServerManager.Instance.InOrginServer);

    /// <summary>
    /// What belongs to the world sits in these two shared managers and not in this object, so both
    /// have to be emptied. A new kind of place with its own manager needs its clearing here too.
    /// </summary>
    public override void ClearWorld()
    {
        Construction.EndAll();
        MemorialManager.Instance.Clear();
    }
}
