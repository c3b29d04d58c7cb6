using System.Numerics;
using DataCenter;

namespace Realm;

/// <summary>Places the monsters' nests on the map, and replaces those that are beaten or whose time is up.</summary>
internal sealed class PlaceFeature : Feature
{
    private const int Nests = 60;

    // How many levels of nests share a row of `FieldObjectMonsterNest`.
    private const int LevelsOfKind = 2;
    private const float NestReach = 1100;
    private const float FirstNestReach = 220;

    // The least distance between a nest and any city, in map units.
    private const float CityRoom = 62;

    private static readonly Vector2 Middle = new(Ground.WorldSize / 2);
    private static readonly TimeSpan NestTime = TimeSpan.FromHours(12);
    private static readonly TimeSpan NestReturnTime = TimeSpan.FromMinutes(3);

    private MapFeature Map => Realm.Feature<MapFeature>();

    public static float RadiusOf(IDataTables tables, EFieldObjectType kind, string? subType = null) =>
        GroundRules.FindSize(tables, kind, subType, EFieldObjectSizeType.Collision)?.Size ?? 0;

    protected override void Begin()
    {
        Realm.Feature<BattleFeature>().Ended += BringBack;
        if (Map.IsRestored)
        {
            // Files of older versions don't tell where the next nests are placed.
            foreach (var nest in Map.KeptOf(EFieldObjectType.MonsterNest))
                Resume(nest.Reach > 0 ? nest : nest with { Around = Middle, Reach = NestReach });
            return;
        }
        var levels = Realm.Tables.FieldObjectMonsterNestLevel.DataList;
        for (var i = 0; i < Nests && levels.Length > 0; i++)
            Place(Found(levels[i % levels.Length].TemplateId));
    }

    public override void Create(Player player) => MakeRoom(player);

    public override void Return(Player player)
    {
        if (!Map.IsRestored)
            MakeRoom(player);
    }

    /// <summary>Places the nest near a player's city anew when that city was moved from `from`.</summary>
    public void Follow(Vector2 from, Player player)
    {
        foreach (var nest in Map.Objects.OfType<MonsterNestData>().Where(nest => Map.GuestOf(nest).Around == from).ToArray())
            if (Map.MayFollow(nest, from, player))
                Map.Remove(nest.objectId);
        MakeRoom(player);
    }

    // Moves monster nests away from a city that is new or was just moved. Then places a level 1 nest near the city.
    private void MakeRoom(Player player)
    {
        var city = player.Part<Character>().Position;
        foreach (
            var nest in Map.Objects.OfType<MonsterNestData>().Where(nest => Vector2.Distance(nest.position, city) < CityRoom).ToArray()
        )
        {
            if (Map.MustStay(nest))
                continue;
            Map.Remove(nest.objectId);
            Place(Make(nest.levelTemplateId, nest.position, FirstNestReach));
        }
        if (Realm.Tables.FieldObjectMonsterNestLevel.DataList is [var first, ..])
            Place(Make(first.TemplateId, city, FirstNestReach));
    }

    // Makes a nest anywhere in the settled land. The nests that replace it are placed near it: elsewhere they would find less and less
    // room, since camps and gather points surround the growing cities.
    private Wild Found(int levelId)
    {
        var first = Make(levelId, Middle, NestReach);
        return first with { Around = first.Place, Reach = FirstNestReach };
    }

    // Makes a new nest's data, and takes a place for it.
    private Wild Make(int levelId, Vector2 around, float reach) =>
        new()
        {
            Kind = EFieldObjectType.MonsterNest,
            TemplateId = levelId,
            Place = Map.TakeRoom(around, reach, CityRoom),
            Around = around,
            Reach = reach,
            Since = Realm.Now.UtcDateTime,
            Seconds = (long)(NestTime * (0.5 + Realm.Random.NextDouble())).TotalSeconds,
        };

    private void Resume(Wild nest)
    {
        if (nest.Back > Realm.Now.UtcDateTime)
            BringBack(nest, nest.Back);
        else
            Place(nest);
    }

    private void Place(Wild wild)
    {
        if (
            Realm.Tables.FieldObjectMonsterNestLevel.GetDataNodeByIndex(wild.TemplateId) is not { } row
            || Realm.Tables.FieldObjectMonsterNest.GetDataNodeByIndex((row.Level + LevelsOfKind - 1) / LevelsOfKind) is not { } kind
        )
            return;
        var nest = new MonsterNestData
        {
            type = wild.Kind,
            radius = RadiusOf(Realm.Tables, wild.Kind),
            templateId = kind.TemplateId,
            levelTemplateId = row.TemplateId,
            spawnTime = wild.Since,
            aliveTimeSec = wild.Seconds,
        };
        Map.Put(nest, Realm.NextId().objectId, Map.Take(wild.Place));
        Map.Host(nest, wild, Succeed);
        Map.Sight.Follow(nest);
    }

    // Places the next nest when this one's time is up. Nests from older versions, which could stand anywhere, are replaced anywhere in the
    // settled land.
    private void Succeed(Wild last) =>
        Place(last.Around == Middle ? Found(last.TemplateId) : Make(last.TemplateId, last.Around, last.Reach));

    private void BringBack(BattleRecord record)
    {
        if (record is { Attacker.HasWon: true, Defender.Shown: MonsterNestData nest })
            BringBack(Map.GuestOf(nest), Realm.Now.UtcDateTime + NestReturnTime);
    }

    // Places the next nest near the beaten one, so that it isn't far from the player who won.
    private void BringBack(Wild beaten, DateTime back) =>
        Map.BringBack(
            beaten,
            back,
            () => Place(Make(beaten.TemplateId, beaten.Place, FirstNestReach / 2) with { Around = beaten.Around, Reach = beaten.Reach })
        );
}
