/*
 * Turns the bosses on the map into a list of plain records, and makes a boss again from such a
 * record. Both ways rely on the template id to find the boss's row, and an ogre's record also
 * carries its spawn time and caller.
 */
using NetworkMessage;

namespace Realm;

/// <summary>The bosses, as they stood when the realm was last kept.</summary>
[Kept]
internal sealed class Bosses
{
    public readonly List<Wild> All = [];
}

/// <summary>Bosses stay where they are while the realm rests.</summary>
internal sealed partial class BossFeature
{
    public override void Keep(Player player)
    {
        // The bosses belong to the whole realm, so the list is written for one player only.
        if (player != Realm.Players.First())
            return;
        var bosses = Realm.Part<Bosses>().All;
        // The list is rebuilt from the map each time; without this, bosses kept before would be in
        // it twice.
        bosses.Clear();
        foreach (var one in Map.Objects)
            if (one is RaidBossData dragon)
                bosses.Add(
                    new Wild
                    {
                        Kind = one.type,
                        TemplateId = dragon.raidBossTemplateid,
                        Place = one.position,
                    }
                );
            else if (one is RallyNPCData ogre)
                bosses.Add(
                    new Wild
                    {
                        Kind = one.type,
                        TemplateId = ogre.rallyNpcTemplateId,
                        Place = one.position,
                        Since = ogre.spawnTime,
                        CallerId = _callers.GetValueOrDefault(one.objectId)?.CharacterId ?? 0,
                    }
                );
    }

    private void PutBack(Wild kept)
    {
        if (kept.Kind == EFieldObjectType.RaidBoss)
        {
            PlaceDragon(Map.Take(kept.Place));
            return;
        }
        // An ogre whose template is no longer in the tables is dropped.
        if (Realm.Tables.FieldObjectRallyNpc.GetDataNodeByIndex(kept.TemplateId) is not { } row)
            return;
        var ogre = PlaceOgre(row, Map.Take(kept.Place));
        ogre.spawnTime = kept.Since;
        // When no player has the kept id, no caller is noted, and the next `Keep` writes 0.
        if (Realm.Players.FirstOrDefault(one => one.CharacterId == kept.CallerId) is { } caller)
            _callers[ogre.objectId] = caller;
    }
}
