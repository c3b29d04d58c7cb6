using System.Numerics;
using OBase.Network;

namespace Realm;

/// <summary>Begins and ends fights, and sends them to the players who can see them.</summary>
internal sealed partial class BattleFeature : Feature, IArena
{
    // The rage with which a side begins its fights. It is high enough for a commander's skill even in a short fight.
    public const int FirstRage = 400;

    // How long a beaten troop or monster stays visible.
    private static readonly TimeSpan LastLook = TimeSpan.FromSeconds(0.8);

    // How long a winner stands still before it goes on.
    private static readonly TimeSpan RestTime = TimeSpan.FromSeconds(2.3);

    private readonly Dictionary<long, Fighter> _fighters = [];

    /// <summary>Raised once for each fight of at least one round, after loot and experience have been given.</summary>
    public event Action<BattleRecord>? Ended;

    /// <summary>Raised after each round of each fight.</summary>
    public event Action<Fight>? RoundPlayed;

    private MapFeature Map => Realm.Feature<MapFeature>();
    private Marches Marches => Map.Marches;
    private SiegeFeature Sieges => Realm.Feature<SiegeFeature>();

    protected override void Begin()
    {
        Marches.OnArrival<NPCData>(AttackMonster);
        Marches.OnArrival<RallyNPCData>((march, monster) => Engage(march, MonsterOf(monster, monster.troop, LeaderOf(monster))));
        Marches.OnArrival<RaidBossData>((march, boss) => Engage(march, MonsterOf(boss, boss.troop, LeaderOf(boss))));
        Marches.OnArrival<MonsterNestData>(AttackNest);
        Marches.OnArrival<UserTroopData>(AttackTroop);
        Marches.OnArrival<RallyObjectData>((march, rally) => Marches.Find(rally.objectId) is { } army && AttackTroop(march, army.Troop));
        Marches.OnArrival<GatherObjectData>(AttackGatherer);
        Marches.OnArrival<CityData>(AttackCity);
        foreach (var neighbour in Realm.People.Neighbours.Where(one => one.BurntAt + 2 * FireTime > Realm.Now.UtcDateTime))
            Burn(neighbour);
        AddCommands();
    }

    public bool IsFighting(FieldObjectData one) => _fighters.ContainsKey(one.objectId);

    public bool Attacks(March march, long targetId) => AttackBy(march)?.Defender.Id == targetId;

    /// <summary>Makes the troop attack a defender that it has reached. Returns false when one of them has no soldiers left.</summary>
    public bool Engage(March march, Fighter defender)
    {
        var attacker = FighterOf(march, march.Troop);
        defender = _fighters.GetValueOrDefault(defender.Id, defender);
        if (attacker.IsBeaten || defender.IsBeaten)
            return false;
        Marches.Stand(march, EMoveState.StopBattle);
        march.Members.ForEach(static member => member.Order = null);
        if (attacker.Fights.Exists(fight => fight.OpponentOf(attacker) == defender))
            return true;
        var fight = new Fight(Realm, this, attacker, defender) { Began = march.Before?.Since ?? Realm.Now, LastLook = TimeSpan.Zero };
        Join(attacker, fight);
        Join(defender, fight);
        fight.Start();
        return true;
    }

    /// <summary>Ends all fights of the troop. Other troops' fights against the same defender go on.</summary>
    public void Withdraw(March march)
    {
        if (FighterOf(march) is { } fighter && fighter.March == march)
            EndAll(fighter);
    }

    /// <summary>
    /// Returns the side on which the troop fights: the troop itself, its rally's army or the place that it defends. Null when it isn't
    /// fighting.
    /// </summary>
    public Fighter? FighterOf(March march) =>
        _fighters.GetValueOrDefault(march.Troop.objectId) ?? _fighters.GetValueOrDefault(march.Troop.stayAt);

    /// <summary>The fight that the troop has begun; null for none.</summary>
    public Fight? AttackBy(March march) => FighterOf(march)?.Fights.Find(fight => fight.Attacker.March == march);

    /// <summary>Returns how many soldiers a monster would have without the fights that still go on.</summary>
    public long WholeOf(FieldObjectData monster) =>
        monster.battleData.curSoldierAmount
        + (_fighters.GetValueOrDefault(monster.objectId) is { } fighter ? fighter.Fights.Sum(fight => fight.TollOf(fighter).Lost) : 0);

