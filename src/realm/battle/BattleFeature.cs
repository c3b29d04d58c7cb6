using System.Numerics;
using NetworkMessage;
using OBase.Network;

namespace Realm;

/// <summary>Begins and ends fights, and shows them to who looks.</summary>
internal sealed partial class BattleFeature : Feature, IArena
{
    // So that even a short fight has its skill.
    public const int FirstRage = 400;

    // So long the fallen are seen, and a winner stands before it goes on.
    private static readonly TimeSpan LastLook = TimeSpan.FromSeconds(0.8);
    private static readonly TimeSpan Breath = TimeSpan.FromSeconds(2.3);

    private readonly Dictionary<long, Fighter> _fighters = [];

    /// <summary>Once for each fight, after loot and experience have been given.</summary>
    public event Action<BattleRecord>? Ended;

    /// <summary>After each round of each fight.</summary>
    public event Action<Fight>? RoundPlayed;

    private MapFeature Map => Realm.Feature<MapFeature>();
    private Marches Marches => Map.Marches;

    protected override void Begin()
    {
        Marches.OnArrival<NPCData>(AttackMonster);
        Marches.OnArrival<RallyNPCData>((march, monster) => Engage(march, MonsterOf(monster, monster.troop, LeaderOf(monster))));
        Marches.OnArrival<RaidBossData>((march, boss) => Engage(march, MonsterOf(boss, boss.troop, LeaderOf(boss))));
        Marches.OnArrival<MonsterNestData>(AttackNest);
        Marches.OnArrival<UserTroopData>(AttackTroop);
        Marches.OnArrival<GatherObjectData>(AttackGatherer);
        Marches.OnArrival<CityData>(AttackCity);
        foreach (var neighbour in Realm.People.Neighbours.Where(one => one.BurntAt + 2 * FireTime > Realm.Now.UtcDateTime))
            Burn(neighbour);
        AddCommands();
    }

    public bool IsFighting(FieldObjectData one) => _fighters.ContainsKey(one.objectId);

    public bool Attacks(March march, long targetId) => AttackBy(march)?.Defender.Id == targetId;

    /// <summary>The troop, which stands before the defender, attacks it. False when one of them has nobody left.</summary>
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

    /// <summary>The troop leaves all its fights. Those of others against the same defender go on.</summary>
    public void Withdraw(March march)
    {
        if (FighterOf(march) is { } fighter && fighter.March == march)
            EndAll(fighter);
    }

    /// <summary>The side on which the troop fights: itself, its rally's army or the place that it defends. Null when nobody fights it.</summary>
    public Fighter? FighterOf(March march) =>
        _fighters.GetValueOrDefault(march.Troop.objectId) ?? _fighters.GetValueOrDefault(march.Troop.stayAt);

    /// <summary>The fight that the troop has begun; null for none.</summary>
    public Fight? AttackBy(March march) => FighterOf(march)?.Fights.Find(fight => fight.Attacker.March == march);

    /// <summary>How many a monster has without the fights that still go on.</summary>
    public long WholeOf(FieldObjectData monster) =>
        monster.battleData.curSoldierAmount
        + (_fighters.GetValueOrDefault(monster.objectId) is { } fighter ? fighter.Fights.Sum(fight => fight.TollOf(fighter).Lost) : 0);

    /// <summary>The fight has a winner: the loser is out of all its fights, and falls or limps home. The fallen are only seen for a moment longer.</summary>
    public void Decide(Fight fight)
    {
        var winner = fight.Winner!;
        var loser = fight.OpponentOf(winner);
        TellVictory(winner, loser);
        // A city whose guest is beaten still has its own soldiers.
        var beaten = loser is { IsSheltered: true, Shown: CityData } ? loser.March!.Troop.objectId : loser.Id;
        Tell(loser, new SC_FIELD_OBJECT_BATTLE_LOSE { targetIds = [new ObjectIdType(beaten)] });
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

    /// <summary>Tells of a side's soldiers and rage. Its owners' clients take nothing but the whole records of their troops.</summary>
    public void Show(Fighter one)
    {
        if (one.March is { Rally: not null } army)
            Armies.Muster(army);
        foreach (var march in one.March?.Members ?? [])
        {
            Armies.Count(march);
            march.Owner?.Send(new SC_CHANGE_CHARACTER_OBJECT_DATA { updated = [Marches.Present(march.Troop)] });
            // Allies also see the troops behind a rally's army or in a place.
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

    // Whoever hears of a beaten city celebrates it, so only the winners do. A city has held when nobody attacks it any more.
    private void TellVictory(Fighter winner, Fighter loser)
    {
        if (winner is { Shown: CityData, Fights.Count: > 1 })
            return;
        var id = new ObjectIdType(winner.Id);
        if (winner.Owner is null || loser is not { Shown: CityData city, IsSheltered: false })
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

    // The one that has a winner comes first.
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
        // Whoever rallies against a nest next meets all of its soldiers.
        if (one is { Shown: MonsterNestData, Fights.Count: 0, IsBeaten: false })
            one.Battle.curSoldierAmount = one.Battle.maxSoldierAmount;
        Face(one);
        if (one.Fights.Count > 0)
            return;
        _fighters.Remove(one.Id);
        // A place shows the numbers of the troop in it only while they fight.
        if (one.IsSheltered)
            one.Shown.battleData = new FieldObjectBattleData();
    }

    // What a troop does whose last fight is over.
    private void Rest(March march, Fight fight)
    {
        Marches.Stand(march, EMoveState.StopNormal);
        Marches.Tell(march);
        // A rally whose army stands idle is over, so that takes no breath.
        var breath = march.Rally is not null && fight.Defender.IsSheltered ? TimeSpan.Zero : Breath;
        if (march.Then is var (place, targetId))
            Marches.Later(march, breath, () => GoOn(march, place, targetId));
    }

    // Where a troop goes when it has fought whom it was sent against; null to stay there.
    private static (Vector2, long)? PlanAfter(March march, Fighter defender)
    {
        var target = defender.Shown;
        // The place itself is still to be taken.
        if (defender.IsSheltered || SiegeFeature.IsStronghold(target))
            return (target.position, target.objectId);
        return march is { Owner: not null, StaysAfterFight: true } && target is not CityData ? null : HomeOf(march);
    }

    private static (Vector2, long) HomeOf(March march) => (march.Home.position, march.Home.objectId);

    // Whoever is fallen upon goes on afterwards with what he was about. Neighbours have had enough.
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
