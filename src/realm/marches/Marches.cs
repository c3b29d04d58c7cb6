using System.Numerics;
using DataCenter;

namespace Realm;

/// <summary>
/// All troops on the map: moves them along their paths, around mountains, to their target and home. Features add what a troop does at a
/// kind of target with `OnArrival`.
/// </summary>
internal sealed partial class Marches(RealmHost realm, MapFeature map)
{
    // The speed of a troop that has no able soldiers left, in map units a second.
    private const float LimpingSpeed = 8;

    // The distance from the dragon's middle to the middle of an army that fights it, in map units.
    private const float FromLair = 36;

    private static readonly TimeSpan LookTime = TimeSpan.FromSeconds(1);

    private readonly Dictionary<long, March> _marches = [];
    private readonly List<Func<March, FieldObjectData, bool>> _arrivals = [];

    /// <summary>Raised when a troop has left the object with this id.</summary>
    public event Action<March, long>? Left;

    public IEnumerable<March> All => _marches.Values;

    public void Begin()
    {
        OnArrival<GatherObjectData>((march, point) => (march.Owner is not null || IsLeftToNeighbours(point)) && Gather(march, point));
        // A troop that was sent to an alliance's resource field, or to another troop of the same player, waits there for its next order.
        OnArrival<AllianceResourceObjectData>(static (_, _) => true);
        OnArrival<UserTroopData>(static (march, troop) => troop.characterId == march.Troop.characterId);
        map.CityShown += Rename;
        map.CityMoved += AskAgain;
        realm.Stats.Changed += player => OwnedBy(player).ForEach(ChangePace);
        // Shows troops to the players into whose sight they have walked.
        realm.Every(
            LookTime,
            () =>
            {
                AskAgain();
                foreach (var march in _marches.Values)
                    map.Sight.Follow(march.Rally?.Record ?? (FieldObjectData)march.Troop);
            }
        );
    }

    /// <summary>
    /// Adds a handler for troops that arrive at a target of type `T`. It returns whether it has given the troop something to do. The
    /// handler added last is asked first; if none returns true, the troop goes home.
    /// </summary>
    public void OnArrival<T>(Func<March, T, bool> handler)
        where T : FieldObjectData => _arrivals.Insert(0, (march, target) => target is T suitable && handler(march, suitable));

    public March? Find(long troopId) => _marches.GetValueOrDefault(troopId);

    /// <summary>Returns the player's troops in the order in which they set out.</summary>
    public List<March> OwnedBy(Player player) =>
        [.. All.Where(march => march.Owner == player).OrderBy(static march => march.Troop.objectId)];

    public IEnumerable<FieldObjectData> Of(Player player) => OwnedBy(player).Select(march => Present(march.Troop));

    /// <summary>Returns the object with its present position: that of a moving troop is only worked out when asked for.</summary>
    public FieldObjectData Present(FieldObjectData one)
    {
        if (Find(one.objectId) is not { } march)
            return one;
        if (march.Move.state is EMoveState.Move or EMoveState.DeathMove)
            MoveOn(march.Troop, march.Move, march.Began);
        // An army of a rally has a record of the rally on the map, which moves along with it.
        one.position = march.Troop.position;
        return one;
    }

    /// <summary>Makes a troop before its city's gate, on the side toward `goal`. It stands there until `Go` is called.</summary>
    public March Make(
        CityData home,
        Vector2 goal,
        CommanderData? main,
        CommanderData? sub,
        IEnumerable<SoldierData> soldiers,
        long? id = null
    )
    {
        var troop = new UserTroopData
        {
            type = EFieldObjectType.UserTroop,
            radius = 4,
            characterId = home.characterId,
            characterName = home.characterName,
            allianceId = home.allianceId,
            allianceInitial = home.allianceInitial,
            templeLevel = home.templeLevel,
            troop = new TroopData
            {
                commanderId = main?.templateId ?? 0,
                subCommanderId = sub?.templateId ?? 0,
                troopBattleRange = 6,
                soldierData = [.. soldiers],
            },
        };
        map.Put(troop, id ?? realm.NextId().objectId, Toward(home.position, goal, home.radius));
        var march = new March
        {
            Troop = troop,
            Home = home,
            Owner = realm.People.PlayerOf(home.characterId),
        };
        Lead(march, main, sub);
        Armies.Count(march);
        (troop.battleData.commanderId, troop.battleData.subCommanderId) = (troop.troop.commanderId, troop.troop.subCommanderId);
        _marches[troop.objectId] = march;
        return march;
    }

