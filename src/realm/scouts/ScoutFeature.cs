/*
 * Keeps the scouts that are out on the map and leads each through its states with a single timer.
 * SetOut turns an order into an action for the arrival, Go starts the walk, Work stops the scout
 * for a while, and Finish sends it home, where Dissolve removes it. Go and Work both end in
 * SetState, which replaces the timer, so a scout has only one next step at a time. Keep and Return
 * carry players' scouts over to the realm's next run. Neighbours' scouts start in Spy and have
 * neither an owner nor an order.
 */
using System.Numerics;
using DataCenter;

namespace Realm;

/// <summary>All scouts outside their cities: moves them to their targets and home again.</summary>
internal sealed partial class ScoutFeature : Feature
{
    private const float ScoutRadius = 2;

    // Map units from a player's city within which computer-played neighbours send scouts to each other.
    private const float Neighbourhood = 300;

    private static readonly TimeSpan LookTime = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan NeighbourTime = TimeSpan.FromSeconds(75);

    /// <summary>
    /// Make adds a scout and Dissolve removes it, so a scout that is at home has no entry. Owner is
    /// null for a neighbour's scout.
    /// </summary>
    private readonly List<Scout> _scouts = [];

    private MapFeature Map => Realm.Feature<MapFeature>();
    private DataCenter.FieldObjectScout.CommonNode Rules => Realm.Tables.FieldObjectScout.CommonNode;

    /// <summary>The scouts that are on their way to spy on a target, with their present positions.</summary>
    public IEnumerable<ScoutObjectData> Spies =>
        _scouts.Where(static scout => scout.Record.state == EScoutState.MoveToRecon).Select(Present);

    protected override void Begin()
    {
        On<CS_EXPLORE_FOG>(Explore);
        On<CS_SCOUT_RECON>(Recon);
        On<CS_MEMORIAL_RESTORE>(Restore);
        On<CS_MEMORIAL_ACTIVATE>(Activate);
        On<CS_SCOUT_RETURN>(Recall);
        Map.CityShown += Rename;
        Map.CityMoved += Redirect;
        // Present first moves the record along its path, so that the sight follows the scout's
        // place of this second and not the start of its walk.
        Realm.Every(LookTime, () => _scouts.ForEach(scout => Map.Sight.Follow(Present(scout))));
        Realm.Every(NeighbourTime, SendNeighbour);
    }

