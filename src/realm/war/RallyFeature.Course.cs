using System.Numerics;

namespace Realm;

/// <summary>
/// A rally from its call to its end. Its army is a march like any other, so `Advance` looks again and again at what the army does.
/// </summary>
internal sealed partial class RallyFeature
{
    // A troop joins a marching rally when it is within this many map units.
    private const float JoinReach = 14;
    private const float ArmyRadius = 6;

    // How many of the nearest allied computer-played neighbours join a rally.
    private const int Helpers = 3;

    // The time until the first helper sets out, and then between one helper and the next.
    private static readonly TimeSpan HelperTime = TimeSpan.FromSeconds(6);

    private DateTime Now => Realm.Now.UtcDateTime;

    /// <summary>Begins a rally with a troop that has just been made in its leader's city.</summary>
    public Rally Found(March leader, FieldObjectData target, TimeSpan wait, ERallyUnitRecommendFlag wanted, long capacity)
    {
        var home = leader.Home;
        var rally = new Rally
        {
            Leader = leader,
            Target = target,
            Errand = Marches.Plan(home, target)!,
            Capacity = capacity,
            DefenderAllianceId = StationFeature.AllianceOf(target),
            TargetNames = NamesOf(target),
            Record = new RallyObjectData
            {
                serverId = home.serverId,
                objectId = Realm.NextId().objectId,
                type = EFieldObjectType.RallyTroop,
                position = home.position,
                radius = ArmyRadius,
                characterId = home.characterId,
                characterName = home.characterName,
                leaderCastleObjectId = home.objectId,
                templeLevel = home.templeLevel,
                targetObjectId = target.objectId,
                allianceId = home.allianceId,
                allianceInitial = home.allianceInitial,
                lastStateUpdateTime = Now,
                startTime = Now,
                readyTime = (int)wait.TotalSeconds,
                unitRecommendFlag = wanted,
                troopData = leader.Troop.troop,
            },
        };
        _rallies.Add(rally);
        Realm.After(LookTime, () => Advance(rally));
        TakeIn(rally, leader);
        Tell(rally, player => new SC_RALLY_UPDATE_ADD { addRallyData = Describe(rally, player) });
        for (var turn = 1; turn <= Helpers; turn++)
            Realm.After(HelperTime * turn, () => CallHelper(rally));
        return rally;
    }

    // Lets a computer-played neighbour's troop join the rally. It fills only a part of the room that is left, so that players find some,
    // too. In a neighbour's rally against a nest, it brings at most half as many soldiers as the nest has, so that the players' soldiers
    // matter.
    private void CallHelper(Rally rally)
    {
        var helper = Map
            .Objects.OfType<CityData>()
            .Where(city => CheckJoin(rally, city, 1) == EResultCS.Success && Realm.People.PlayerOf(city.characterId) is null)
            .Where(city => Realm.Feature<SeasonFeature>().ShareGround(city, rally.Leader.Home))
            .MinBy(city => Vector2.Distance(city.position, rally.Record.position));
        if (!_rallies.Contains(rally) || helper is null || Marches.MakeForNeighbour(helper, rally.Record.position) is not { } march)
            return;
        var soldiers = march.Troop.troop.soldierData;
        var most = (rally.Capacity - rally.Soldiers + Helpers) / (Helpers + 1);
        if (rally is { Leader.Owner: null, Target: MonsterNestData nest })
            most = Math.Min(most, Realm.Feature<BattleFeature>().SoldiersOf(nest) / 2);
        var parts = Shares.Split(
            Math.Min(most, march.Troop.battleData.curSoldierAmount),
            soldiers.ConvertAll(static group => group.amount)
        );
        foreach (var (group, part) in soldiers.Zip(parts))
            group.amount = part;
        Armies.Count(march);
        march.IsOneOff = true;
        Join(rally, march);
    }

    private void Join(Rally rally, March march)
    {
        rally.Following.Add(march);
        Follow(rally, march);
        TellMembers(rally);
    }