    /// <summary>Sets the troop's commanders and works out their present bonuses.</summary>
    public void Lead(March march, CommanderData? main, CommanderData? sub)
    {
        march.Commanders = [.. new[] { main, sub }.OfType<CommanderData>()];
        march.Main = main is null ? null : CommanderStats.Of(realm.Tables, main);
        march.Sub = sub is null ? null : CommanderStats.Of(realm.Tables, sub);
    }

    /// <summary>
    /// Ends what the troop does and sends it to an object, or to `place` when `targetId` is 0. Where there is no way, it walks in a
    /// straight line. Players only learn of it when `Tell` is called.
    /// </summary>
    public void Go(March march, Vector2 place, long targetId)
    {
        var from = Present(march.Troop).position;
        var target = map.Find(targetId);
        var end = target is null ? place : Present(target).position;
        // When every way leads through a closed pass, the troop takes it all the same, so that allies can reach each other. A player's own
        // order for such a way has been refused earlier.
        var path =
            (march.Members[0].Owner is null ? null : FindWay(march.Home, from, end)) ?? realm.Ground.FindWay(from, end) ?? [from, end];
        if (march.Owner is null)
            path = Around(path);
        // The path ends at the target's edge: an attacker stands face to face with its enemy, and a guest waits before the gate.
        if (target is not (null or GatherObjectData { troopObjectId: 0 }) && target != march.Home)
            path[^1] = Toward(end, path[^2], target.radius + march.Troop.radius);
        Leave(march);
        // A troop that was stopped on its way and now goes on keeps its errand.
        if (march.Errand?.TargetId != targetId)
            march.Errand = Plan(march.Home, target);
        march.Began = realm.Now;
        march.Quarry = (target as GatherObjectData)?.troopObjectId ?? 0;
        march.Troop.troop.moveData = new FieldObjectMoveData
        {
            state = EMoveState.Move,
            prevState = march.Move.state,
            path = path,
            pathIndex = 1,
            targetPosition = path[^1],
            targetObjectId = targetId,
            speed = SpeedOf(march),
        };
        Later(march, TimeOf(march.Move), () => Arrive(march));
        if (Find(targetId) is not null)
            realm.Feature<BattleFeature>().Pursue(march);
        TellGoal(march, targetId);
    }

    /// <summary>
    /// Returns a way for the city's troops that avoids passes held by other alliances; null when there is none. The way home may lead
    /// through any pass.
    /// </summary>
    public List<Vector2>? FindWay(CityData home, Vector2 from, Vector2 to)
    {
        if (Vector2.Distance(to, home.position) <= home.radius)
            return realm.Ground.FindWay(from, to);
        var shut = realm
            .Feature<ConquestFeature>()
            .All.Where(one => one is { Kind: EFieldObjectType.Pass, AllianceId: not 0 } && one.AllianceId != home.allianceId)
            .Select(static one => one.SpotId)
            .ToHashSet();
        return realm.Ground.FindWay(from, to, pass => !shut.Contains(pass.TemplateId)) is { } way ? FindRoomAtLair(way) : null;
    }

