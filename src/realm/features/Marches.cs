/*
 * Moves troops over the map without ticks: a march stores its path, speed and start time, and
 * `PlaceOf` computes its place on demand. `Go` sets a timer that ends in `Arrive`, which starts a
 * fight, gathering, a rest or the way home. Players' marches take soldiers and commanders from the
 * army in `SetOut` and bring them back with the loot in `Dissolve`. Neighbours' marches have no
 * owner and go from city to city instead. Each march has one timer for its next step, so whatever
 * changes its course must dispose of the old one first.
 */
using System.Numerics;
using NetworkMessage;

namespace Realm;

/// Troops on their way: they walk straight, do what they came for, and go home.
internal sealed class Marches(RealmHost realm, MapFeature map)
{
    /// <summary>
    /// Stands in where a soldier has no table row or the slowest speed is not positive, so that
    /// `Go` can divide by the speed.
    /// </summary>
    private const float DefaultSpeed = 8;
    /// <summary>
    /// `MostGatherTime` limits only how long a troop stays, not how much it takes.
    /// </summary>
    private static readonly TimeSpan FightTime = TimeSpan.FromSeconds(8), MostGatherTime = TimeSpan.FromMinutes(10), RestTime = TimeSpan.FromSeconds(20);

    /// <summary>
    /// Keyed by the object id of the troop. An entry leaves only through `Dissolve`, so neighbours'
    /// marches remain.
    /// </summary>
    private readonly Dictionary<long, March> _marches = [];

    private sealed class March
    {
        public required UserTroopData Troop;
        public required CityData Home;
        /// <summary>
        /// Null for a neighbour's troop, which can neither gather nor dissolve.
        /// </summary>
        public Player? Owner;
        /// <summary>
        /// The moment when the current path was begun; it has a meaning only while the troop moves.
        /// </summary>
        public DateTimeOffset Began;
        public ITimer? Timer;
        /// <summary>
        /// Held here until the troop is home; the owner's wallet gets it in `Dissolve`.
        /// </summary>
        public List<StuffData> Loot = [];
    }

    /// <summary>
    /// The query is lazy, so places are brought up to date when the caller enumerates it.
    /// </summary>
    public IEnumerable<FieldObjectData> Of(Player player) => _marches.Values.Where(march => march.Owner == player).Select(march => Present(march.Troop));

    /// An object as it stands at this moment: a troop's place and path go on between two messages.
    public FieldObjectData Present(FieldObjectData one)
    {
        // Only the stored position changes. `PlaceOf` reckons from the start of the path while a
        // troop moves, so repeated calls do not push it ahead.
        if (_marches.TryGetValue(one.objectId, out var march)) march.Troop.position = PlaceOf(march);
        return one;
    }

