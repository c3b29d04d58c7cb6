using System.Numerics;

namespace Realm;

/// <summary>Saves what stands on the map, so that a player finds it in the same place after a restart.</summary>
internal sealed partial class MapFeature
{
    /// <summary>Whether the map was loaded from an earlier run. Then nothing new is placed around players who return.</summary>
    public bool IsRestored { get; private set; }

    // How much longer a nest, boss or called monster stays at a time, while a player fights it or marches to it.
    private static readonly TimeSpan Delay = TimeSpan.FromSeconds(10);

    // The nests, bosses and called monsters on the map as they were placed, by their object ids.
    private readonly Dictionary<long, Wild> _guests = [];

    // Beaten monsters and empty gather points that will come back. After a restart, camps and gather points are back at once.
    private readonly List<Wild> _returning = [];

    // Whether any monster or gather point has changed since the last save: come, gone, lost soldiers or resources.
    private bool _haveWildsChanged = true;

    /// <summary>Returns the saved objects of this kind.</summary>
    public IEnumerable<Wild> KeptOf(EFieldObjectType kind) => AllWilds.SelectMany(static one => one.All).Where(one => one.Kind == kind);

    // The saved objects of each chunk. In files of former versions, the world itself has all of them.
    private IEnumerable<Wilds> AllWilds =>
        Realm.Chunks.Count == 0 ? [Realm.Part<Wilds>()] : Realm.Chunks.Values.Select(static chunk => chunk.Get<Wilds>());

    public void WildChanged() => _haveWildsChanged = true;

    /// <summary>Returns the saved form of a nest, boss or called monster; `default` for other objects, and for one that is gone.</summary>
    public Wild GuestOf(FieldObjectData one) => _guests.ContainsKey(one.objectId) ? Pack(one)!.Value : default;

    /// <summary>
    /// Keeps a nest, boss or called monster through restarts. With `placeNext`, it is removed when its time is up and no player attacks it;
    /// then `placeNext` is called.
    /// </summary>
    public void Host(FieldObjectData one, Wild guest, Action<Wild>? placeNext = null)
    {
        _guests[one.objectId] = guest;
        WildChanged();
        if (placeNext is not null)
            LeaveIn(guest.Since.AddSeconds(guest.Seconds) - Realm.Now.UtcDateTime);

        void LeaveIn(TimeSpan time) => Realm.After(time > Delay ? time : Delay, Leave);

        void Leave()
        {
            if (Find(one.objectId) is null)
                return;
            // While the realm catches up with missed time, nobody would see objects come and go.
            if (Realm.Missed > TimeSpan.Zero || MustStay(one))
            {
                LeaveIn(Realm.Missed);
                return;
            }
            Remove(one.objectId);
            placeNext(guest);
        }
    }

    /// <summary>Takes soldiers from a monster until only `left` remain. With 0 it keeps all.</summary>
    public static void Weaken(FieldObjectData monster, TroopData troop, long left)
    {
        var all = monster.battleData.maxSoldierAmount;
        if (left <= 0 || left >= all)
            return;
        monster.battleData.curSoldierAmount = left;
        foreach (var group in troop.soldierData)
        {
            var part = (long)((Int128)left * group.amount / all);
            (left, all, group.amount) = (left - part, all - group.amount, part);
        }
    }

    public override void Keep(Player player)
    {
        if (!_haveWildsChanged)
            return;
        _haveWildsChanged = false;
        foreach (var wilds in AllWilds)
        {
            wilds.All.Clear();
            wilds.Stocked.Clear();
        }
        foreach (var one in _objects.Values.Select(Pack).OfType<Wild>().Concat(_returning))
            WildsAt(one.Place).All.Add(one);
        foreach (var middle in _stocked)
            WildsAt(middle).Stocked.Add(middle);
    }

    private Wilds WildsAt(Vector2 place) => Realm.PartsOfChunk(Sight.NumberOfChunk(place)).Get<Wilds>();

    private Wild? Pack(FieldObjectData one) =>
        one switch
        {
            NPCData { npcType: ENPCType.Barbarian } monster => new Wild
            {
                Kind = monster.type,
                TemplateId = monster.npcTemplateId,
                Place = monster.position,
                Amount = Realm.Feature<BattleFeature>().WholeOf(monster),
                Around = _grounds[monster.objectId],
                Reach = ReachForLevel(monster.npcLevel),
            },
            GatherObjectData point => new Wild
            {
                Kind = point.type,
                TemplateId = point.gatherObjectLevelTemplateId,
                Place = point.position,
                Amount = point.amount,
            },
            _ when _guests.TryGetValue(one.objectId, out var guest) => guest with { Amount = Realm.Feature<BattleFeature>().WholeOf(one) },
            _ => null,
        };

    // Puts the saved monsters and gather points back on the map. Returns false when none were saved, as in a new world.
    private bool Restore()
    {
        IsRestored = AllWilds.Any(static one => one.All.Count > 0);
        foreach (var one in KeptOf(EFieldObjectType.NPC).Where(static one => one.CallerId == 0))
            if (Monster(one.TemplateId, one.Reach > 0 ? one.Around : null, one.Place) is { } monster)
                Weaken(monster, monster.troop, one.Amount);
        foreach (var one in KeptOf(EFieldObjectType.GatherObject))
            if (GatherPoint(one.TemplateId, at: one.Place) is { } point && one.Amount > 0)
                point.amount = one.Amount;
        _stocked.UnionWith(AllWilds.SelectMany(static one => one.Stocked));
        return IsRestored;
    }

    // In files of older versions camps have no ground, since those that were beaten moved farther and farther from the players' cities. The
    // nearest ones of each level are given the ground around the player's city, where they come back when they are beaten.
    private void RecallCamps(Vector2 city)
    {
        if (!KeptOf(EFieldObjectType.NPC).Any(static one => one is { CallerId: 0, Reach: 0 }))
            return;
        var camps = _objects.Values.OfType<NPCData>().Where(static one => one.npcType == ENPCType.Barbarian);
        foreach (var level in camps.GroupBy(static one => one.npcLevel))
        foreach (var camp in level.OrderBy(one => Vector2.Distance(one.position, city)).Take(CampsForCity))
            _grounds[camp.objectId] = city;
    }

    /// <summary>
    /// Calls `put` at the time `back`, to replace a monster or gather point that is gone. It also happens when the realm is restarted
    /// before.
    /// </summary>
    public void BringBack(Wild gone, DateTime back, Action put)
    {
        gone = gone with { Amount = 0, Back = back };
        _returning.Add(gone);
        WildChanged();
        Realm.After(
            back - Realm.Now.UtcDateTime,
            () =>
            {
                _returning.Remove(gone);
                WildChanged();
                put();
            }
        );
    }
}