    private void Follow(Rally rally, March march)
    {
        Marches.Go(march, PlaceOf(rally), rally.Id);
        Marches.Later(march, Marches.TimeOf(march.Move), Arrive);
        Marches.Tell(march);

        void Arrive()
        {
            if (Vector2.Distance(Marches.Present(march.Troop).position, PlaceOf(rally)) > JoinReach)
                Follow(rally, march);
            else
                TakeIn(rally, march);
            TellMembers(rally);
        }
    }

    private void TakeIn(Rally rally, March march)
    {
        rally.Following.Remove(march);
        rally.Arrived.Add(march);
        Marches.Stand(march, EMoveState.StopNormal);
        march.Move.targetObjectId = rally.Id;
        march.Began = Realm.Now;
        Marches.Stay(march, rally.Id);
        Marches.Tell(march);
        if (rally.Army is { } army)
            Armies.Muster(army);
        if (rally.Army?.Move.state == EMoveState.StopBattle)
            march.Order = null;
    }

    // Moves the rally on, twice a second. With `Realm.After`, rallies also go on for time in which the realm was closed.
    private void Advance(Rally rally)
    {
        if (!_rallies.Contains(rally))
            return;
        Realm.After(LookTime, () => Advance(rally));
        // Troops that were ordered elsewhere, or stopped by an enemy, have left the rally.
        foreach (var gone in rally.Members.Where(member => !IsLoyal(rally, member)).ToList())
            Release(rally, gone);
        if (ReasonToEnd(rally) is { } reason)
        {
            End(rally, reason);
            return;
        }
        FollowNames(rally);
        var record = rally.Record;
        var isDue = rally.Army is null && Now >= rally.Due;
        // A rally with one member ends without a fight, unless that troop fills the whole rally.
        if (isDue && rally.Members.Count() == 1 && rally.Soldiers < rally.Capacity)
            End(rally, ERallyDisperseReason.NoneParticipation);
        else if (isDue && rally.Following.Count == 0)
            SetOut(rally);
        else if (isDue)
            SetState(rally, ERallyStateType.StandBy);
        else if (rally.Army?.Move.state == EMoveState.StopBattle)
            SetState(rally, ERallyStateType.Battle);
        if (_rallies.Contains(rally) && rally.ToldMembers != DigestMembers(rally))
            TellMembers(rally);
    }

    // Tells players of a new name or alliance of the leader or target. When the target now belongs to another alliance, that alliance is
    // told of the rally, and the former one that it is gone.
    private void FollowNames(Rally rally)
    {
        var (record, home) = (rally.Record, rally.Leader.Home);
        rally.Target = Map.Find(rally.Target.objectId)!;
        var defenders = StationFeature.AllianceOf(rally.Target);
        var names = NamesOf(rally.Target);
        if (
            (record.characterName, record.allianceInitial, rally.DefenderAllianceId, rally.TargetNames)
            == (home.characterName, home.allianceInitial, defenders, names)
        )
            return;
        if (rally.DefenderAllianceId != defenders && Realm.Alliances.Find(rally.DefenderAllianceId) is { } former)
            foreach (var player in Realm.Alliances.PlayersOf(former))
                player.Send(new SC_RALLY_UPDATE_DELETE { rallyObjectId = rally.Id, reason = ERallyDisperseReason.ChangeOwnership });
        (record.characterName, record.allianceInitial) = (home.characterName, home.allianceInitial);
        (rally.DefenderAllianceId, rally.TargetNames) = (defenders, names);
        Tell(rally, player => new SC_RALLY_UPDATE { updateRallyData = Describe(rally, player) });
    }

    private string NamesOf(FieldObjectData target)
    {
        var alliance = Realm.Alliances.Find(StationFeature.AllianceOf(target));
        return $"{Marches.NameHolder(target)} {alliance?.Initial} {alliance?.Name}";
    }

    private bool IsLoyal(Rally rally, March member) =>
        Marches.Find(member.Troop.objectId) is not null
        && member.Move.targetObjectId == rally.Id
        && (member.Move.state == EMoveState.Move || member.Troop.stayAt == rally.Id);

