/*
 * Registers three commands that set a player's trophy level or put computer-played troops on the
 * map to fight. Both fight commands create troops through `Appear`, which places a neighbour's
 * march without walking it from its city, and then send the attacker at its target with `GoOn`. A
 * troop that can't be made yields null, and no attack is ordered.
 */
using System.Numerics;

namespace Realm;

/// <summary>Commands that stage fights beside the player's city.</summary>
internal sealed partial class BattleFeature
{
    private const float StageDistance = 45;

    // From a staged defender to its attacker, in map units.
    private static readonly Vector2 AttackerOffset = new(24, 0);

    private void AddCommands()
    {
        Command("NpcKillRecord", (Player player, int level) => SetTrophy(player, level));
        Command("BattleStage", (Player player, int fights) => Stage(player, fights));
        Command("BattleAmbush", (Player player) => Marches.OwnedBy(player).ForEach(Ambush));
    }

    /// <summary>
    /// Overwrites the level, so it can also lower it, whereas a won fight only ever raises it.
    /// </summary>
    private static void SetTrophy(Player player, int level)
    {
        player.Part<Trophies>().Levels[ENPCType.Barbarian] = level;
        TellTrophies(player);
    }

    // Stages fights between pairs of computer-played neighbours' troops on rings around the city. The rings are turned so that the fights
    // keep clear of other objects.
    private void Stage(Player player, int fights)
    {
        const int Turns = 24;
        var home = player.Part<Character>().Position;
        var near = Map
            .Objects.Where(one => Vector2.Distance(one.position, home) < 3 * StageDistance)
            .Select(static one => one.position)
            .ToList();
        // Tries 24 turns, 15 degrees apart, and keeps the one whose tightest spot, measured from
        // the midpoint between the two troops, is farthest from its nearest object. At least one
        // fight is assumed, since `Min` throws on an empty range.
        var turn = Enumerable
            .Range(0, Turns)
            .Select(static step => step * MathF.Tau / Turns)
            .MaxBy(turn =>
                Enumerable
                    .Range(0, Math.Max(1, fights))
                    .Min(index => near.Min(one => Vector2.Distance(one, PlaceOf(index, turn) + AttackerOffset / 2)))
            );
        var homes = Map.Objects.OfType<CityData>().Where(city => Realm.People.PlayerOf(city.characterId) is null);
        foreach (var (index, pair) in homes.OrderByDescending(static city => city.templeLevel).Chunk(2).Take(fights).Index())
            if (
                Appear(pair[0], PlaceOf(index, turn)) is { } defender
                && Appear(pair[^1], PlaceOf(index, turn) + AttackerOffset) is { } attacker
            )
                GoOn(attacker, defender.Troop);

        Vector2 PlaceOf(int index, float turn)
        {
            const int PerRing = 6;
            var ring = index / PerRing;
            // Each further ring is shifted by half a step: fight 0 stands at `turn`, 45 units out,
            // and fight 6 at `turn` plus 30 degrees, 75 units out.
            var (sin, cos) = MathF.SinCos(turn + (index + 0.5f * ring) * MathF.Tau / PerRing);
            return home + new Vector2(cos, sin) * (StageDistance + 30 * ring);
        }
    }

    // Lets a computer-played neighbour whose troop is about as large attack the player's troop.
    private void Ambush(March victim)
    {
        var count = victim.Troop.battleData.curSoldierAmount;
        // Compares a third of the neighbour's soldiers, so 3000 at home match a troop of 1000.
        var neighbour = Realm.People.Neighbours.MinBy(one => Math.Abs(one.Soldiers.Sum(static group => group.amount) / 3 - count));
        var place = Marches.Present(victim.Troop).position + new Vector2(30, 0);
        if (Map.Find(neighbour?.CityId ?? 0) is CityData home && Appear(home, place) is { } attacker)
            GoOn(attacker, victim.Troop);
    }

    /// <summary>
    /// The position must be set before `Stand` and `Follow` use the troop. It is told to go home
    /// after a minute.
    /// </summary>
    private March? Appear(CityData home, Vector2 place)
    {
        if (Marches.MakeForNeighbour(home, place) is not { } march)
            return null;
        march.Troop.position = place;
        march.IsOneOff = true;
        Marches.Stand(march, EMoveState.StopNormal);
        Marches.Later(march, TimeSpan.FromMinutes(1), () => Marches.GoHome(march));
        Map.Sight.Follow(march.Troop);
        return march;
    }
}
