using System.Numerics;
using DataCenter;

namespace Realm;

/// <summary>Whom a troop fights at each kind of target, and how it catches one that moves.</summary>
internal sealed partial class BattleFeature
{
    private static readonly TimeSpan PursuitStep = TimeSpan.FromSeconds(1);

    // The widest gap between two troops' edges across which they can fight, in map units.
    private const float Reach = 6;

    public static bool AreEnemies(UserTroopData troop, long characterId, long allianceId) =>
        troop.characterId != characterId && (allianceId == 0 || troop.allianceId != allianceId);

    /// <summary>Returns the fighter for a monster.</summary>
    public Fighter MonsterOf(FieldObjectData shown, TroopData troop, DataCenter.CommanderBasicSet.DataNode? leader) =>
        new(Realm, shown, troop.soldierData) { Commanders = CommandersOf(leader) };

    /// <summary>Returns a list with the monsters' leader; an empty one if `leader` is null.</summary>
    public List<CommanderData> CommandersOf(DataCenter.CommanderBasicSet.DataNode? leader) =>
        leader?.RefNodeBy_CommanderBasicId() is { } row
            ? [Realm.Feature<CommanderFeature>().Make(row, leader.Grade, leader.Level, leader.Skill1Level ?? 1)]
            : [];

    /// <summary>
    /// Makes the troop attack a defender who stays in a place, or join the fight there. On the map the place is shown fighting, not the
    /// defender.
    /// </summary>
    public bool AttackSheltered(March march, March defender, FieldObjectData place)
    {
        if (!IsFighting(place))
            place.battleData = defender.Troop.battleData;
        return Engage(march, FighterOf(defender, place));
    }

    /// <summary>Makes the troop attack a place's own soldiers, who belong to no player, or join the fight there.</summary>
    public bool AttackWatch(March march, FieldObjectData place, List<SoldierData> watch, List<CommanderData> leaders)
    {
        var count = watch.Sum(static group => group.amount);
        if (!IsFighting(place))
            place.battleData = new FieldObjectBattleData
            {
                commanderId = leaders.FirstOrDefault()?.templateId ?? 0,
                maxSoldierAmount = count,
                curSoldierAmount = count,
            };
        return Engage(march, new Fighter(Realm, place, watch) { Commanders = leaders });
    }

    private DataCenter.CommanderBasicSet.DataNode? LeaderOf(FieldObjectData one) =>
        one switch
        {
            NPCData monster => Realm
                .Tables.NpcLevel.GetDataNodeByIndex(monster.npcTemplateId)
                ?.RefNodeBy_TroopPreset()
                ?.RefNodeBy_MainCommanderBasicSet(),
            RallyNPCData monster => BossFeature.LeaderOf(Realm.Tables.FieldObjectRallyNpc.GetDataNodeByIndex(monster.rallyNpcTemplateId)),
            RaidBossData boss => Realm
                .Tables.FieldObjectRaidBoss.GetDataNodeByIndex(boss.raidBossTemplateid)
                ?.RefNodeBy_TroopPresetId()
                ?.RefNodeBy_MainCommanderBasicSet(),
            _ => null,
        };

    // Computer-played neighbours only attack monsters that nobody else fights.
    private bool AttackMonster(March march, NPCData monster) =>
        (march.Owner is not null || !IsFighting(monster) && Marches.IsLeftToNeighbours(monster))
        && Engage(march, MonsterOf(monster, monster.troop, LeaderOf(monster)));

    /// <summary>Returns a nest's full number of soldiers, which it has whenever nobody fights it.</summary>
    public long SoldiersOf(MonsterNestData nest) =>
        Realm
            .Tables.FieldObjectMonsterNestLevel.GetDataNodeByIndex(nest.levelTemplateId)
            ?.TroopNode.SoldierList.Sum(static one => (long)one.Count)
        ?? 0;

    // Only rallies can attack a nest. It is back at full strength whenever nobody fights it.
    private bool AttackNest(March march, MonsterNestData nest)
    {
        if (march.Rally is null || Realm.Tables.FieldObjectMonsterNestLevel.GetDataNodeByIndex(nest.levelTemplateId) is not { } row)
            return false;
        var troop = new TroopData();
        var leader = row.TroopNode.CommanderBasicSetNode.RefNodeBy_MainId();
        if (!IsFighting(nest))
            Map.ArmMonster(nest, troop, leader, row.TroopNode.SoldierList.Select(static one => (one.Id, (long)one.Count)));
        return Engage(march, _fighters.GetValueOrDefault(nest.objectId) ?? MonsterOf(nest, troop, leader));
    }

    // Only the gatherer that the troop was sent against is attacked, not one that came in the meantime.
    private bool AttackGatherer(March march, GatherObjectData point)
    {
        return point.troopObjectId == march.Quarry
            && EnemyOf(march, point.troopObjectId) is { } gatherer
            && AttackSheltered(march, gatherer, point);
    }