    /// <summary>
    /// Ends all fights of the loser when `fight` has a winner. A beaten troop goes home; a beaten monster stays visible for a moment and is
    /// removed.
    /// </summary>
    public void Decide(Fight fight)
    {
        var winner = fight.Winner!;
        var loser = fight.OpponentOf(winner);
        TellVictory(winner, loser);
        // A city that others still defend isn't reported as beaten, only the guest's troop that has lost.
        var beaten = loser.Shown is CityData && HoldsOut(loser) ? loser.March?.Troop.objectId : loser.Id;
        if (beaten is { } id)
            Tell(loser, new SC_FIELD_OBJECT_BATTLE_LOSE { targetIds = [new ObjectIdType(id)] });
        var isGone = loser.CharacterId == 0 && !SiegeFeature.IsStronghold(loser.Shown);
        if (isGone)
            Map.Sight.Show(loser.Shown);
        EndAll(loser);
        if (loser.March is { } march)
            Marches.Later(march, loser.IsSheltered ? TimeSpan.Zero : LastLook, () => Marches.GoHome(march, EMoveState.DeathMove));
        if (!isGone)
            return;
        Map.Replace(loser.Shown);
        Realm.After(LastLook, () => Map.Sight.Hide(loser.Shown));
    }

    public void Played(Fight fight) => RoundPlayed?.Invoke(fight);

