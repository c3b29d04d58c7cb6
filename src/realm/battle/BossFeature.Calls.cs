/*
 * Answers a player's use of an item that calls an ogre. The item, its ogre's row and the player's
 * limit are checked before one item is spent, and the ogre is placed last, so a refused call costs
 * nothing.
 */
namespace Realm;

/// <summary>Lets an item call an ogre to the player's city. An ogre that was called isn't replaced when it is gone.</summary>
internal sealed partial class BossFeature
{
    private SC_NPCSPAWN_ITEM_USE Call(Player player, CS_NPCSPAWN_ITEM_USE message)
    {
        var items = Realm.Feature<ItemFeature>();
        if (
            items.Find(player, message.itemObjectId) is not { NPCSpawnInfoNode: { } call } horn
            || Realm.Tables.FieldObjectRallyNpc.GetDataNode(call.NpcId) is not { } row
        )
            return new SC_NPCSPAWN_ITEM_USE { result = EResultCS.FailedInsufficientItem };
        // Only ogres still on the map count. With a `SpawnLimit` of 2, a third call fails until
        // one is gone.
        if (Map.Objects.Count(one => one is RallyNPCData && Map.GuestOf(one).CallerId == player.CharacterId) >= call.SpawnLimit)
            return new SC_NPCSPAWN_ITEM_USE { result = EResultCS.FailedRallyNpcSpawnUserLimit };
        var result = items.Spend(player, horn, 1);
        if (result != EResultCS.Success)
            return new SC_NPCSPAWN_ITEM_USE { result = result };
        // A `CallerId` other than 0 also stops `PlaceNext` and `BringBack` from replacing this
        // ogre.
        var ogre = Place(
            Make(EFieldObjectType.RallyNPC, row.TemplateId, player.Part<Character>().Position, call.SpawnRadius) with
            {
                CallerId = player.CharacterId,
            }
        );
        return new SC_NPCSPAWN_ITEM_USE { spawnedObjectData = ogre! };
    }
}
