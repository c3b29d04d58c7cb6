/*
 * Moves troops over the map, from leaving a city to coming home. `SetOut` (for players) and
 * `Wander` (for neighbours) make a march and call `Go`, whose timer leads to `Arrive`. There the
 * troop fights, gathers, rests or waits, and `GoHome` sends it back through `Go`. Arrival at home
 * ends in `Dissolve`, which returns soldiers and loot to the owner or plans a neighbour's next
 * trip. Places aren't updated step by step but worked out from path, speed and start time, so
 * whoever replaces a path must first ask `PlaceOf`.
 */
using System.Numerics;
using NetworkMessage;

namespace Realm;

/// <summary>Troops on their way: they walk straight, do what they came for, and go home.</summary>
internal sealed class Marches(RealmHost realm, MapFeature map)
{
    private const float DefaultSpeed = 8;

    // Whither a neighbour's troops go: so many of the nearest of each kind.
    private const int Acquaintances = 8,
        Adventures = 3;

    /// <summary>
    /// Rests are `RestTime` times 0.5 to 1.5, so 10 to 30 seconds, which keeps the neighbours from
    /// moving in step.
    /// </summary>
    private static readonly TimeSpan MostGatherTime = TimeSpan.FromMinutes(10),
        RestTime = TimeSpan.FromSeconds(20),
        LookTime = TimeSpan.FromSeconds(1);

    /// <summary>
    /// Troops by their object id. `Make` adds them and `Dissolve` takes them out.
    /// </summary>
    private readonly Dictionary<long, March> _marches = [];

    /// <summary>A troop that is out.</summary>
    internal sealed class March
    {
        public required UserTroopData Troop;
        public required CityData Home;
        /// <summary>
        /// Null for a neighbour's troop. Such a troop has nobody to return soldiers or loot to, and
        /// it goes home by itself from wherever it has arrived.
        /// </summary>
        public Player? Owner;
        public bool StaysAfterFight;
        /// <summary>
        /// When the present path was begun. It belongs together with the path's first point:
        /// `PlaceOf` needs both.
        /// </summary>
        public DateTimeOffset Began;
        /// <summary>
        /// The next step that is due: an arrival, the end of gathering or the end of a rest. The
        /// old one must be disposed before another is set, or it would still act on a troop that
        /// has since turned elsewhere.
        /// </summary>
        public ITimer? Timer;
        public Fight? Fight;
        /// <summary>
        /// What it has won or gathered on the way. It reaches the owner's wallet only when the
        /// troop is home.
        /// </summary>
        public List<StuffData> Loot = [];
    }

    /// <summary>Players learn of troops that come into sight.</summary>
    public void Begin() =>
        realm.Every(
            LookTime,
            () =>
            {
                foreach (var march in _marches.Values)
                    map.Sight.Follow(march.Troop);
            }
        );

    public IEnumerable<FieldObjectData> Of(Player player) =>
        _marches.Values.Where(march => march.Owner == player).Select(march => Present(march.Troop));

    /// <summary>An object as it stands at this moment: a troop's place and path go on between two messages.</summary>
    public FieldObjectData Present(FieldObjectData one)
    {
        // Writing the place back doesn't disturb the march, because `PlaceOf` counts from the
        // start of the path and not from this field. Objects that aren't troops on a march pass
        // through unchanged.
        if (_marches.TryGetValue(one.objectId, out var march))
            march.Troop.position = PlaceOf(march);
        return one;
    }

