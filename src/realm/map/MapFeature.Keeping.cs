using System.Numerics;
using NetworkMessage;

namespace Realm;

/// <summary>What stands on the map outlives the realm's run: a player who comes back finds it where it was.</summary>
internal sealed partial class MapFeature
{
    /// <summary>The map is that of an earlier run, and nothing is placed anew around those who come back.</summary>
    public bool IsRestored { get; private set; }

    // Beaten or empty, on their way back. After a restart they stand again at once.
    private readonly List<FieldObjectData> _returning = [];

    // Something of nobody's has come or gone, or given something.
    private bool _haveWildsChanged = true;

    /// <summary>One that came back with the map.</summary>
    public IEnumerable<Wild> KeptOf(EFieldObjectType kind) => Realm.Part<Wilds>().All.Where(one => one.Kind == kind);

    public void WildChanged() => _haveWildsChanged = true;

    public override void Keep(Player player)
    {
        if (!_haveWildsChanged)
            return;
        _haveWildsChanged = false;
        var wilds = Realm.Part<Wilds>();
        wilds.All.Clear();
        foreach (var one in _objects.Values.Concat(_returning))
            if (Pack(one) is { } wild)
                wilds.All.Add(wild);
        wilds.Stocked.Clear();
        wilds.Stocked.AddRange(_stocked);
    }

    // Monsters of events come when they are called.
    private Wild? Pack(FieldObjectData one) =>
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
            MonsterNestData nest => new Wild
            {
                Kind = nest.type,
                TemplateId = nest.levelTemplateId,
                Place = nest.position,
                Since = nest.spawnTime,
                Seconds = nest.aliveTimeSec,
            },
            RaidBossData dragon => new Wild
            {
                Kind = dragon.type,
                TemplateId = dragon.raidBossTemplateid,
                Place = dragon.position,
            },
            RallyNPCData ogre => new Wild
            {
                Kind = ogre.type,
                TemplateId = ogre.rallyNpcTemplateId,
                Place = ogre.position,
                Since = ogre.spawnTime,
                CallerId = Realm.Feature<BossFeature>().CallerOf(ogre),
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
            else if (GatherPoint(one.TemplateId, at: one.Place) is { } point && one.Amount > 0)
                point.amount = one.Amount;
        _stocked.UnionWith(wilds.Stocked);
        return IsRestored;
    }

    /// <summary>Something of nobody's is gone, and another takes its place after a while.</summary>
    public void BringBack(FieldObjectData gone, TimeSpan time, Action put)
    {
        _returning.Add(gone);
        WildChanged();
        Realm.After(
            time,
            () =>
            {
                _returning.Remove(gone);
                WildChanged();
                put();
            }
        );
    }

    /// <summary>Nothing new comes there.</summary>
    public Vector2 Take(Vector2 place)
    {
        _places.Add(place);
        return place;
    }
}
