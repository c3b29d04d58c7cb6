/*
 * Answers players' rally requests and holds the list of rallies that the whole class shares.
 * `Begin` connects each request to a method that returns an `EResultCS`, which is sent back as the
 * answer. A rally begins in `Start`, or in `Resume` after a restart, and both hand the leader's
 * march to `Found`. Other troops pass `CheckJoin` and enter through `Join`, either new from
 * `Muster` or already in the field. Checks come before payment, and payment before a troop is made
 * or gets a new order, so a refused request leaves no troop behind.
 */
using System.Numerics;
using DataCenter;

namespace Realm;

/// <summary>Handles players' requests about rallies.</summary>
internal sealed partial class RallyFeature : Feature
{
    private static readonly TimeSpan LookTime = TimeSpan.FromSeconds(0.5);

    /// <summary>
    /// Loops that may end a rally go over a copy, since changing the list while it is enumerated
    /// throws.
    /// </summary>
    private readonly List<Rally> _rallies = [];

    /// <summary>
    /// This is a view of the live list, not a copy, so rallies must not begin or end while a caller
    /// enumerates it.
    /// </summary>
    public IReadOnlyList<Rally> All => _rallies;

    private MapFeature Map => Realm.Feature<MapFeature>();
    private Marches Marches => Map.Marches;
    private MarchFeature Orders => Realm.Feature<MarchFeature>();

    /// <summary>
    /// Each handler runs while its answer is being built, so messages that it sends itself go out
    /// before the result. After `Expel`, for example, the new member list is sent first and
    /// `SC_RALLY_DEPORT` second.
    /// </summary>
    protected override void Begin()
    {
        On<CS_RALLY_GET_LIST>((player, _) => TellList(player));
        On<CS_RALLY_START>((player, message) => player.Send(new SC_RALLY_START { result = Start(player, message) }));
        On<CS_RALLY_PARTICIPATION>((player, message) => player.Send(new SC_RALLY_PARTICIPATION { result = JoinFromHome(player, message) }));
        On<CS_RALLY_PARTICIPATION_TROOP>(
            (player, message) => player.Send(new SC_RALLY_PARTICIPATION_TROOP { result = JoinFromField(player, message) })
        );
        On<CS_RALLY_DISPERSE>((player, message) => player.Send(new SC_RALLY_DISPERSE { result = Disperse(player, message.rallyObjectId) }));
        On<CS_RALLY_UNJOIN>((player, message) => player.Send(new SC_RALLY_UNJOIN { result = Withdraw(player, message.unjoinObjectId) }));
        On<CS_RALLY_DEPORT>((player, message) => player.Send(new SC_RALLY_DEPORT { result = Expel(player, message) }));
        On<CS_RALLY_CHANGE_UNITRECOMMAND>(
            (player, message) => player.Send(new SC_RALLY_CHANGE_UNITRECOMMAND { result = Recommend(player, message) })
        );
        // Makes the rallies without an army set out at once. `Concerns` also accepts the defending
        // side, so this includes rallies against the player's own alliance.
        Command(
            "RallyMoveStart",
            (Player player) => _rallies.FindAll(rally => rally.Army is null && Concerns(rally, player)).ForEach(SetOut)
        );
        Realm.Alliances.Welcoming += (player, _) => TellList(player);
        Realm.Alliances.Left += (_, characterId, _) => Dismiss(characterId);
        Realm.Feature<BattleFeature>().Ended += ReportSpoils;
        Map.CityMoved += Relocate;
    }

    public Rally? Find(long id) => _rallies.Find(rally => rally.Id == id);

    /// <summary>Ends the rallies for which `isOver` is true, when the war of kingdoms is over.</summary>
    public void EndAll(Func<Rally, bool> isOver)
    {
        foreach (var rally in _rallies.Where(isOver).ToList())
            End(rally, ERallyDisperseReason.TargetNotSuitableStateRallyTarget);
    }

    /// <summary>
    /// Counts only rallies of the given alliance. Another alliance's rally against the same object
    /// doesn't matter.
    /// </summary>
    public bool IsTarget(FieldObjectData one, long allianceId) =>
        _rallies.Exists(rally => rally.Target.objectId == one.objectId && rally.Record.allianceId == allianceId);