    public void SetOut(Player player, CS_TROOP_MAKE message)
    {
        var army = realm.Feature<ArmyFeature>();
        var commanders = player.Part<Army>().Commanders;
        var result =
            !commanders.TryGetValue(message.commanderId, out var commander) ? EResultCS.FailedTroopMakeInvalidCommander
            : commander.state == ECommanderStateType.InField ? EResultCS.FailedTroopMakeInFieldCommander
            : message.soldierList.Count == 0 || !army.Has(player, message.soldierList) ? EResultCS.FailedTroopMakeInsufficientSoldier
            : EResultCS.Success;
        // The answer goes out before the soldiers and commanders change, and a refusal ends here
        // with nothing changed.
        player.Send(new SC_TROOP_MAKE { result = result });
        if (result != EResultCS.Success)
            return;

        // The soldiers leave the city's stock as negative amounts. `Dissolve` puts them back when
        // the troop is home.
        army.Change(
            player,
            EUpdateReasonType.TroopMake,
            message.soldierList.Select(one => (one.templateId, ESoldierState.Alive, -one.amount))
        );
        army.SetCommander(player, message.commanderId, ECommanderStateType.InField);
        if (message.subCommanderId != 0)
            army.SetCommander(player, message.subCommanderId, ECommanderStateType.InField);
        var home = (CityData)map.Find(player.Part<Character>().CityId.objectId)!;
        // This goal only decides on which side of the city the troop appears. `Go` works out the
        // real end of the path.
        var march = Make(
            home,
            map.Find(message.targetData.targetObjectId)?.position ?? message.targetData.targetPosition,
            message.commanderId,
            message.subCommanderId,
            message.soldierList
        );
        // Owner and orders are set before `Go`, because `Arrive` and `Attack` act on them.
        march.Owner = player;
        march.StaysAfterFight = !message.returnOnNPCBattleEnd;
        Go(march, message.targetData.targetPosition, message.targetData.targetObjectId);
        // Sent after `Go`, so that the client's first record of the troop already has its path.
        player.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { added = [march.Troop] });
    }

    public void Redirect(Player player, CS_TROOP_MOVE message)
    {
        if (Mine(player, message.objectId) is not { } march)
            return;
        march.StaysAfterFight = !message.returnOnNPCBattleEnd;
        Go(march, message.targetData.targetPosition, message.targetData.targetObjectId);
        Tell(march);
    }

    public void Halt(Player player, CS_TROOP_STOP message)
    {
        if (Mine(player, message.objectId) is not { } march)
            return;
        // `Leave` ends a fight or a gathering. No new timer follows, so the troop waits where it
        // is until the player sends it on.
        Leave(march);
        Stand(march, EMoveState.StopNormal);
        Tell(march);
    }

    /// <summary>
    /// A neighbour's troop visits another neighbour, gathers or fights, and comes home, over and over, so that the map lives. Part of the
    /// way may lie behind it already.
    /// </summary>
    public void Wander(CityData home, float walked = 0)
    {
        // Cities of players and the neighbour's own are left out, as are points already taken and
        // monsters that are fighting or above the home's temple level.
        FieldObjectData[] goals =
        [
            .. Nearest<CityData>(
                Acquaintances,
                city => city != home && realm.Players.All(player => player.CharacterId != city.characterId)
            ),
            .. Nearest<GatherObjectData>(Adventures, static point => point.troopObjectId == 0),
            .. Nearest<NPCData>(Adventures, monster => IsIdle(monster) && monster.npcLevel <= home.templeLevel),
        ];
        if (goals.Length == 0)
            return;
        var target = goals[realm.Random.Next(goals.Length)];
        // The query runs when `Make` copies it into a list, and only then are the amounts drawn,
        // from 200 to 2199 each.
        var soldiers = realm
            .Tables.Soldier.DataList.Where(row => row.UnitTier == 1)
            .Take(2)
            .Select(row => new SoldierData { templateId = row.TemplateId, amount = 200 + realm.Random.Next(2000) });
        var commanders = realm.Tables.CommanderBasic.DataList;
        var march = Make(
            home,
            target.position,
            commanders.Length > 0 ? commanders[realm.Random.Next(commanders.Length)].TemplateId : 0,
            0,
            soldiers
        );
        // Puts the troop part of the way along before `Go` takes its place as the start. With
        // `walked` at 0.5 it has 40% behind it, and even at 1 a fifth of the way remains.
        march.Troop.position = Vector2.Lerp(march.Troop.position, target.position, walked * 0.8f);
        Go(march, target.position, target.objectId);

        IEnumerable<T> Nearest<T>(int count, Func<T, bool> suits)
            where T : FieldObjectData =>
            map.Objects.OfType<T>().Where(suits).OrderBy(one => Vector2.DistanceSquared(one.position, home.position)).Take(count);
    }

    /// <summary>
    /// Neighbours' troops leave a monster alone that already has an opponent. `Arrive` doesn't ask
    /// this of a player's troop.
    /// </summary>
    private static bool IsIdle(NPCData monster) => monster.battleData.targetObjectId == 0;

    /// <summary>
    /// A troop that is gone and one that belongs to somebody else look the same to the caller.
    /// </summary>
    private March? Mine(Player player, long id) => _marches.GetValueOrDefault(id) is { } march && march.Owner == player ? march : null;

    // It leaves the city on the side of its goal.
    private March Make(CityData home, Vector2 goal, int commanderId, int subCommanderId, IEnumerable<SoldierData> soldiers)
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
                commanderId = commanderId,
                subCommanderId = subCommanderId,
                troopBattleRange = 6,
                soldierData = [.. soldiers],
                moveData = new FieldObjectMoveData(),
                targetRelationData = new FieldObjectTargetRelationData(),
            },
        };
        // The troop must be put on the map first, since it is filed in `_marches` under its object
        // id below. It starts at the city's edge: `home.radius` from the centre towards the goal.
        map.Put(troop, realm.NextId().objectId, Toward(home.position, goal, home.radius));
        troop.battleData.maxSoldierAmount = troop.battleData.curSoldierAmount = troop.troop.soldierData.Sum(one => one.amount);
        troop.battleData.commanderId = commanderId;
        return _marches[troop.objectId] = new March { Troop = troop, Home = home };
    }

    private void Go(March march, Vector2 target, long targetId)
    {
        // The place has to be read before the path and `Began` are replaced, or a troop turned
        // round halfway would jump.
        var from = PlaceOf(march);
        if (targetId != 0 && map.Find(targetId) is { } goal)
        {
            // This is where the goal stands now; the path doesn't follow it if it moves on. A
            // troop stops short of monsters and strange cities by both radii, but walks right into
            // its own city.
            target = Present(goal).position;
            // Fighters face each other, and guests wait before the gate.
            if (goal is NPCData or CityData && goal != march.Home)
                target = Toward(target, from, goal.radius + march.Troop.radius);
        }
        // Ends the old task and disposes its timer before the new timer is set below.
        Leave(march);
        march.Troop.position = from;
        march.Began = realm.Now;
        march.Troop.troop.moveData = new FieldObjectMoveData
        {
            state = EMoveState.Move,
            prevState = EMoveState.StopNormal,
            path = [from, target],
            pathIndex = 1,
            targetPosition = target,
            targetObjectId = targetId,
            speed = SpeedOf(march.Troop.troop.soldierData),
        };
        // Distance by speed gives the seconds: 80 at a speed of 8 takes 10. `SpeedOf` doesn't
        // return 0 or less, so the division holds.
        march.Timer = realm.After(
            TimeSpan.FromSeconds(Vector2.Distance(from, target) / march.Troop.troop.moveData.speed),
            () => Arrive(march)
        );
    }

    /// <summary>
    /// Goes `way` from one point towards the other, but not beyond it: from (0, 0) to (10, 0), a
    /// way of 4 gives (4, 0) and one of 12 gives (10, 0). In `Go` this means that a troop already
    /// close enough to its goal stays where it is.
    /// </summary>
    private static Vector2 Toward(Vector2 from, Vector2 to, float way) =>
        Vector2.Distance(from, to) is var length && length > way ? Vector2.Lerp(from, to, way / length) : to;

    /// <summary>
    /// The slowest soldiers set the pace. `DefaultSpeed` stands in for a soldier without a row, for
    /// an empty list and for a lowest speed that isn't above 0.
    /// </summary>
    private float SpeedOf(IEnumerable<SoldierData> soldiers) =>
        soldiers
            .Select(one => realm.Tables.Soldier.GetDataNodeByIndex(one.templateId)?.MoveSpeed ?? DefaultSpeed)
            .DefaultIfEmpty(DefaultSpeed)
            .Min()
            is > 0
                and var speed
            ? speed
            : DefaultSpeed;

    private Vector2 PlaceOf(March march)
    {
        var move = march.Troop.troop.moveData;
        // A troop that isn't walking is where it was last put.
        if (move.state is not (EMoveState.Move or EMoveState.DeathMove) || move.path.Count < 2)
            return march.Troop.position;
        var (from, to) = (move.path[0], move.path[^1]);
        var length = Vector2.Distance(from, to);
        // On a path of 40 at a speed of 8, two seconds make 16, which is 0.4 of the way. Time
        // beyond the end counts as having arrived, and the check for length 0 avoids a division by
        // zero.
        var walked = (float)(realm.Now - march.Began).TotalSeconds * move.speed;
        return length <= 0 || walked >= length ? to : Vector2.Lerp(from, to, walked / length);
    }

    private void Stand(March march, EMoveState state)
    {
        // Read first, because the new record below has only one point and no way to walk. The
        // client isn't told here; that is left to the caller.
        var place = PlaceOf(march);
        march.Timer?.Dispose();
        march.Troop.position = place;
        var move = march.Troop.troop.moveData;
        march.Troop.troop.moveData = new FieldObjectMoveData
        {
            state = state,
            prevState = move.state,
            path = [place],
            targetPosition = place,
            targetObjectId = move.targetObjectId,
            speed = move.speed,
        };
    }

    private void Arrive(March march)
    {
        var targetId = march.Troop.troop.moveData.targetObjectId;
        march.Troop.position = march.Troop.troop.moveData.path[^1];
        // Coming home ends the march. The troop leaves the map, so there is no movement to tell.
        if (targetId == march.Home.objectId)
        {
            Dissolve(march);
            return;
        }
        Stand(march, EMoveState.StopNormal);
        switch (map.Find(targetId))
        {
            case NPCData monster when march.Owner != null || IsIdle(monster):
                Attack(march, monster);
                break;
            // The point must be free at this moment. If another troop came first, the case below
            // applies.
            case GatherObjectData { troopObjectId: 0 } point:
                Gather(march, point);
                break;
            // A player's troop that was sent to open ground stays there until its next order.
            case null when march.Owner != null && targetId == 0:
                break;
            // Covers a visit to a city, a point or monster that is taken, and a target that has
            // vanished. A player's troop turns back at once, a neighbour's rests first.
            default:
                if (march.Owner != null)
                    GoHome(march);
                else
                    march.Timer = realm.After(RestTime * (0.5 + realm.Random.NextDouble()), () => GoHome(march));
                break;
        }
        Tell(march);
    }

    private void Attack(March march, NPCData monster)
    {
        Stand(march, EMoveState.StopBattle);
        march.Fight = new Fight(
            realm,
            map,
            march,
            monster,
            hasWon =>
            {
                // Cleared first, so that `Leave`, which `GoHome` reaches through `Go`, doesn't
                // break off a fight that is already over.
                march.Fight = null;
                if (!hasWon)
                {
                    // A beaten troop walks home like any other, only in another state, which
                    // `PlaceOf` treats as walking too. It keeps the loot of earlier fights.
                    GoHome(march, EMoveState.DeathMove);
                    return;
                }
                march.Troop.npcKillCount++;
                foreach (var reward in realm.Tables.NpcLevel.GetDataNodeByIndex(monster.npcTemplateId)?.DisplayRewardList ?? [])
                    if (realm.ToStuff(reward.StuffType, reward.StuffId, reward.StuffAmount) is { } loot)
                        march.Loot.Add(loot);
                map.Replace(monster);
                // Only a player's order sets this, so neighbours go home after each win.
                if (march.StaysAfterFight)
                {
                    Stand(march, EMoveState.StopNormal);
                    Tell(march);
                }
                else
                    GoHome(march);
            }
        );
    }

    // Whatever it did there ends.
    private void Leave(March march)
    {
        march.Timer?.Dispose();
        march.Fight?.BreakOff();
        march.Fight = null;
        // Frees the point only if this troop still holds it. A gathering broken off here brings
        // nothing, because the load is added only when its timer runs out.
        if (map.Find(march.Troop.stayAt) is GatherObjectData point && point.troopObjectId == march.Troop.objectId)
        {
            point.troopObjectId = 0;
            ShowPoint(point);
        }
        // Has to come last, since the lookup above goes by `stayAt`.
        Stay(march, 0);
    }

    private void Gather(March march, GatherObjectData point)
    {
        var row = realm.Tables.FieldObjectGather.DataList.FirstOrDefault(one => one.GatherObjectType == point.gatherType);
        // The load is what the point has or what the soldiers can carry, whichever is less: 300
        // soldiers who carry 10 each take 3000 of 5000. A soldier without a row carries 1.
        var load = Math.Min(
            point.amount,
            march.Troop.troop.soldierData.Sum(one =>
                one.amount * (realm.Tables.Soldier.GetDataNodeByIndex(one.templateId)?.ResourceLoad ?? 1)
            )
        );
        // Holds the point, so that others who arrive meanwhile find it taken.
        point.troopObjectId = march.Troop.objectId;
        Stay(march, point.objectId);
        ShowPoint(point);
        // A load of 3000 at a speed of 10 takes 300 seconds. One of 12000 would take 20 minutes
        // but is cut to `MostGatherTime`, and the troop still gets the whole load. Speeds below 1
        // count as 1.
        var time = TimeSpan.FromSeconds(load / Math.Max(1.0, row?.LoadSpeed ?? 10));
        march.Timer = realm.After(
            time < MostGatherTime ? time : MostGatherTime,
            () =>
            {
                // Given up before `GoHome`, so that `Leave` finds nothing to free and doesn't show
                // the point a second time.
                point.troopObjectId = 0;
                point.amount -= load;
                if (row?.ResourceDataNode is { } resource && realm.ToStuff(resource.StuffType, resource.StuffId, load) is { } loot)
                    march.Loot.Add(loot);
                // An emptied point is replaced on the map, and one with something left is shown
                // with its new amount.
                if (point.amount <= 0)
                    map.Replace(point);
                else
                    ShowPoint(point);
                GoHome(march);
            }
        );
    }

    private void Stay(March march, long at)
    {
        var troop = march.Troop;
        // `Leave` comes here on each new path, mostly with nothing to change, and then no message
        // is sent.
        if (troop.stayAt == at)
            return;
        troop.stayAt = at;
        map.Sight.Tell(
            new UpdateUserTroopData
            {
                objectId = troop.objectId,
                stayAt = at,
                characterName = troop.characterName,
                npcKillCount = troop.npcKillCount,
                allianceId = troop.allianceId,
                allianceInitial = troop.allianceInitial,
                templeLevel = troop.templeLevel,
            }
        );
    }

    private void ShowPoint(GatherObjectData point) =>
        map.Sight.Tell(
            new UpdateGatherObjectData
            {
                objectId = point.objectId,
                gatherObjectLevelTemplateId = point.gatherObjectLevelTemplateId,
                troopObjectId = point.troopObjectId,
                templeLevel = point.templeLevel,
                amount = point.amount,
            }
        );

    private void GoHome(March march, EMoveState way = EMoveState.Move)
    {
        Go(march, march.Home.position, march.Home.objectId);
        // Must follow `Go`, which writes a new movement record with the state `Move`. `Tell` comes
        // last, so that the client sees the right state.
        march.Troop.troop.moveData.state = way;
        Tell(march);
    }

    private void Dissolve(March march)
    {
        var (troop, army) = (march.Troop, realm.Feature<ArmyFeature>());
        _marches.Remove(troop.objectId);
        map.Remove(troop.objectId);
        // A neighbour's troop simply vanishes, and after a rest its city sends out another.
        if (march.Owner is not { } owner)
        {
            realm.After(RestTime * (0.5 + realm.Random.NextDouble()), () => Wander(march.Home));
            return;
        }
        owner.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { deleted = [troop.objectId] });
        // The wounded are well again at home.
        army.Change(
            owner,
            EUpdateReasonType.TroopRemove,
            troop.troop.soldierData.Select(one => (one.templateId, ESoldierState.Alive, one.amount))
        );
        // The commanders are free for another march only from here on, since `SetOut` refuses one
        // who is `InField`. A second commander with the id 0 means that there was none.
        army.SetCommander(owner, troop.troop.commanderId, ECommanderStateType.InCity);
        if (troop.troop.subCommanderId != 0)
            army.SetCommander(owner, troop.troop.subCommanderId, ECommanderStateType.InCity);
        realm.Feature<WalletFeature>().Give(owner, march.Loot);
    }

    // The owner gets the whole record, everybody else the movement.
    private void Tell(March march)
    {
        march.Owner?.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { updated = [march.Troop] });
        map.Sight.Tell(
            new UpdateTroopMoveData
            {
                objectId = march.Troop.objectId,
                moveData = march.Troop.troop.moveData,
                position = march.Troop.position,
            }
        );
    }
}