    // Returns why the rally has to end; null while it goes on.
    private ERallyDisperseReason? ReasonToEnd(Rally rally)
    {
        var isOnItsWay =
            rally.Army is null || rally.Army.Move is { state: EMoveState.Move } move && move.targetObjectId == rally.Target.objectId;
        if (!rally.Arrived.Contains(rally.Leader))
            return ERallyDisperseReason.UserDisperse;
        if (!isOnItsWay)
            return rally.Army!.Move.state == EMoveState.StopBattle ? Marches.WhyInVain(rally.Errand) : ERallyDisperseReason.BattleEnd;
        if (rally.Record.state == ERallyStateType.Battle)
            return ERallyDisperseReason.BattleEnd;
        return Marches.WhyInVain(rally.Errand, rally.Army is null ? rally.Due : null);
    }

    // Moves a rally that still gathers to the new place of its leader's city.
    private void Relocate(CityData city)
    {
        if (_rallies.Find(rally => rally.Army is null && rally.Leader.Home == city) is not { } rally)
            return;
        rally.Record.position = city.position;
        rally.Following.ToList().ForEach(march => Follow(rally, march));
        Tell(rally, player => new SC_RALLY_UPDATE_ADD { addRallyData = Describe(rally, player) });
    }

    private void SetOut(Rally rally)
    {
        var (leader, record) = (rally.Leader, rally.Record);
        var army = Marches.Make(
            leader.Home,
            rally.Target.position,
            leader.Commanders.ElementAtOrDefault(0),
            leader.Commanders.ElementAtOrDefault(1),
            [],
            rally.Id
        );
        army.Owner = null;
        army.IsOneOff = army.IsRaid = true;
        army.Troop.radius = ArmyRadius;
        army.Rally = rally;
        rally.Army = army;
        Armies.Muster(army);
        record.troopData = army.Troop.troop;
        record.battleData = army.Troop.battleData;
        record.stationData = DescribeMembers(rally);
        Map.Put(record, rally.Id, army.Troop.position);
        Marches.Go(army, rally.Target.position, rally.Target.objectId);
        Tell(rally, _ => new SC_RALLY_UPDATE_MOVEDATA { rallyObjectId = rally.Id, moveData = army.Move });
        SetState(rally, ERallyStateType.Move);
        Map.Sight.Follow(record);
    }

    private void End(Rally rally, ERallyDisperseReason reason)
    {
        _rallies.Remove(rally);
        // Ends the army's fight first, since its losses are shared out among the members.
        if (rally.Army is not null)
            Realm.Feature<BattleFeature>().Withdraw(rally.Army);
        foreach (var member in rally.Members.ToList())
            SendHome(rally, member);
        // Players know whose army it is from the rally's data, so the army is removed right after that.
        Tell(rally, _ => new SC_RALLY_UPDATE_DELETE { rallyObjectId = rally.Id, reason = reason });
        if (rally.Army is not null)
            Marches.Dissolve(rally.Army);
    }

    private void SendHome(Rally rally, March member)
    {
        // Shows the troop at the rally's place first, so that players see it leave from there. While the rally gathers, that is before the
        // city's gate.
        if (rally.Arrived.Contains(member))
        {
            var gate = rally.Army is null ? rally.Leader.Home.radius : 0;
            member.Troop.position = Marches.Toward(PlaceOf(rally), member.Home.position, gate);
            Marches.Stand(member, EMoveState.StopNormal);
            Map.Sight.Follow(member.Troop);
            Marches.Tell(member);
        }
        Release(rally, member);
        Marches.GoHome(member, member.IsDefeated ? EMoveState.DeathMove : EMoveState.Move);
    }

    private static void Release(Rally rally, March member)
    {
        rally.Following.Remove(member);
        if (!rally.Arrived.Remove(member) || rally.Army is not { } army)
            return;
        Armies.Count(member);
        Armies.Muster(army);
    }
}