    /// <summary>Returns the rally that the troop is in; null when it is in none, has left it, or the rally is about to end.</summary>
    public Rally? Of(March march) =>
        _rallies.Find(rally => rally.Members.Contains(march) && IsLoyal(rally, march) && ReasonToEnd(rally) is null);

    /// <summary>
    /// Restores a rally after the realm's start. The leader's troop calls it again, and the other players' troops join it again. A
    /// computer-played neighbour, whose troop isn't saved, calls it again with a new one.
    /// </summary>
    public void Resume(March march, FieldObjectData target, TroopAway kept)
    {
        var isLeader = march.Home.characterId == kept.RallyLeaderId;
        // Looks for the leader, not for a rally id. This works because `CheckStart` allows a
        // player only one rally at a time.
        var rally = _rallies.Find(rally => rally.Record.characterId == kept.RallyLeaderId);
        // A follower whose rally isn't there yet can only bring it back if `LeaderFor` makes a new
        // leader. Otherwise its march goes home below, so a leader's own march has to be resumed
        // before its followers.
        if (rally is null && (isLeader ? march : LeaderFor(target, kept.RallyLeaderId)) is { } leader)
        {
            // Leaves enough time for all helpers to join.
            var least = HelperTime * (Helpers + 1);
            // If `least` were 3 minutes, a rally due in 10 minutes would still wait 10, and one
            // due in 1 minute or already overdue would wait 3.
            var wait = kept.RallyDue - Now is { } left && left > least ? left : least;
            // The saved capacity is preferred. Without one it is calculated from the owner of the
            // resumed march, who must then be a player.
            rally = Found(leader, target, wait, kept.RallyWants, kept.RallyCapacity ?? CapacityOf(march.Owner!, target));
        }
        if (rally is null)
            Marches.GoHome(march);
        else if (!isLeader)
            Join(rally, march);
    }

    // Makes a troop with which a computer-played neighbour leads a rally. Returns null when the neighbour can't send one. Against a nest it
    // has no more soldiers than the nest, so that the players' soldiers matter.
    private March? LeaderFor(FieldObjectData target, long neighbourId)
    {
        var most = target is MonsterNestData nest ? Realm.Feature<BattleFeature>().SoldiersOf(nest) : long.MaxValue;
        if (
            Map.Find(Realm.People.NeighbourOf(neighbourId)?.CityId ?? 0) is not CityData home
            || Marches.MakeForNeighbour(home, home.position, most, wasOut: true) is not { } leader
        )
            return null;
        leader.IsOneOff = true;
        return leader;
    }

    /// <summary>
    /// Everything that can be refused without cost is checked before `Muster`, which takes the
    /// price. The capacity found here is handed to `Found` and stays with the rally.
    /// </summary>
    private EResultCS Start(Player player, CS_RALLY_START message)
    {
        var soldiers = MarchFeature.ByKind(message.soldierList);
        if (Map.Find(message.targetObjectId) is not { } target)
            return EResultCS.FailedTroopMoveInvalidTarget;
        var result = CheckStart(player, target, message.readyTime);
        if (result != EResultCS.Success)
            return result;
        var capacity = CapacityOf(player, target);
        if (soldiers.Sum(static group => group.amount) > capacity)
            return EResultCS.FailedNotStartRallyTroopOver;
        var home = Map.CityOf(player).position;
        // `Muster` overwrites `result`, so when it returns null the reason for the refusal is what
        // the player gets.
        if (Muster(player, message.commanderId, message.subCommanderId, soldiers, target, home, start: null, out result) is { } leader)
            Found(leader, target, TimeSpan.FromMinutes(message.readyTime), message.unitRecommendFlag, capacity);
        return result;
    }

