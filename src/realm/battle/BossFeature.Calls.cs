using NetworkMessage;

namespace Realm;

/// <summary>An item calls an ogre to the player's city. One that was called does not come back.</summary>
internal sealed partial class BossFeature
{
    private readonly Dictionary<long, Player> _callers = [];

    private SC_NPCSPAWN_ITEM_USE Call(Player player, CS_NPCSPAWN_ITEM_USE message)
    {
        var items = Realm.Feature<ItemFeature>();
        if (
            items.Find(player, message.itemObjectId) is not { NPCSpawnInfoNode: { } call } horn
            || Realm.Tables.FieldObjectRallyNpc.GetDataNode(call.NpcId) is not { } row
        )
            return new SC_NPCSPAWN_ITEM_USE { result = EResultCS.FailedInsufficientItem };
        if (_callers.Values.Count(caller => caller == player) >= call.SpawnLimit)
            return new SC_NPCSPAWN_ITEM_USE { result = EResultCS.FailedRallyNpcSpawnUserLimit };
        var result = items.Spend(player, horn, 1);
        if (result != EResultCS.Success)
            return new SC_NPCSPAWN_ITEM_USE { result = result };
        var ogre = PlaceOgre(row, Map.FreePlace(call.SpawnRadius, Realm.Random, player.Part<Character>().Position));
        _callers[ogre.objectId] = player;
        return new SC_NPCSPAWN_ITEM_USE { spawnedObjectData = ogre };
    }
}