    public override void Login(Player player)
    {
        if (_scouts.Exists(scout => scout.Owner == player))
            player.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { added = [.. _scouts.Where(scout => scout.Owner == player).Select(Present)] });
    }

    /// <summary>Returns Success when the player has a scout with this index and it can take an order.</summary>
    public EResultCS Check(Player player, int index)
    {
        // Indexes start at 0: with a ScoutAmount of 2, 0 and 1 are valid.
        if (index < 0 || index >= Realm.Stats.OfBuilding(player, EBuildingType.ObservationPost, "ScoutAmount"))
            return EResultCS.FailedInvalidScout;
        // A scout at home isn't found and passes, and Send will then make it. One that is outside
        // but not at work passes too and takes the new order from where it is.
        return Find(player, index) is { IsAtWork: true } ? EResultCS.FailedScoutFogAlreadyStart : EResultCS.Success;
    }

    public override void Keep(Player player)
    {
        // The list is rebuilt on each save. Path, speed and start time are enough to work out
        // later how far the scout has come, so its position isn't saved.
        var away = player.Part<ScoutsAway>().All;
        away.Clear();
        foreach (var scout in _scouts.Where(scout => scout.Owner == player))
            away.Add(
                new ScoutAway
                {
                    Index = scout.Record.index,
                    Order = scout.Order,
                    Path = scout.Record.moveData.path,
                    Speed = scout.Record.moveData.speed,
                    Began = scout.Began,
                }
            );
    }

    public override void Return(Player player)
    {
        // The memorials must be back in their former state before any scout sets out again, so
        // this runs at once and Resume is left to a timer.
        PutDown(player.Part<Memorials>());
        Realm.After(TimeSpan.Zero, () => Resume(player));
    }

    // Restores a player's scouts where they are by now. Work that they had begun starts again from its beginning.
    private void Resume(Player player)
    {
        foreach (var kept in player.Part<ScoutsAway>().All)
        {
            // Make puts the scout at the city's edge, but its real position is set just below. The
            // saved path must have at least one point.
            var scout = Make(Map.CityOf(player), kept.Path[^1], player, kept.Index);
            // While this is set, Go uses the saved speed, so a resumed walk keeps its pace. It is
            // cleared below so that later walks use the present speed.
            scout.Before = kept;
            // The distance covered is time multiplied by speed: 10 seconds at speed 3 put the
            // scout 30 units along its path. A scout that was at work has a path of one point and
            // so stays there.
            scout.Record.position = Marches.Along(kept.Path, (float)(Realm.Now - kept.Began).TotalSeconds * kept.Speed).Place;
            // Only spying depends on an object's id that may have changed. A scout without an
            // order, or whose target can't be found, goes home.
            if (kept.Order is { } order && (order.Way != EScoutState.MoveToRecon || FindAgain(order)))
                SetOut(player, scout, order);
            else
                Finish(scout, waits: false);
            scout.Before = null;
        }
    }

    // Finds the saved order's target again, since monsters and gather points have new ids in each run.
    private bool FindAgain(ScoutOrder order)
    {
        // The id is tried first, then an object of the same type at exactly the ordered place. A
        // target that has moved and has a new id is therefore not found.
        var target =
            Map.Find(order.TargetId) ?? Map.Objects.FirstOrDefault(one => one.type == order.TargetType && one.position == order.Place);
        // SetOut looks the target up by this id, so the new one must be stored in the order before
        // the scout sets out.
        order.TargetId = target?.objectId ?? 0;
        return target is not null;
    }

    // Sends a scout that has passed `Check`, from the city or from where it is now.
    private void Send(Player player, int index, ScoutOrder order)
    {
        var scout = Find(player, index);
        var isNew = scout is null;
        scout ??= Make(Map.CityOf(player), order.Place, player, index);
        SetOut(player, scout, order);
        // The owner must get a new scout as an added object, while Tell only sends updates of one
        // that is already known.
        if (isNew)
            player.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { added = [scout.Record] });
        else
            Tell(scout);
        Realm.Raise(player, DeedKind.Scouted);
    }

    private void SetOut(Player player, Scout scout, ScoutOrder order)
    {
        // The order and target must be on the scout before Go runs, as Go reads the target from
        // the record to find where a spy stops.
        scout.Order = order;
        (scout.Record.targetObjectType, scout.Record.targetObjectId) = (order.TargetType, order.TargetId);
        // The action is only built here and runs when the walk ends. A spy's target surely exists
        // at this point, because Recon or FindAgain has just found it.
        Action arrive = order.Way switch
        {
            EScoutState.MoveToTarget => ExploreAt(player, scout, order),
            EScoutState.MoveToRecon => SpyOn(player, scout, Map.Find(order.TargetId)!, order),
            _ => WorkOnMemorial(player, scout, order),
        };
        Go(scout, order.Way, order.Place, arrive);
    }

    // Makes a scout stop and stay in this state. `next` is called after this time.
    private void Work(Scout scout, EScoutState state, TimeSpan time, Action next)
    {
        // Present must come before the new move data, since it works out the place from the old
        // path and start time. The new path has one point, so the scout stays there.
        var record = Present(scout);
        record.moveData = new FieldObjectMoveData
        {
            state = EMoveState.StopNormal,
            prevState = record.moveData.state,
            path = [record.position],
            targetPosition = record.position,
            speed = record.moveData.speed,
        };
        // The state is set before Tell, which sends it to the players.
        SetState(scout, state, time, next);
        Tell(scout);
    }

    // Ends the scout's order. It goes home, at once or after it has waited for another order.
    private void Finish(Scout scout, bool waits)
    {
        // A scout that is saved without an order goes home when it is resumed, which is right for
        // one that is waiting or returning.
        scout.Order = null;
        (scout.Record.targetObjectType, scout.Record.targetObjectId) = (EFieldObjectType.None, 0);
        // When the waiting time is over, this method runs again without waiting. A new order
        // before then replaces the timer, and the scout leaves from where it stands.
        if (waits)
        {
            Work(scout, EScoutState.Waiting, TimeSpan.FromMilliseconds(Rules.WaitingTime), () => Finish(scout, waits: false));
            return;
        }
        Go(scout, EScoutState.Return, scout.Home.position, () => Dissolve(scout));
        // This comes after Go, which makes new move data and sets a target only for spies.
        scout.Record.moveData.targetObjectId = scout.Home.objectId;
        Tell(scout);
    }

    // Sends scouts that are on their way home to the city's new place.
    private void Redirect(CityData moved)
    {
        // Scouts on an order need nothing here: their way home is planned when they finish, from
        // the city's position at that time.
        foreach (var scout in _scouts.Where(scout => scout.Home == moved && scout.Record.state == EScoutState.Return))
            Finish(scout, waits: false);
    }

    private Scout? Find(Player player, int index) => _scouts.Find(scout => scout.Owner == player && scout.Record.index == index);

    private void Recall(Player player, CS_SCOUT_RETURN message)
    {
        var scout = Find(player, message.scoutIndex);
        var result = EResultCS.FailedScoutNotExistField;
        // A scout that is uncovering fog can't be called back, but one that is walking, waiting or
        // working on a memorial can.
        if (scout is not null)
            result = scout.Record.state == EScoutState.InProgress ? EResultCS.FailedScoutFogAlreadyStart : EResultCS.Success;
        if (result == EResultCS.Success)
        {
            // LeaveMemorial reads the scout's state and target, which Finish overwrites, so it has
            // to go first.
            LeaveMemorial(player, scout!);
            Finish(scout!, waits: false);
        }
        player.Send(new SC_SCOUT_RETURN { result = result });
    }

    private void SendNeighbour()
    {
        // Neighbours only spy on each other around a watching player; without one, nothing is
        // sent.
        if (Realm.Watcher is not { } watcher)
            return;
        var near = Realm.People.Neighbours.Where(one => Vector2.Distance(one.Position, watcher.Part<Character>().Position) < Neighbourhood);
        // The cities are shuffled and the first two become home and goal, so they always differ.
        // Fewer than two cities nearby means no scout this time.
        if (
            near.OrderBy(_ => Realm.Random.Next()).Select(one => Map.Find(one.CityId)).OfType<CityData>().ToList()
            is not [var home, var goal, ..]
        )
            return;
        Spy(home, goal);
    }

    /// <summary>Sends a computer-played neighbour's scout to look at a city.</summary>
    public void Spy(CityData home, CityData goal)
    {
        var errand = Map.Marches.Plan(home, goal)!;
        // Without an owner the scout is neither found by a player's index nor saved, so the index
        // 0 has no effect. The target is written straight to the record because there is no order
        // to take it from.
        var scout = Make(home, goal.position, null, 0);
        (scout.Record.targetObjectType, scout.Record.targetObjectId) = (goal.type, goal.objectId);
        Go(scout, EScoutState.MoveToRecon, goal.position, Arrive);

        void Arrive()
        {
            // A neighbour gets no report, so its scout turns back at once, without the stay that a
            // player's scout makes.
            Finish(scout, waits: false);
            Warn(errand);
        }
    }

    // Tells the scouted player who sent the scout, even if a peace shield kept the scout from seeing anything.
    private void Warn(Errand errand)
    {
        // No mail is sent if the target is gone or if its owner is not a player, as with one
        // neighbour spying on another.
        if (
            !IsThere(errand)
            || Map.Find(errand.TargetId) is not { } target
            || Realm.People.PlayerOf(OwnerOf(target)?.CharacterId ?? 0) is not { } watched
        )
            return;
        var spyHome = errand.Home;
        if (target is CityData { usingPeaceShield: true })
        {
            var notice = new ScoutProtectionByPeaceShieldSchema
            {
                scoutOwnerName = spyHome.characterName,
                targetPosition = target.position,
            };
            Realm.Mail.Send(watched, EMailCategory.Report, EMailContentsType.ScoutProtectionByPeaceShield, notice);
            return;
        }
        var warning = new ReconWarningMailSchema
        {
            objectType = target.type,
            position = target.position,
            characterId = spyHome.characterId,
            characterName = spyHome.characterName,
            characterImage = Realm.People.Find(spyHome.characterId)?.Image ?? 0,
        };
        Realm.Mail.Send(watched, EMailCategory.Report, EMailContentsType.ScoutWarningInfo, warning);
    }

    private Scout Make(CityData home, Vector2 goal, Player? owner, int index)
    {
        var record = new ScoutObjectData
        {
            type = EFieldObjectType.Scout,
            radius = ScoutRadius,
            characterId = home.characterId,
            characterName = home.characterName,
            allianceId = home.allianceId,
            allianceInitial = home.allianceInitial,
            index = index,
        };
        // The scout starts at the city's edge, on the side that faces its goal.
        Map.Put(record, Realm.NextId().objectId, Marches.Toward(home.position, goal, home.radius));
        var scout = new Scout
        {
            Record = record,
            Home = home,
            Owner = owner,
        };
        _scouts.Add(scout);
        return scout;
    }

    private void Go(Scout scout, EScoutState state, Vector2 place, Action arrive)
    {
        // The position must be brought up to date while the old path and start time are still in
        // place, because the new walk begins there.
        var record = Present(scout);
        // If no way is found, the scout goes in a straight line.
        var path = Realm.Ground.FindWay(record.position, place) ?? [record.position, place];
        // A scout that spies stops at the target's edge.
        var target = state == EScoutState.MoveToRecon ? Map.Find(record.targetObjectId) : null;
        // The last point is pulled back from the target's centre towards the point before it. For
        // a target of radius 5 the scout stops 7 units from the centre.
        if (target is not null)
            path[^1] = Marches.Toward(place, path[^2], target.radius + ScoutRadius);
        // The start time belongs to the path set below. Present needs both to match, or the scout
        // would appear at the wrong place.
        scout.Began = Realm.Now;
        record.moveData = new FieldObjectMoveData
        {
            state = EMoveState.Move,
            prevState = record.moveData.state,
            path = path,
            pathIndex = 1,
            targetPosition = path[^1],
            targetObjectId = target?.objectId ?? 0,
            speed = scout.Before?.Speed ?? SpeedOf(scout.Owner),
        };
        SetState(scout, state, Marches.TimeOf(record.moveData), arrive);
    }

    /// <summary>
    /// A neighbour's scout has no observation post behind it and gets a bonus of 0.
    /// </summary>
    private float SpeedOf(Player? owner) =>
        ScoutRules.GetSpeed(
            Realm.Tables,
            Realm.Stats.Of(owner),
            owner is null ? 0 : Realm.Stats.OfBuilding(owner, EBuildingType.ObservationPost, "ScoutMoveSpeedBonus")
        );

    private void SetState(Scout scout, EScoutState state, TimeSpan time, Action next)
    {
        scout.Record.state = state;
        scout.Record.lastStateUpdateTime = Realm.Now.UtcDateTime;
        // Without this, the step that was planned before would still run, and a scout called back
        // on its way would uncover the fog all the same.
        scout.Timer?.Dispose();
        scout.Timer = Realm.After(time, next);
    }

    // Returns the scout's record with its present position.
    private ScoutObjectData Present(Scout scout)
    {
        // The position is written into the scout's own record, and that same record is returned,
        // not a copy. A scout that has stopped keeps its position.
        var move = scout.Record.moveData;
        if (move is { state: EMoveState.Move, path.Count: > 1 })
            Map.Marches.MoveOn(scout.Record, move, scout.Began);
        return scout.Record;
    }

    // Sends the scout's movement and state to all players who see it, and the whole record to its owner. During a login the owner isn't
    // told, since the city may move before the login's first message.
    private void Tell(Scout scout)
    {
        var record = scout.Record;
        if (scout.Owner is { IsOnline: true } owner)
            owner.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { updated = [record] });
        Map.Sight.TellMove(record.objectId, record.moveData, record.position);
        Map.Sight.Tell(
            new UpdateScoutData
            {
                objectId = record.objectId,
                characterName = record.characterName,
                allianceId = record.allianceId,
                allianceInitial = record.allianceInitial,
                state = record.state,
                lastStateUpdateTime = record.lastStateUpdateTime,
                targetObjectType = record.targetObjectType,
                targetObjectId = record.targetObjectId,
            }
        );
    }

    private void Rename(CityData home)
    {
        foreach (var scout in _scouts.Where(one => one.Record.characterId == home.characterId))
        {
            // Scouts whose names already match are skipped, so showing a city again sends nothing
            // to the players.
            var (record, name) = (scout.Record, (home.characterName, home.allianceId, home.allianceInitial));
            if ((record.characterName, record.allianceId, record.allianceInitial) == name)
                continue;
            (record.characterName, record.allianceId, record.allianceInitial) = name;
            Tell(scout);
        }
    }

    private void Dissolve(Scout scout)
    {
        // Runs when the way home ends. From then on Find returns nothing for this index, so the
        // player's next order makes a new scout.
        _scouts.Remove(scout);
        scout.Owner?.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { deleted = [scout.Record.objectId] });
        Map.Remove(scout.Record.objectId);
    }
}
