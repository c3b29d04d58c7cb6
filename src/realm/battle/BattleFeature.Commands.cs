using System.Numerics;
using NetworkMessage;

namespace Realm;

/// <summary>Commands that stage fights beside the player's city.</summary>
internal sealed partial class BattleFeature
{
    private const float StageDistance = 45;

    private void AddCommands()
    {
        Command("NpcKillRecord", (Player player, int level) => SetTrophy(player, level));
        Command("BattleStage", (Player player, int fights) => Stage(player, fights));
        Command("BattleAmbush", (Player player) => Marches.OwnedBy(player).ForEach(Ambush));
    }

    private static void SetTrophy(Player player, int level)
    {
        player.Part<Trophies>().Levels[ENPCType.Barbarian] = level;
        TellTrophies(player);
    }

    // Pairs of neighbours' troops meet on rings around the city.
    private void Stage(Player player, int fights)
    {
        const int PerRing = 6;
        var homes = Map.Objects.OfType<CityData>().Where(city => Realm.People.PlayerOf(city.characterId) is null);
        foreach (var (index, pair) in homes.OrderByDescending(static city => city.templeLevel).Chunk(2).Take(fights).Index())
        {
            var (sin, cos) = MathF.SinCos((index + 0.5f * (index / PerRing)) * MathF.Tau / PerRing);
            var place = player.Part<Character>().Position + new Vector2(cos, sin) * (StageDistance + 30 * (index / PerRing));
            if (Appear(pair[0], place) is { } defender && Appear(pair[^1], place + new Vector2(24, 0)) is { } attacker)
                GoOn(attacker, defender.Troop);
        }
    }

    // A neighbour whose troop is about as large falls upon the player's.
    private void Ambush(March victim)
    {
        var count = victim.Troop.battleData.curSoldierAmount;
        var neighbour = Realm.People.Neighbours.MinBy(one => Math.Abs(one.Soldiers.Sum(static group => group.amount) / 3 - count));
        var place = Marches.Present(victim.Troop).position + new Vector2(30, 0);
        if (Map.Find(neighbour?.CityId ?? 0) is CityData home && Appear(home, place) is { } attacker)
            GoOn(attacker, victim.Troop);
    }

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