    private bool AttackTroop(March march, UserTroopData troop)
    {
        if (EnemyOf(march, troop.objectId) is not { } enemy)
            return false;
        if (troop.stayAt != 0)
        {
            if (Map.Find(troop.stayAt) is not GatherObjectData point)
                return false;
            GoOn(march, point);
            return true;
        }
        if (!IsWithinReach(march, troop))
        {
            GoOn(march, troop);
            return true;
        }
        if (!IsFighting(troop))
            Interrupt(enemy, march);
        return Engage(march, FighterOf(enemy, troop));
    }

    private bool AttackCity(March march, CityData city)
    {
        // Computer-played neighbours visit cities as guests, unless they are on a raid.
        if (march is { Owner: null, IsRaid: false } || city.usingPeaceShield || !AreEnemies(march.Troop, city.characterId, city.allianceId))
            return false;
        return Engage(march, _fighters.GetValueOrDefault(city.objectId) ?? GarrisonOf(city));
    }

    /// <summary>Lets soldiers who have come home while the city's own soldiers fight join in.</summary>
    public void Reinforce(CityData city)
    {
        if (_fighters.GetValueOrDefault(city.objectId) is not { IsSheltered: false, IsBeaten: false } garrison)
            return;
        garrison.TakeIn(DefendersOf(city.characterId).Soldiers);
        Show(garrison);
    }

    private Fighter GarrisonOf(CityData city)
    {
        var owner = Realm.People.PlayerOf(city.characterId);
        var (commanders, soldiers) = DefendersOf(city.characterId);
        // A city without soldiers is defended by a few watchmen.
        var isEmpty = soldiers.Count == 0;
        if (isEmpty && Array.Find(Realm.Tables.Soldier.DataList, static row => row.IsTrainable) is { } watch)
            soldiers.Add(SoldierData.Of(watch.TemplateId, Watchmen));
        var count = soldiers.Sum(static group => group.amount);
        city.battleData = new FieldObjectBattleData
        {
            commanderId = commanders.ElementAtOrDefault(0)?.templateId ?? 0,
            subCommanderId = commanders.ElementAtOrDefault(1)?.templateId ?? 0,
            maxSoldierAmount = count,
            curSoldierAmount = count,
        };
        return new Fighter(Realm, city, soldiers)
        {
            Owner = owner,
            HasOnlyWatchmen = isEmpty && owner is not null,
            CharacterId = city.characterId,
            Commanders = commanders,
        };
    }

    /// <summary>Returns the commanders and soldiers who defend a character's city, the main commander first.</summary>
    public (List<CommanderData> Commanders, List<SoldierData> Soldiers) DefendersOf(long characterId)
    {
        if (Realm.People.PlayerOf(characterId) is { } player)
            return DefendersOf(player);
        return
            Realm.People.NeighbourOf(characterId) is { } neighbour && !IsSacked(neighbour.CityId) && !Sieges.IsWatchBeaten(neighbour.CityId)
            ? ([.. neighbour.Commanders.Take(2)], [.. neighbour.Soldiers.Select(static group => group.Clone())])
            : ([], []);
    }

    private (List<CommanderData>, List<SoldierData>) DefendersOf(Player player)
    {
        var army = player.Part<Army>();
        var (main, sub) = Realm.Feature<WallFeature>().DefendersOf(player);
        var soldiers = army
            .Soldiers.Where(static one => one.Key.State == ESoldierState.Alive && one.Value > 0)
            .Select(static one => SoldierData.Of(one.Key.TemplateId, one.Value));
        var commanders = new[] { main, sub }
            .Select(army.Commanders.GetValueOrDefault)
            .OfType<CommanderData>()
            .Where(static one => one.state == ECommanderStateType.InCity);
        return ([.. commanders], [.. soldiers]);
    }

    private March? EnemyOf(March march, long troopId) =>
        Marches.Find(troopId) is { IsDefeated: false } other && AreEnemies(march.Troop, other.Troop.characterId, other.Troop.allianceId)
            ? other
            : null;

    private bool IsWithinReach(March march, UserTroopData troop) =>
        Vector2.Distance(Marches.Present(march.Troop).position, Marches.Present(troop).position)
        <= march.Troop.radius + troop.radius + Reach;

    /// <summary>
    /// Checks every `PursuitStep` on a troop that was sent against another one. It attacks when it is near enough, or turns to where its
    /// target is now, until it gets another order.
    /// </summary>
    public void Pursue(March march)
    {
        var move = march.Move;
        Realm.After(PursuitStep, Look);

        void Look()
        {
            if (march.Move != move || move.state != EMoveState.Move || Marches.Find(march.Troop.objectId) is null)
                return;
            Realm.After(PursuitStep, Look);
            if (EnemyOf(march, move.targetObjectId)?.Troop is not { } troop)
                return;
            var way = Vector2.Distance(Marches.Present(march.Troop).position, Marches.Present(troop).position);
            var miss = Vector2.Distance(move.targetPosition, troop.position) - march.Troop.radius - troop.radius;
            if (IsWithinReach(march, troop) && AttackTroop(march, troop))
                Marches.Tell(march);
            else if (miss > Math.Max(Reach, way / 4))
                GoOn(march, troop);
        }
    }
}