    // Armies fight the dragon from its left or right. Where a city, camp or gather point takes up the room there, makes the way to the
    // dragon end lower on the map.
    private List<Vector2> FindRoomAtLair(List<Vector2> way)
    {
        var (from, to) = (way[^2], way[^1]);
        var dragon = map.Objects.FirstOrDefault(one => one is RaidBossData && Vector2.Distance(one.position, to) <= one.radius);
        if (dragon is null || Vector2.Distance(from, dragon.position) < 2 * FromLair)
            return way;
        var side = from.X < dragon.position.X ? -1 : 1;
        var beside = dragon.position + new Vector2(side * FromLair, 0);
        var below = dragon.position + FromLair * new Vector2(side * 0.9f, -0.45f);
        return IsFree(beside) || !IsFree(below) ? way : [.. way[..^1], below, to];

        bool IsFree(Vector2 place) =>
            !map.Objects.Any(one =>
                one is CityData or NPCData or GatherObjectData
                && Vector2.Distance(one.position, place) < (one is CityData ? CityClearance : CampClearance)
            );
    }

    /// <summary>Returns how long the whole path takes.</summary>
    public static TimeSpan TimeOf(FieldObjectMoveData move) =>
        TimeSpan.FromSeconds(move.path.Zip(move.path.Skip(1), Vector2.Distance).Sum() / move.speed);

    public void GoHome(March march, EMoveState way = EMoveState.Move)
    {
        Go(march, march.Home.position, march.Home.objectId);
        march.Move.state = way;
        ReplaceOrder(march, null);
        Tell(march);
    }

    /// <summary>Stops the troop where it is. `Tell` makes it known.</summary>
    public void Stand(March march, EMoveState state)
    {
        var place = Present(march.Troop).position;
        CallOff(march);
        march.Troop.troop.moveData = new FieldObjectMoveData
        {
            state = state,
            prevState = march.Move.state,
            path = [place],
            targetPosition = place,
            targetObjectId = march.Move.targetObjectId,
            speed = march.Move.speed,
        };
        TellGoal(march, 0);
    }

    /// <summary>Ends whatever the troop does where it is: fighting, gathering or staying.</summary>
    public void Leave(March march)
    {
        realm.Feature<BattleFeature>().Withdraw(march);
        march.Then = null;
        CallOff(march);
        EndGathering(march);
        var placeId = march.Troop.stayAt;
        Stay(march, 0);
        if (placeId != 0)
            Left?.Invoke(march, placeId);
    }

    /// <summary>Puts the troop into the object with the id `at`, or takes it out when `at` is 0.</summary>
    public void Stay(March march, long at)
    {
        var troop = march.Troop;
        if (troop.stayAt == at)
            return;
        troop.stayAt = at;
        TellOwnership(march);
    }

    private void Rename(CityData home)
    {
        foreach (var march in All.Where(one => one.Troop.characterId == home.characterId))
        {
            var (troop, name) = (march.Troop, (home.characterName, home.allianceId, home.allianceInitial));
            if ((troop.characterName, troop.allianceId, troop.allianceInitial) == name)
                continue;
            (troop.characterName, troop.allianceId, troop.allianceInitial) = name;
            TellOwnership(march);
        }
    }