    /// <summary>
    /// Returns the first reason against a rally, or else whatever `CheckAttack` decides about
    /// attacking the target.
    /// </summary>
    private EResultCS CheckStart(Player player, FieldObjectData target, int minutes)
    {
        var home = Map.CityOf(player);
        // The waiting time comes from the player's message, so only the minutes listed in the
        // table are accepted.
        if (home.allianceId == 0 || Realm.Tables.RallyBasic.RallyReadyMinuteList.All(row => row.Minute != minutes))
            return EResultCS.FailedUnknownReason;
        if (Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.Castle) < 1)
            return EResultCS.FailedRallyStartNeedsBuilding;
        // The target also needs a summary, because `Describe` later uses it without a test for
        // null.
        if (
            !Realm.Tables.FieldObjectBasic.DataList.Any(row => row.Type == target.type && row.IsRallyTarget)
            || Marches.Summarize(target) is null
        )
            return EResultCS.FailedNotRallyTarget;
        // The city's alliance isn't 0 here, so a target whose alliance id is 0 can't count as an
        // ally.
        if (StationFeature.AllianceOf(target) == home.allianceId)
            return EResultCS.FailedAttackAndRallyTargetAlly;
        if (Marches.FindWay(home, home.position, target.position) is null)
            return EResultCS.FailedActionNoPass;
        // An alliance can have one rally against a target, and a player can lead one rally at a
        // time.
        var isBegun = IsTarget(target, home.allianceId) || _rallies.Exists(rally => rally.Leader.Owner == player);
        return isBegun ? EResultCS.FailedNotAlreadyRallyStart : Realm.Feature<SiegeFeature>().CheckAttack(player, target);
    }

    private EResultCS JoinFromHome(Player player, CS_RALLY_PARTICIPATION message)
    {
        var soldiers = MarchFeature.ByKind(message.soldierList);
        var rally = Find(message.rallyObjectId);
        // `rally` may be null here. `CheckJoin` refuses that, so the code after the test for
        // `Success` can rely on it.
        var result = CheckJoin(rally, Map.CityOf(player), soldiers.Sum(static group => group.amount));
        // The price is that of attacking the rally's target, but the troop marches to the rally's
        // place.
        if (
            result == EResultCS.Success
            && Muster(player, message.commanderId, message.subCommanderId, soldiers, rally!.Target, PlaceOf(rally), rally.Due, out result)
                is { } march
        )
            Join(rally, march);
        return result;
    }

    private EResultCS JoinFromField(Player player, CS_RALLY_PARTICIPATION_TROOP message)
    {
        if (Marches.Find(message.troopObjectId) is not { IsDefeated: false, Troop: var troop } march || march.Owner != player)
            return EResultCS.FailedTroopMoveNotMyTroop;
        // Looks through all rallies, while `CheckJoin` looks only for a troop from the same city
        // in the rally to be joined.
        if (_rallies.Exists(other => other.Members.Contains(march)))
            return EResultCS.FailedRallyDuplicationJoin;
        var rally = Find(message.rallyObjectId);
        var result = CheckJoin(rally, march.Home, troop.battleData.curSoldierAmount);
        if (result != EResultCS.Success)
            return result;
        // The march keeps its old order until the new one is paid for, so a refusal leaves it as
        // it was.
        result = Orders.Pay(player, rally!.Target.objectId, troop, out var order, rally.Due);
        if (result != EResultCS.Success)
            return result;
        order.Reason = EActionPointUseReason.Rally;
        Marches.ReplaceOrder(march, order);
        Join(rally, march);
        return result;
    }

    /// <summary>
    /// A rally takes one troop from each city, and none once it is in `StandBy`. The capacity may
    /// be reached but not exceeded: with 90,000 of 100,000 soldiers, 10,000 more can join and
    /// 10,001 can't.
    /// </summary>
    private static EResultCS CheckJoin(Rally? rally, CityData home, long soldiers)
    {
        if (rally is null || rally.Record.allianceId != home.allianceId)
            return EResultCS.FailedNotRallyObject;
        if (rally.Record.state == ERallyStateType.StandBy)
            return EResultCS.FailedNotJoinRallyStandBy;
        if (rally.Members.Any(member => member.Home == home))
            return EResultCS.FailedRallyDuplicationJoin;
        return rally.Soldiers + soldiers > rally.Capacity ? EResultCS.FailedNotJoinRallyTroopFull : EResultCS.Success;
    }

    // Makes a troop for a rally, takes the price of attacking the target, and sends the troop to `meeting`. `start` is when a rally that
    // has been called already sets out. Returns null when the order is refused, with the reason in `result`.
    private March? Muster(
        Player player,
        int commanderId,
        int subCommanderId,
        List<SoldierData> soldiers,
        FieldObjectData target,
        Vector2 meeting,
        DateTime? start,
        out EResultCS result
    )
    {
        result = Orders.CheckTroop(player, commanderId, subCommanderId, soldiers);
        if (result != EResultCS.Success)
            return null;
        result = Orders.Pay(player, target.objectId, commanderId, subCommanderId, npcKillCount: 0, out var order, start);
        if (result != EResultCS.Success)
            return null;
        // The march gets only the position of the meeting place. What it will attack, and what was
        // paid for, is in `order`, which is attached afterwards.
        var march = Orders.Muster(player, commanderId, subCommanderId, soldiers, new MoveTargetData { targetPosition = meeting });
        order.Reason = EActionPointUseReason.Rally;
        march.Order = order;
        return march;
    }

    private EResultCS Disperse(Player player, long rallyId)
    {
        // The leader can do this whether or not the army has set out, unlike `Expel`.
        if (LedBy(player, rallyId) is not { } rally)
            return EResultCS.FailedNotRallyObject;
        End(rally, ERallyDisperseReason.UserDisperse);
        return EResultCS.Success;
    }

    private EResultCS Withdraw(Player player, long troopId)
    {
        var march = Marches.Find(troopId);
        // An unknown troop has no owner, so it fails the first test. The leader's own troop is
        // left out, because the leader ends the rally with `Disperse` instead.
        if (march?.Owner != player || _rallies.Find(one => one.Leader != march && one.Members.Contains(march)) is not { } rally)
            return EResultCS.FailedRallyNotParticipating;
        // `TellMembers` counts the soldiers at the moment it is called, so it has to come after
        // `SendHome`.
        SendHome(rally, march);
        TellMembers(rally);
        return EResultCS.Success;
    }

    private EResultCS Expel(Player player, CS_RALLY_DEPORT message)
    {
        var march = Marches.Find(message.deportObjectId);
        // Members can be expelled only until the rally has an army, and the leader's own troop
        // can't be.
        if (
            LedBy(player, message.rallyObjectId) is not { Army: null } rally
            || march is null
            || march == rally.Leader
            || !rally.Members.Contains(march)
        )
            return EResultCS.FailedNotRallyJoinUserExpel;
        SendHome(rally, march);
        TellMembers(rally);
        return EResultCS.Success;
    }

    // Removes a character who has left the alliance from its rallies, and ends the rally that the character leads.
    private void Dismiss(long characterId)
    {
        // Goes over a copy because `End` can change the list. A character who isn't in a rally
        // gives null, which matches neither branch.
        foreach (var rally in _rallies.ToList())
        {
            var member = rally.Members.FirstOrDefault(one => one.Troop.characterId == characterId);
            if (member == rally.Leader)
                End(rally, ERallyDisperseReason.NoneAlliance);
            else if (member is not null)
                SendHome(rally, member);
        }
    }

    private EResultCS Recommend(Player player, CS_RALLY_CHANGE_UNITRECOMMAND message)
    {
        if (LedBy(player, message.rallyObjectId) is not { } rally)
            return EResultCS.FailedNotRallyObject;
        // Goes into the record as well as the message, so that players who ask for the list later
        // see the same flag.
        rally.Record.unitRecommendFlag = message.unitRecommendFlag;
        Tell(rally, _ => new SC_RALLY_UPDATE_UNITRECOMMAND { rallyObjectId = rally.Id, unitRecommendFlag = message.unitRecommendFlag });
        return EResultCS.Success;
    }

    private Vector2 PlaceOf(Rally rally) => Marches.Present(rally.Record).position;

    /// <summary>
    /// Gives null both for an unknown rally and for one that someone else leads, so callers refuse
    /// both alike. A leader without an owner never matches a player.
    /// </summary>
    private Rally? LedBy(Player player, long rallyId) => Find(rallyId) is { } rally && rally.Leader.Owner == player ? rally : null;

    /// <summary>
    /// The smaller of the leader's own amount and the target's limit counts. With 100,000 from the
    /// formula and a limit of 60,000 the result is 60,000; without a limit it is 100,000.
    /// </summary>
    private long CapacityOf(Player leader, FieldObjectData target)
    {
        var castle = (long)Realm.Stats.Formula(leader, "TotalRallyTroopUnitAmount").GetResult();
        return Math.Min(castle, LimitOf(target) ?? castle);
    }

    // Returns how many soldiers a rally against the target may have; null for no limit. For cracks and passes it depends on their level.
    private long? LimitOf(FieldObjectData target)
    {
        // Targets without a conquest row are looked up with level 0.
        var level = ConquestRow.Of(Realm.Tables, target)?.Level ?? 0;
        return Realm.Tables.RallyBasic.LimitOf(target.type, level);
    }
}
