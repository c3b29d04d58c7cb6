using System.Numerics;
using NetworkMessage;

namespace Realm;

/// <summary>What stands on the map outlives the realm's run: a player who comes back finds it where it was.</summary>
internal sealed partial class MapFeature
{
    /// <summary>The map is that of an earlier run, and nothing is placed anew around those who come back.</summary>
    public bool IsRestored { get; private set; }

    public override void Keep(Player player)
    {
        if (player != Realm.Players.First())
            return;
        var wilds = Realm.Part<Wilds>();
        wilds.All.Clear();
        wilds.All.AddRange(_objects.Values.Select(Pack).OfType<Wild>());
        wilds.Stocked.Clear();
        wilds.Stocked.AddRange(_stocked);
    }

    // Monsters of events come when they are called.
    private static Wild? Pack(FieldObjectData one) =>
        one switch
        {
            NPCData { npcType: ENPCType.Barbarian } monster => new Wild
            {
                Kind = monster.type,
                TemplateId = monster.npcTemplateId,
                Place = monster.position,
            },
            GatherObjectData point => new Wild
            {
                Kind = point.type,
                TemplateId = point.gatherObjectLevelTemplateId,
                Place = point.position,
                Amount = point.amount,
            },
            _ => null,
        };

    // False in the realm's first run.
    private bool Restore()
    {
        var wilds = Realm.Part<Wilds>();
        IsRestored = wilds.All.Count > 0;
        foreach (var one in wilds.All)
            if (one.Kind == EFieldObjectType.NPC)
                Monster(one.TemplateId, at: one.Place);
            else if (GatherPoint(one.TemplateId, at: one.Place) is { } point)
                point.amount = one.Amount;
        _stocked.UnionWith(wilds.Stocked);
        return IsRestored;
    }

    /// <summary>Nothing new comes there.</summary>
    public Vector2 Take(Vector2 place)
    {
        _places.Add(place);
        return place;
    }
}