    private void TellOwnership(March march)
    {
        var troop = march.Troop;
        march.Owner?.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { updated = [Present(troop)] });
        map.Sight.Tell(
            new UpdateUserTroopData
            {
                objectId = troop.objectId,
                stayAt = troop.stayAt,
                characterName = troop.characterName,
                npcKillCount = troop.npcKillCount,
                allianceId = troop.allianceId,
                allianceInitial = troop.allianceInitial,
                templeLevel = troop.templeLevel,
            }
        );
    }

    /// <summary>Tells players of the troop's movement. Its owner also gets the target's description and the whole record.</summary>
    public void Tell(March march)
    {
        TellTarget(march);
        march.Owner?.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { updated = [Present(march.Troop)] });
        map.Sight.TellMove(march.Troop.objectId, march.Move, march.Troop.position);
    }

    /// <summary>Plans the troop's next step, which replaces the one planned before. A new order cancels it.</summary>
    public void Later(March march, TimeSpan time, Action step)
    {
        CallOff(march);
        march.Timer = realm.After(time, step);
    }

    /// <summary>Ends the march at once: soldiers, commanders and all that the troop carries are back in the city.</summary>
    public void Dissolve(March march)
    {
        var troop = march.Troop;
        Leave(march);
        ReplaceOrder(march, null);
        _marches.Remove(troop.objectId);
        TellGoal(march, 0);
        march.Owner?.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { deleted = [troop.objectId] });
        map.Remove(troop.objectId);
        if (march.Owner is not { } owner)
        {
            if (!march.IsOneOff)
                realm.After(Rest(), () => Wander(march.Home));
            return;
        }
        realm.Feature<ArmyFeature>().ComeHome(owner, troop.troop.soldierData);
        realm.Feature<BattleFeature>().Reinforce(march.Home);
        realm.Feature<CommanderFeature>().SetState(owner, troop.troop.commanderId, ECommanderStateType.InCity);
        realm.Feature<CommanderFeature>().SetState(owner, troop.troop.subCommanderId, ECommanderStateType.InCity);
        realm.Wallet.Give(owner, [.. march.Loot, .. troop.troopCurrency.Select(ToStuff)]);
        foreach (var cargo in troop.troopCurrency.Where(static cargo => cargo.obtainType == ETroopCurrencyObtainType.Gather))
            realm.Raise(owner, DeedKind.Gathered, cargo.amount, cargo.currencyType.ToString());
    }

    public static Vector2 Toward(Vector2 from, Vector2 to, float way)
    {
        var length = Vector2.Distance(from, to);
        return length > way ? Vector2.Lerp(from, to, way / length) : to;
    }

    /// <summary>Sets the position of an object that left the first point of its path at `began` to where it is now.</summary>
    public void MoveOn(FieldObjectData one, FieldObjectMoveData move, DateTimeOffset began) =>
        (one.position, move.pathIndex) = Along(move.path, (float)(realm.Now - began).TotalSeconds * move.speed);

    /// <summary>Returns the position after `walked` map units of the path, and the index of the path's next point.</summary>
    public static (Vector2 Place, int Next) Along(List<Vector2> path, float walked)
    {
        for (var next = 1; next < path.Count; next++)
        {
            var leg = Vector2.Distance(path[next - 1], path[next]);
            if (walked < leg)
                return (Toward(path[next - 1], path[next], Math.Max(0, walked)), next);
            walked -= leg;
        }
        return (path[^1], path.Count - 1);
    }

    /// <summary>Stops the troop at its target and starts what it has come for.</summary>
    public void Arrive(March march)
    {
        var targetId = march.Move.targetObjectId;
        if (targetId == march.Home.objectId)
        {
            Dissolve(march);
            return;
        }
        Stand(march, EMoveState.StopNormal);
        var target = map.Find(targetId);
        if (targetId == 0 || target is not null && !IsInVain(march) && _arrivals.Exists(handler => handler(march, target)))
            Tell(march);
        else if (march.Owner is not null)
            TurnBack(march);
        else if (target is CityData city && realm.People.PlayerOf(city.characterId) is null)
        {
            // A computer-played neighbour's city takes the visiting troop in for a while.
            Stay(march, targetId);
            Tell(march);
            Later(march, Rest(), () => GoHome(march));
        }
        else
            GoHome(march);
    }

    // Returns the troop's speed in map units a second. For a rally, the bonuses of its first player count.
    private float SpeedOf(March march)
    {
        // A troop that was on its way before the realm's start keeps its speed. The saved path of a troop that stood has a single point.
        if (march.Before is { Path.Count: > 1 } before)
            return before.Speed;
        var stats = realm.Stats.Of(march.Members[0].Owner);
        return march
            .Able.Select(group => realm.Tables.Soldier.GetDataNodeByIndex(group.templateId))
            .OfType<DataCenter.Soldier.DataNode>()
            .Select(kind =>
                TroopRules.Increase(
                    stats,
                    kind.MoveSpeed,
                    TroopRules.GetSpeedBonus(stats, kind.UnitCategory, march.Main, march.Sub, march.Rally is not null)
                )
            )
            .DefaultIfEmpty(LimpingSpeed)
            .Min();
    }

    private static void CallOff(March march)
    {
        march.Timer?.Dispose();
        march.Timer = null;
    }

    public static StuffData ToStuff(TroopCurrencyData cargo) => StuffData.Of(cargo.currencyType, cargo.amount);
}
