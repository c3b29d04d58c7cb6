using NetworkMessage;

namespace Realm;

/// <summary>What stands on the map outlives the realm's run: a player who comes back finds it where it was.</summary>
internal sealed partial class MapFeature
{
    /// <summary>The map is that of an earlier run, and nothing is placed anew around those who come back.</summary>
    public bool IsRestored { get; private set; }

    // A guest whom somebody fights, or is on the way to, stays so much longer, again and again.
    private static readonly TimeSpan Delay = TimeSpan.FromSeconds(10);

    // Nests, bosses and called monsters as they came, by their ids.
    private readonly Dictionary<long, Wild> _guests = [];

    // Beaten or empty, on their way back. After a restart camps and gather points stand again at once.
    private readonly List<Wild> _returning = [];

    // Something of nobody's has come or gone, has given something or has fought with a player.
    private bool _haveWildsChanged = true;

    /// <summary>One that came back with the map.</summary>
    public IEnumerable<Wild> KeptOf(EFieldObjectType kind) => Realm.Part<Wilds>().All.Where(one => one.Kind == kind);

    public void WildChanged() => _haveWildsChanged = true;

    /// <summary>A nest, a boss or a called monster as it stands; all zero for what is none, or is gone.</summary>
    public Wild GuestOf(FieldObjectData one) => _guests.ContainsKey(one.objectId) ? Pack(one)!.Value : default;

    /// <summary>
    /// What has just been put on the map comes back after a restart through its own feature. With `succeed` it leaves when its time is up, but
    /// not while somebody is after it; that may then bring another.
    /// </summary>
    public void Host(FieldObjectData one, Wild guest, Action<Wild>? succeed = null)
    {
        _guests[one.objectId] = guest;
        WildChanged();
        if (succeed is not null)
            LeaveIn(guest.Since.AddSeconds(guest.Seconds) - Realm.Now.UtcDateTime);

        void LeaveIn(TimeSpan time) => Realm.After(time > Delay ? time : Delay, Leave);

        void Leave()
        {
            if (Find(one.objectId) is null)
                return;
            // In the time that the realm missed nobody would see the next ones come and go.
            if (Realm.Missed > TimeSpan.Zero || MustStay(one))
            {
                LeaveIn(Realm.Missed);
                return;
            }
            Remove(one.objectId);
            succeed(guest);
        }
    }

    /// <summary>Only so many of a monster's soldiers are left; with 0 all are.</summary>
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
        var wilds = Realm.Part<Wilds>();
        wilds.All.Clear();
        wilds.All.AddRange(_objects.Values.Select(Pack).OfType<Wild>());
        wilds.All.AddRange(_returning);
        wilds.Stocked.Clear();
        wilds.Stocked.AddRange(_stocked);
    }

    private Wild? Pack(FieldObjectData one) =>
        one switch
        {
            NPCData { npcType: ENPCType.Barbarian } monster => new Wild
            {
                Kind = monster.type,
                TemplateId = monster.npcTemplateId,
                Place = monster.position,
                Amount = Realm.Feature<BattleFeature>().WholeOf(monster),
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

    // False in the realm's first run.
    private bool Restore()
    {
        var wilds = Realm.Part<Wilds>();
        IsRestored = wilds.All.Count > 0;
        foreach (var one in KeptOf(EFieldObjectType.NPC).Where(static one => one.CallerId == 0))
            if (Monster(one.TemplateId, at: one.Place) is { } monster)
                Weaken(monster, monster.troop, one.Amount);
        foreach (var one in KeptOf(EFieldObjectType.GatherObject))
            if (GatherPoint(one.TemplateId, at: one.Place) is { } point && one.Amount > 0)
                point.amount = one.Amount;
        _stocked.UnionWith(wilds.Stocked);
        return IsRestored;
    }

    /// <summary>Something of nobody's is gone, and another takes its place after a while.</summary>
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
