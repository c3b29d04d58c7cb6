using R3;
using static Verdanth.EFloatingEventConditionType;
using static Verdanth.EFloatingEventTriggerType;

namespace Verdanth.Entries;

/// <summary>Connects cities, troops and gather points on the map with the server's messages and with the floating tags.</summary>
internal sealed class MapEntry : GameFeature
{
    private static FieldObjectContextManager Objects => FieldObjectContextManager.Instance;

    protected override void Bind()
    {
        On<SC_LOAD_NEIGHBORS>(message => Objects.SC_LOAD_NEIGHBORS(message.fieldObjects));
        On<SC_SPAWN_FIELD_OBJECT>(message => Objects.SC_SPAWN_FIELD_OBJECT(message.fieldObjects, isMainChunk: true));
        On<SC_DESPAWN_FIELD_OBJECT>(message => Objects.SC_DESPAWN_FIELD_OBJECT(message.objectIds));
        On<SC_UPDATE_FIELD_OBJECT_OPTIMIZED>(message => Objects.OnSC_UPDATE_FIELD_OBJECT_OPTIMIZED(message));
        On<SC_FAILED_CALC_PATH>(FieldObjectPathUtil.OnSC_FAILED_CALC_PATH);
        // A march that a closed pass stops shows no general error popup, since `SC_FAILED_CALC_PATH` already tells the player why it fails.
        TellRefusals<SC_TROOP_MOVE_POSITION>(EResultCS.FailedActionNoPass);
    }

    public override void BindFloating(UIFloatingEventControl floating)
    {
        var views = FieldObjectManager.Instance;
        floating.On(views.OnSpawnCity, CitySpawn);
        floating.On(views.OnUpdateCity, CityUpdate);
        floating.On(views.OnDespawnCity, CityDespawn);
        // `OnSpawnGatherObject` is raised with a delay. If the gather point is no longer drawn by then, it gets no tag.
        floating.On(views.OnSpawnGatherObject.Where(static view => view.OnActiveChanged.Value), GatherObjectSpawn);
        floating.On(views.OnUpdateGatherObject, GatherObjectUpdate);
        floating.On(views.OnDespawnGatherObject, GatherObjectDespawn);
        floating.On(views.OnSpawnTroop, TroopSpawn);
        floating.On(views.OnDespawnTroop, TroopDespawn);
    }

    public override void Answer(FloatingFacts facts)
    {
        facts.Kind<FieldObjectCity>(IsCity);
        facts.Of<FieldObjectGatherable>(GatherObjectInTroop, static place => place.GatheringTroopObjectId != 0);
        facts.Add(IsSocialStateWorld, static _ => SocialServerManager.Instance.SocialState == SocialServerManager.ESocialState.World);
    }

    public override void ClearWorld()
    {
        MyCharacterContextManager.Instance.DespawnMyCity();
        Objects.DestroyAllFieldObjects();
    }
}
