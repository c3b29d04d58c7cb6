using System.Numerics;
using DataCenter;
using NetworkMessage;

namespace Realm;

/// <summary>
/// Troops on their way: they walk around the mountains, do what they came for, and go home. What a troop does at a kind of target, a feature
/// says with `OnArrival`.
/// </summary>
internal sealed partial class Marches(RealmHost realm, MapFeature map)
{
    // Of a troop without anybody who can still march.
    private const float LimpingSpeed = 8;

    // From the dragon to the middle of an army that fights him.
    private const float FromLair = 36;

    private static readonly TimeSpan LookTime = TimeSpan.FromSeconds(1);

    private readonly Dictionary<long, March> _marches = [];
    private readonly List<Func<March, FieldObjectData, bool>> _arrivals = [];

    /// <summary>A troop has come out of the object with this id.</summary>
    public event Action<March, long>? Left;

    public IEnumerable<March> All => _marches.Values;

    public void Begin()
    {
        OnArrival<GatherObjectData>((march, point) => (march.Owner is not null || IsLeftToNeighbours(point)) && Gather(march, point));
        map.CityShown += Rename;
        map.CityMoved += AskAgain;
        realm.Stats.Changed += player => OwnedBy(player).ForEach(ChangePace);
        // Players learn of troops that come into sight.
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
    /// The troop stands at such a target; the handler answers whether it has given it something to do. Later handlers are asked first, and a
    /// troop that nobody wants goes home.
    /// </summary>
    public void OnArrival<T>(Func<March, T, bool> handler)
        where T : FieldObjectData => _arrivals.Insert(0, (march, target) => target is T suitable && handler(march, suitable));

    public March? Find(long troopId) => _marches.GetValueOrDefault(troopId);

    /// <summary>In the order in which they set out.</summary>
    public List<March> OwnedBy(Player player) =>
        [.. All.Where(march => march.Owner == player).OrderBy(static march => march.Troop.objectId)];

    public IEnumerable<FieldObjectData> Of(Player player) => OwnedBy(player).Select(march => Present(march.Troop));

    /// <summary>An object as it stands at this moment: a troop's place and path go on between two messages.</summary>
    public FieldObjectData Present(FieldObjectData one)
    {
        if (Find(one.objectId) is not { } march)
            return one;
        if (march.Move.state is EMoveState.Move or EMoveState.DeathMove)
            MoveOn(march.Troop, march.Move, march.Began);
        // A rally's record follows its army.
        one.position = march.Troop.position;
        return one;
    }

    /// <summary>A new troop before the gate of its city, on the side of its goal. It stands until it is told to `Go`.</summary>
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
            troopCurrency = [],
            troop = new TroopData
            {
                commanderId = main?.templateId ?? 0,
                subCommanderId = sub?.templateId ?? 0,
                troopBattleRange = 6,
                soldierData = [.. soldiers],
                moveData = new FieldObjectMoveData(),
                targetRelationData = new FieldObjectTargetRelationData(),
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

    /// <summary>These commanders lead the troop, with all that they can by now.</summary>
    public void Lead(March march, CommanderData? main, CommanderData? sub)
    {
        march.Commanders = [.. new[] { main, sub }.OfType<CommanderData>()];
        march.Main = main is null ? null : CommanderStats.Of(realm.Tables, main);
        march.Sub = sub is null ? null : CommanderStats.Of(realm.Tables, sub);
    }

    /// <summary>
    /// Ends what the troop does and sends it to an object, or with an id of 0 to the place. Where no way leads, it walks straight. `Tell`
    /// makes it known.
    /// </summary>
    public void Go(March march, Vector2 place, long targetId)
    {
        var from = Present(march.Troop).position;
        var target = map.Find(targetId);
        var end = target is null ? place : Present(target).position;
        // Orders through a pass that is shut are refused, but allies on their way to each other are not held up.
        var path =
            (march.Members[0].Owner is null ? null : FindWay(march.Home, from, end)) ?? realm.Ground.FindWay(from, end) ?? [from, end];
        if (march.Owner is null)
            path = Around(path);
        // Fighters face each other, and guests wait before the gate.
        if (target is not (null or GatherObjectData { troopObjectId: 0 }) && target != march.Home)
            path[^1] = Toward(end, path[^2], target.radius + march.Troop.radius);
        Leave(march);
        // Who was held up on the way goes on with the same errand.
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

    /// <summary>A way for the city's troops, which avoids the passes that others hold. Nobody is kept from coming home.</summary>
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

    // The dragon is fought from his side. Where a city or a camp leaves no room for an army there, its way ends farther down the map.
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
                && Vector2.Distance(one.position, place) < (one is CityData ? CityBerth : CampBerth)
            );
    }

    /// <summary>How long the whole way takes.</summary>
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

    /// <summary>Whatever the troop did where it is ends.</summary>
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

    /// <summary>The troop goes into an object, or with 0 comes out.</summary>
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

    /// <summary>The owner gets the target in short and the whole record, everybody else the movement.</summary>
    public void Tell(March march)
    {
        TellTarget(march);
        march.Owner?.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { updated = [Present(march.Troop)] });
        map.Sight.TellMove(march.Troop.objectId, march.Move, march.Troop.position);
    }

    /// <summary>The troop's next step, in place of the one that was due. An order that comes first calls it off.</summary>
    public void Later(March march, TimeSpan time, Action step)
    {
        CallOff(march);
        march.Timer = realm.After(time, step);
    }

    /// <summary>The troop is at home, wherever it was: soldiers, commanders and all that it carries.</summary>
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

    /// <summary>Puts what left the first point of its path at `began` where it is by now.</summary>
    public void MoveOn(FieldObjectData one, FieldObjectMoveData move, DateTimeOffset began) =>
        (one.position, move.pathIndex) = Along(move.path, (float)(realm.Now - began).TotalSeconds * move.speed);

    /// <summary>The place after so much of a path, and the index of the point that comes next.</summary>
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

    /// <summary>The troop stands at its target, and does what it has come for.</summary>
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
            // A neighbour's visitor goes in at the gate.
            Stay(march, targetId);
            Tell(march);
            Later(march, Rest(), () => GoHome(march));
        }
        else
            GoHome(march);
    }

    // A rally marches with the bonuses of its first player.
    private float SpeedOf(March march)
    {
        // Whoever was on his way before the realm's start keeps his pace. The path of one who stood has a single point.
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

    public static StuffData ToStuff(TroopCurrencyData cargo) => StuffData.Of(EStuffType.Currency, (int)cargo.currencyType, cargo.amount);
}
