/*
 * Turns server messages about the map into calls on the managers that hold its objects, troops and
 * fog. Bind ties each message type to a handler. Messages that carry whole sets of objects go to a
 * manager, while battle messages are split up and passed to the single field objects they name,
 * found by id through Objects. Lists of battle data go through Tell, which does that lookup for
 * each entry.
 */
using NetworkMessage;
using Verdanth;

namespace ClientNetwork;

/// <summary>The objects of the map: the player's own, what stands around, and who fights whom.</summary>
internal sealed class MapPacketHandler : PacketHandler
{
    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;
    private static TroopManager Troops => TroopManager.Instance;
    private static FieldObjectContextManager Objects => FieldObjectContextManager.Instance;

    protected override void Bind()
    {
        On<SC_INIT_CHARACTER_OBJECT_DATA>(message =>
        {
            // Must come before the loops: the message brings a fresh set of troops, and clearing
            // later would drop those just added. Only CityData and UserTroopData are picked out of
            // the mixed list; objects of other types are passed over.
            Troops.ClearData();
            foreach (var city in message.objects.OfType<CityData>())
                Me.SpawnMyCity(city);
            foreach (var troop in message.objects.OfType<UserTroopData>())
                Troops.OnAddUserTroopData(troop);
        });
        On<SC_CHANGE_CHARACTER_OBJECT_DATA>(message =>
        {
            // Only troops are taken from the added and updated lists, so a city in either has no
            // effect here. The deleted list is handed over whole, without a filter by type.
            foreach (var troop in message.added.OfType<UserTroopData>())
                Troops.OnAddUserTroopData(troop);
            foreach (var troop in message.updated.OfType<UserTroopData>())
                Troops.On_Update_TROOP_DATA(troop);
            Troops.On_Delete_SCOUT_OR_TROOP_DATA(message.deleted);
            // Runs last, so that it comes after the troops have been added, updated and deleted.
            GovernorManager.Instance.UpdateGodPower();
        });

        On<SC_LOAD_NEIGHBORS>(message => Objects.SC_LOAD_NEIGHBORS(message.fieldObjects));
        On<SC_SPAWN_FIELD_OBJECT>(message => Objects.SC_SPAWN_FIELD_OBJECT(message.fieldObjects, isMainChunk: true));
        On<SC_DESPAWN_FIELD_OBJECT>(message => Objects.SC_DESPAWN_FIELD_OBJECT(message.objectIds));
        On<SC_UPDATE_FIELD_OBJECT_OPTIMIZED>(message => Objects.OnSC_UPDATE_FIELD_OBJECT_OPTIMIZED(message));
        On<SC_FOG_FULL_DATA>(message => FogManager.Instance.OnSC_FOG_FULL_DATA(message));
        On<SC_FOG_CLEAR_UNIT>(message => FogManager.Instance.OnSC_FOG_CLEAR_UNIT(message));
        On<SC_EXPLORE_FOG>(FogManager.OnSC_EXPLORE_FOG);
        On<SC_EXPLORE_FOG_PROGRESS_FINISH>(FogManager.OnSC_EXPLORE_FOG_PROGRESS_FINISH);
        On<SC_FAILED_CALC_PATH>(FieldObjectPathUtil.OnSC_FAILED_CALC_PATH);

        On<SC_TROOP_DAMAGE>(message =>
            Tell(message.data, static one => one.targetId.objectId, static (one, data) => one.OnSC_TROOP_DAMAGE(data))
        );
        On<SC_TROOP_SKILL_DAMAGE>(message =>
            Tell(message.data, static one => one.targetId.objectId, static (one, data) => one.OnSC_TROOP_SKILL_DAMAGE(data))
        );
        On<SC_TROOP_SHIELD>(message =>
            Tell(message.data, static one => one.targetId.objectId, static (one, data) => one.OnShield.Raise(data))
        );
        On<SC_TROOP_HEAL>(message =>
            Tell(message.data, static one => one.targetId.objectId, static (one, data) => one.OnHealed.Raise(data))
        );
        // Looked up by the caster, unlike damage, shields and healing, which go to the target.
        // Skill effects go to the object that owns the effect.
        On<SC_START_SKILL>(message =>
            Tell(message.data, static one => one.casterObjectId, static (one, data) => one.OnStartSkill.Raise(data))
        );
        On<SC_ADD_SKILL_EFFECT>(message =>
            Tell(message.data, static one => one.ownerObjectId, static (one, data) => one.OnAddSkillEffect.Raise(data))
        );
        On<SC_REMOVE_SKILL_EFFECT>(message =>
            Tell(message.data, static one => one.ownerObjectId, static (one, data) => one.OnRemoveSkillEffect.Raise(data))
        );
        On<SC_FIELD_OBJECT_BATTLE_WIN>(message => Objects.GetFieldObject(message.winObjectId.objectId)?.OnSC_FIELD_OBJECT_BATTLE_WIN());
        On<SC_FIELD_OBJECT_BATTLE_WIN_CITY>(message =>
            Objects.GetFieldObject(message.winObjectId.objectId)?.OnSC_FIELD_OBJECT_BATTLE_WIN()
        );
        // One message can name several losers, whereas a win names one object. An id that is not
        // found is skipped and the loop goes on with the next.
        On<SC_FIELD_OBJECT_BATTLE_LOSE>(message =>
        {
            foreach (var id in message.targetIds)
                Objects.GetFieldObject(id.objectId)?.OnSC_FIELD_OBJECT_BATTLE_LOSE();
        });
    }

    // What the client does not hold hears nothing.
    private static void Tell<T>(List<T> data, Func<T, long> id, Action<FieldObjectCommon, T> tell)
    {
        // Entries are handled in list order, and each is looked up anew. With entries for the
        // objects 7, 8 and 7, of which only 7 is held, object 7 is told twice and the entry for 8
        // is dropped.
        foreach (var one in data)
            if (Objects.GetFieldObject(id(one)) is { } target)
                tell(target, one);
    }
}