    public void SetOut(Player player, CS_TROOP_MAKE message)
    {
        var army = realm.Feature<ArmyFeature>();
        var commanders = player.Part<Army>().Commanders;
        // The first failed check decides the answer. Nothing has been taken from the army yet, so
        // a refusal needs no undoing.
        var result = !commanders.TryGetValue(message.commanderId, out var commander) ? EResultCS.FailedTroopMakeInvalidCommander
            : commander.state == ECommanderStateType.InField ? EResultCS.FailedTroopMakeInFieldCommander
            : message.soldierList.Count == 0 || !army.Has(player, message.soldierList) ? EResultCS.FailedTroopMakeInsufficientSoldier
            : EResultCS.Success;
        player.Send(new SC_TROOP_MAKE { result = result });
        if (result != EResultCS.Success) return;

        // The soldiers leave the city as negative amounts and the commanders count as in the
        // field, until `Dissolve` reverses both.
        army.Change(player, EUpdateReasonType.TroopMake, message.soldierList.Select(one => (one.templateId, ESoldierState.Alive, -one.amount)));
        army.SetCommander(player, message.commanderId, ECommanderStateType.InField);
        if (message.subCommanderId != 0) army.SetCommander(player, message.subCommanderId, ECommanderStateType.InField);
        // The player's city must be on the map at this point, as the march copies its names and
        // starts from it.
        var home = (CityData)map.Find(player.Part<Character>().CityId.objectId)!;
        var march = Make(home, message.commanderId, message.subCommanderId, message.soldierList);
        march.Owner = player;
        Go(march, message.targetData.targetPosition, message.targetData.targetObjectId);
        player.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { added = [march.Troop] });
    }

    public void Redirect(Player player, CS_TROOP_MOVE message)
    {
        // An unknown troop, or one that belongs to somebody else, is ignored without an answer.
        if (Mine(player, message.objectId) is not { } march) return;
        Go(march, message.targetData.targetPosition, message.targetData.targetObjectId);
        Tell(march);
    }

    public void Halt(Player player, CS_TROOP_STOP message)
    {
        if (Mine(player, message.objectId) is not { } march) return;
        Stand(march, EMoveState.StopNormal);
        Tell(march);
    }

    /// A neighbour's troop that visits one city after another, so that the map lives.
    public void Wander(CityData home)
    {
        // Up to two kinds of tier 1 soldiers, each 200 to 2199 strong. The amounts are drawn when
        // `Make` copies the sequence, which it does just once.
        var soldiers = realm.Tables.Soldier.DataList.Where(row => row.UnitTier == 1).Take(2).Select(row => new SoldierData { templateId = row.TemplateId, amount = 200 + realm.Random.Next(2000) });
        var commanders = realm.Tables.CommanderBasic.DataList;
        var march = Make(home, commanders.Length > 0 ? commanders[realm.Random.Next(commanders.Length)].TemplateId : 0, 0, soldiers);
        GoSomewhere(march);
    }

    private void GoSomewhere(March march)
    {
        // Compares squared distances, so cities more than 30 and less than 500 away qualify. The
        // lower bound rules out the city where the troop stands. If none qualifies, the troop
        // stays where it is.
        var near = map.Objects.OfType<CityData>().Where(city => Vector2.DistanceSquared(city.position, march.Troop.position) is > 900 and < 500 * 500).ToArray();
        if (near.Length == 0) return;
        var target = near[realm.Random.Next(near.Length)];
        Go(march, target.position, target.objectId);
        Tell(march);
    }

    private March? Mine(Player player, long id) => _marches.GetValueOrDefault(id) is { } march && march.Owner == player ? march : null;

    private March Make(CityData home, int commanderId, int subCommanderId, IEnumerable<SoldierData> soldiers)
    {
        var troop = new UserTroopData
        {
            type = EFieldObjectType.UserTroop, radius = 4, characterId = home.characterId, characterName = home.characterName, allianceId = home.allianceId, allianceInitial = home.allianceInitial, templeLevel = home.templeLevel,
            troop = new TroopData { commanderId = commanderId, subCommanderId = subCommanderId, troopBattleRange = 6, soldierData = [.. soldiers], moveData = new FieldObjectMoveData(), targetRelationData = new FieldObjectTargetRelationData() },
        };
        // Has to come before the march is recorded, because the troop's object id is the key.
        map.Put(troop, realm.NextId().objectId, home.position);
        troop.battleData.maxSoldierAmount = troop.battleData.curSoldierAmount = troop.troop.soldierData.Sum(one => one.amount);
        troop.battleData.commanderId = commanderId;
        return _marches[troop.objectId] = new March { Troop = troop, Home = home };
    }

    private void Go(March march, Vector2 target, long targetId)
    {
        // An object's present place overrules the position that was sent. A moving target is not
        // followed afterwards. If the object is gone, the sent position is used, and `Arrive`
        // later finds nothing there.
        if (targetId != 0 && map.Find(targetId) is { } goal) target = Present(goal).position;
        // Must be read before the start time and path are replaced, or a troop redirected on its
        // way would jump.
        var from = PlaceOf(march);
        march.Timer?.Dispose();
        march.Troop.position = from;
        march.Troop.stayAt = 0;
        march.Began = realm.Now;
        march.Troop.troop.moveData = new FieldObjectMoveData
        {
            state = EMoveState.Move, prevState = EMoveState.StopNormal, path = [from, target], pathIndex = 1, targetPosition = target, targetObjectId = targetId,
            speed = SpeedOf(march.Troop.troop.soldierData),
        };
        // A distance of 80 at speed 8 takes 10 seconds. `SpeedOf` guarantees a positive divisor.
        march.Timer = realm.After(TimeSpan.FromSeconds(Vector2.Distance(from, target) / march.Troop.troop.moveData.speed), () => Arrive(march));
    }

    private float SpeedOf(IEnumerable<SoldierData> soldiers) =>
        soldiers.Select(one => realm.Tables.Soldier.GetDataNodeByIndex(one.templateId)?.MoveSpeed ?? DefaultSpeed).DefaultIfEmpty(DefaultSpeed).Min() is > 0 and var speed ? speed : DefaultSpeed;

    private Vector2 PlaceOf(March march)
    {
        var move = march.Troop.troop.moveData;
        // A standing troop is where its stored position says.
        if (move.state != EMoveState.Move || move.path.Count < 2) return march.Troop.position;
        var (from, to) = (move.path[0], move.path[^1]);
        var length = Vector2.Distance(from, to);
        var walked = (float)(realm.Now - march.Began).TotalSeconds * move.speed;
        // After 5 seconds at speed 8 on a path of 100, 40 are walked, so the place is 0.4 of the
        // way. The first test avoids a division by zero, and a late call stays at the end of the
        // path.
        return length <= 0 || walked >= length ? to : Vector2.Lerp(from, to, walked / length);
    }

    private void Stand(March march, EMoveState state)
    {
        // Read first, since the new move data no longer describes the path.
        var place = PlaceOf(march);
        march.Timer?.Dispose();
        march.Troop.position = place;
        var move = march.Troop.troop.moveData;
        march.Troop.troop.moveData = new FieldObjectMoveData { state = state, prevState = move.state, path = [place], targetPosition = place, targetObjectId = move.targetObjectId, speed = move.speed };
    }

    private void Arrive(March march)
    {
        var targetId = march.Troop.troop.moveData.targetObjectId;
        march.Troop.position = march.Troop.troop.moveData.path[^1];
        // Tested before the switch, where the home city would fall to the default case and send
        // the troop home again.
        if (targetId == march.Home.objectId && march.Owner != null)
        {
            Dissolve(march);
            return;
        }
        Stand(march, EMoveState.StopNormal);
        switch (map.Find(targetId))
        {
            case NPCData monster: Fight(march, monster); break;
            // Only a free point can be gathered from; a player's troop that finds it taken goes
            // home through the default case.
            case GatherObjectData { troopObjectId: 0 } point when march.Owner != null: Gather(march, point); break;
            // An order to a bare place: the troop waits there for the next one.
            case null when march.Owner != null && targetId == 0: break;
            default:
                // A player's troop turns back when its target is gone or offers nothing to do. A
                // neighbour's rests for 10 to 30 seconds, which is 20 times 0.5 to 1.5, and then
                // moves on.
                if (march.Owner != null) GoHome(march);
                else march.Timer = realm.After(RestTime * (0.5 + realm.Random.NextDouble()), () => GoSomewhere(march));
                break;
        }
        Tell(march);
    }

    /// <summary>
    /// The troop wins after the fixed time, without losses; no strength is compared.
    /// </summary>
    private void Fight(March march, NPCData monster)
    {
        Stand(march, EMoveState.StopBattle);
        SetBattle(march.Troop, monster.objectId, EBattleState.Battle);
        SetBattle(monster, march.Troop.objectId, EBattleState.Battle);
        march.Timer = realm.After(FightTime, () =>
        {
            SetBattle(march.Troop, 0, EBattleState.Idle);
            march.Troop.npcKillCount++;
            foreach (var reward in realm.Tables.NpcLevel.GetDataNodeByIndex(monster.npcTemplateId)?.DisplayRewardList ?? [])
                if (DataCenter.Stuff.ToRecord(realm.Tables.CustomLoaders.Loaders, reward.StuffType, reward.StuffId, reward.StuffAmount) is { } loot) march.Loot.Add(loot);
            map.Remove(monster.objectId);
            // This timer is not kept in the march, so the troop's next move does not cancel the
            // replacement.
            realm.After(TimeSpan.FromSeconds(30), () => map.ReplaceMonster(monster.npcTemplateId));
            GoHome(march);
        });
    }

    private void SetBattle(FieldObjectData one, long targetId, EBattleState state)
    {
        one.battleData.targetObjectId = targetId;
        one.battleData.state = state;
        one.battleData.serverState = state == EBattleState.Battle ? EBattleServerState.BattleStand : EBattleServerState.NotInBattle;
        realm.Broadcast(new SC_UPDATE_FIELD_OBJECT_OPTIMIZED { updatedOptimized = [new UpdateTroopBattleData { objectId = one.objectId, battleData = one.battleData }] });
    }

    private void Gather(March march, GatherObjectData point)
    {
        var row = realm.Tables.FieldObjectGather.DataList.FirstOrDefault(one => one.GatherObjectType == point.gatherType);
        // The load is fixed on arrival: 100 soldiers who carry 2 each can take 200, but a point
        // with 150 left yields 150. At load speed 10 that takes 15 seconds.
        var load = Math.Min(point.amount, march.Troop.troop.soldierData.Sum(one => one.amount * (realm.Tables.Soldier.GetDataNodeByIndex(one.templateId)?.ResourceLoad ?? 1)));
        // Marks the point as taken, which `Arrive` checks before it lets another troop gather.
        point.troopObjectId = march.Troop.objectId;
        march.Troop.stayAt = point.objectId;
        ShowPoint(point);
        var time = TimeSpan.FromSeconds(load / Math.Max(1.0, row?.LoadSpeed ?? 10));
        // A load of 12000 at speed 10 would need 20 minutes; the troop leaves after 10 and still
        // takes it all.
        march.Timer = realm.After(time < MostGatherTime ? time : MostGatherTime, () =>
        {
            point.troopObjectId = 0;
            point.amount -= load;
            if (row?.ResourceDataNode is { } resource && DataCenter.Stuff.ToRecord(realm.Tables.CustomLoaders.Loaders, resource.StuffType, resource.StuffId, load) is { } loot) march.Loot.Add(loot);
            // An emptied point disappears; otherwise all clients see it free again with the rest
            // of its amount.
            if (point.amount <= 0) map.Remove(point.objectId);
            else ShowPoint(point);
            GoHome(march);
        });
    }

    private void ShowPoint(GatherObjectData point) => realm.Broadcast(new SC_UPDATE_FIELD_OBJECT_OPTIMIZED
    {
        updatedOptimized = [new UpdateGatherObjectData { objectId = point.objectId, gatherObjectLevelTemplateId = point.gatherObjectLevelTemplateId, troopObjectId = point.troopObjectId, templeLevel = point.templeLevel, amount = point.amount }],
    });

    private void GoHome(March march)
    {
        Go(march, march.Home.position, march.Home.objectId);
        Tell(march);
    }

    /// <summary>
    /// Ends a player's march at home, and needs an owner, which `Arrive` has checked. Returning the
    /// soldiers, freeing the commanders and paying out the loot happen here, so a march must come
    /// through this method to give them back.
    /// </summary>
    private void Dissolve(March march)
    {
        var (troop, owner, army) = (march.Troop, march.Owner!, realm.Feature<ArmyFeature>());
        _marches.Remove(troop.objectId);
        map.Remove(troop.objectId);
        owner.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { deleted = [troop.objectId] });
        army.Change(owner, EUpdateReasonType.TroopRemove, troop.troop.soldierData.Select(one => (one.templateId, ESoldierState.Alive, one.amount)));
        army.SetCommander(owner, troop.troop.commanderId, ECommanderStateType.InCity);
        if (troop.troop.subCommanderId != 0) army.SetCommander(owner, troop.troop.subCommanderId, ECommanderStateType.InCity);
        realm.Feature<WalletFeature>().Give(owner, march.Loot);
    }

    // The owner gets the whole record, everybody else the movement.
    private void Tell(March march)
    {
        march.Owner?.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { updated = [march.Troop] });
        realm.Broadcast(new SC_UPDATE_FIELD_OBJECT_OPTIMIZED { updatedOptimized = [new UpdateTroopMoveData { objectId = march.Troop.objectId, moveData = march.Troop.troop.moveData, position = march.Troop.position }] });
    }
}
