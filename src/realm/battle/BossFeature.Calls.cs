using NetworkMessage;

namespace Realm;

/// <summary>An item calls an ogre to the player's city. One that was called does not come back.</summary>
internal sealed partial class BossFeature
{
    // The characters who called them, by the ogres' ids.
    private readonly Dictionary<long, long> _callers = [];

    /// <summary>The character who called it; 0 for nobody.</summary>
    public long CallerOf(RallyNPCData ogre) => _callers.GetValueOrDefault(ogre.objectId);

    private void PutBack(Wild kept)
    {
        if (Realm.Tables.FieldObjectRallyNpc.GetDataNodeByIndex(kept.TemplateId) is not { } row)
            return;
        var ogre = PlaceOgre(row, Map.Take(kept.Place));
        ogre.spawnTime = kept.Since;
        if (kept.CallerId != 0)
            _callers[ogre.objectId] = kept.CallerId;
    }

    private SC_NPCSPAWN_ITEM_USE Call(Player player, CS_NPCSPAWN_ITEM_USE message)
    {
        var items = Realm.Feature<ItemFeature>();
        if (
            items.Find(player, message.itemObjectId) is not { NPCSpawnInfoNode: { } call } horn
            || Realm.Tables.FieldObjectRallyNpc.GetDataNode(call.NpcId) is not { } row
        )
            return new SC_NPCSPAWN_ITEM_USE { result = EResultCS.FailedInsufficientItem };
        if (_callers.Values.Count(caller => caller == player.CharacterId) >= call.SpawnLimit)
            return new SC_NPCSPAWN_ITEM_USE { result = EResultCS.FailedRallyNpcSpawnUserLimit };
        var result = items.Spend(player, horn, 1);
        if (result != EResultCS.Success)
            return new SC_NPCSPAWN_ITEM_USE { result = result };
        var ogre = PlaceOgre(row, Map.FreePlace(call.SpawnRadius, Realm.Random, player.Part<Character>().Position));
        _callers[ogre.objectId] = player.CharacterId;
        Map.WildChanged();
        return new SC_NPCSPAWN_ITEM_USE { spawnedObjectData = ogre };
    }
}