    /// <summary>
    /// Sends a side's soldiers and rage to all who see it. Its owners get their troops' whole records, since their clients ignore anything
    /// less.
    /// </summary>
    public void Show(Fighter one)
    {
        if (one.March is { Rally: not null } army)
            Armies.Muster(army);
        foreach (var march in one.March?.Members ?? [])
        {
            Armies.Count(march);
            march.Owner?.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { updated = [Marches.Present(march.Troop)] });
            // Allies also see each troop in a rally's army or in a place, so they are sent its soldiers too.
            if (march.Troop != one.Shown)
                Map.Sight.Tell(SoldiersOf(march.Troop, march.Troop.troop));
        }
        List<FieldObjectUpdateData> changes = [new UpdateTroopBattleData { objectId = one.Id, battleData = one.Battle }];
        if (TroopOf(one.Shown) is { } troop)
            changes.Add(SoldiersOf(one.Shown, troop));
        Map.Sight.Tell(
            one.Id,
            new SC_UPDATE_FIELD_OBJECT_OPTIMIZED { updatedOptimized = [.. changes] },
            one.March is null ? one.Owner : null
        );
    }

    public void Tell(Fighter about, INetworkSerializable message) => Map.Sight.Tell(about.Id, message, about.Owner);

    private static UpdateTroopSoldierData SoldiersOf(FieldObjectData one, TroopData troop) =>
        new()
        {
            objectId = one.objectId,
            soldierData = troop.soldierData,
            radius = one.radius,
            battleRange = troop.troopBattleRange,
        };

    private static TroopData? TroopOf(FieldObjectData one) =>
        one switch
        {
            UserTroopData troop => troop.troop,
            NPCData monster => monster.troop,
            RallyNPCData monster => monster.troop,
            RaidBossData boss => boss.troop,
            _ => null,
        };

    // Tells clients who has won. They celebrate when they hear of a beaten city, so only its attackers are told of that. A city has won
    // only when its last attacker is gone.
    private void TellVictory(Fighter winner, Fighter loser)
    {
        if (winner is { Shown: CityData, Fights.Count: > 1 })
            return;
        var id = new ObjectIdType(winner.Id);
        if (winner.Owner is null || loser.Shown is not CityData city || HoldsOut(loser))
        {
            Tell(winner, new SC_FIELD_OBJECT_BATTLE_WIN { winObjectId = id });
            return;
        }
        foreach (var owner in winner.March!.Members.Select(static member => member.Owner).OfType<Player>())
            owner.Send(
                new SC_FIELD_OBJECT_BATTLE_WIN_CITY
                {
                    winObjectId = id,
                    targetCharacterName = city.characterName,
                    targetAllianceInitial = city.allianceInitial,
                }
            );
    }

    private Fighter FighterOf(March march, FieldObjectData shown) =>
        _fighters.GetValueOrDefault(shown.objectId)
        ?? new Fighter(Realm, shown, march.Troop.troop.soldierData)
        {
            March = march,
            Owner = march.Members.FirstOrDefault()?.Owner,
            CharacterId = march.Troop.characterId,
        };

    private void Join(Fighter one, Fight fight)
    {
        // Players lose power in fights, and may have gained some since their troops set out.
        foreach (var owner in (one.March?.Members ?? []).Select(static member => member.Owner).OfType<Player>())
            Realm.Feature<ProfileFeature>().NotePower(owner);
        one.Fights.Add(fight);
        if (_fighters.TryAdd(one.Id, one) && one.Commanders.Count > 0)
            one.Battle.ragePoint = FirstRage;
        Face(one);
    }

    private void Face(Fighter one)
    {
        one.Face();
        if (one.Fights.Count == 0)
            one.Battle.ragePoint = 0;
        Show(one);
    }

    // Ends all fights of one side, first the one that has a winner.
    private void EndAll(Fighter leaving)
    {
        foreach (var fight in leaving.Fights.OrderBy(static fight => fight.Winner is null).ToArray())
        {
            fight.Stop();
            var other = fight.OpponentOf(leaving);
            Part(leaving, fight);
            Part(other, fight);
            Settle(fight);
            if (other.March is not { } march || other.Shown != march.Troop)
                continue;
            if (fight.Attacker == other)
                march.Then = PlanAfter(march, fight.Defender);
            if (other.Fights.Count == 0)
                Rest(march, fight);
        }
    }

    private void Part(Fighter one, Fight fight)
    {
        one.Fights.Remove(fight);
        // The next rally against a nest meets all of its soldiers again.
        if (one is { Shown: MonsterNestData, Fights.Count: 0, IsBeaten: false })
            one.Battle.curSoldierAmount = one.Battle.maxSoldierAmount;
        Face(one);
        if (one.Fights.Count > 0)
            return;
        _fighters.Remove(one.Id);
        // A place shows the soldiers of the troop in it only while that troop fights.
        if (one.IsSheltered)
            one.Shown.battleData = new FieldObjectBattleData();
    }

    // Lets a troop stand still after its last fight, and then sends it on to `march.Then`.
    private void Rest(March march, Fight fight)
    {
        Marches.Stand(march, EMoveState.StopNormal);
        Marches.Tell(march);
        // A rally ends as soon as its army stands still. So the army goes on without a rest to attack the place's other defenders.
        var restTime = march.Rally is not null && HoldsOut(fight.Defender) ? TimeSpan.Zero : RestTime;
        if (march.Then is var (place, targetId))
            Marches.Later(march, restTime, () => GoOn(march, place, targetId));
    }

    // Returns where the troop goes on to after its fight; null when it stays.
    private (Vector2, long)? PlanAfter(March march, Fighter defender)
    {
        var target = defender.Shown;
        if (HoldsOut(defender) || SiegeFeature.IsStronghold(target))
            return (target.position, target.objectId);
        return march is { Owner: not null, StaysAfterFight: true } && target is not CityData ? null : HomeOf(march);
    }

    // Whether others defend the place when this defender is beaten: its own soldiers, or a troop that has come to stay there meanwhile.
    private bool HoldsOut(Fighter defender) => defender.IsSheltered || Sieges.DefenderOf(defender.Shown) is not null;

    private static (Vector2, long) HomeOf(March march) => (march.Home.position, march.Home.objectId);

    // Stops a troop that is attacked, and notes where it goes on to afterwards. A computer-played neighbour's troop then goes home.
    private void Interrupt(March march, March attacker)
    {
        if (march.Owner is null)
            march.Then = HomeOf(march);
        else if (march.Move.state == EMoveState.Move && march.Move.targetObjectId == attacker.Troop.objectId)
            march.Then = march.StaysAfterFight ? null : HomeOf(march);
        else if (march.Move.state == EMoveState.Move)
            march.Then = (march.Move.targetPosition, march.Move.targetObjectId);
        Marches.Stand(march, EMoveState.StopBattle);
        Marches.Tell(march);
    }

    private void GoOn(March march, FieldObjectData target) => GoOn(march, target.position, target.objectId);

    private void GoOn(March march, Vector2 place, long targetId)
    {
        Marches.Go(march, place, targetId);
        Marches.Tell(march);
    }
}
