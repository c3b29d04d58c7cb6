using System.Numerics;
using DataCenter;
using NetworkMessage;

namespace Realm;

/// <summary>Monsters' nests.</summary>
internal sealed class PlaceFeature : Feature
{
    private const int Nests = 60;
    private const int LevelsOfKind = 2;
    private const float NestReach = 1100;
    private const float FirstNestReach = 220;

    // Between a nest and any city.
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
            // Older worlds do not tell where the next ones come.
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

    /// <summary>The player's city has been carried off, and the nest before its gate comes along.</summary>
    public void Follow(Vector2 from, Player player)
    {
        foreach (var nest in Map.Objects.OfType<MonsterNestData>().Where(nest => Map.GuestOf(nest).Around == from).ToArray())
            if (Map.MayFollow(nest, from, player))
                Map.Remove(nest.objectId);
        MakeRoom(player);
    }

    // The nests came before the player's city.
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

    // The next ones come near the first one's place. Anywhere in the land they would find less and less room near a city, which camps and gather
    // points surround as it grows.
    private Wild Found(int levelId)
    {
        var first = Make(levelId, Middle, NestReach);
        return first with { Around = first.Place, Reach = FirstNestReach };
    }

    // A new one that is still to be placed.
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
            targetOnMe = [],
        };
        Map.Put(nest, Realm.NextId().objectId, Map.Take(wild.Place));
        Map.Host(nest, wild, Succeed);
        Map.Sight.Follow(nest);
    }

    // In older worlds nests came anywhere.
    private void Succeed(Wild last) =>
        Place(last.Around == Middle ? Found(last.TemplateId) : Make(last.TemplateId, last.Around, last.Reach));

    private void BringBack(BattleRecord record)
    {
        if (record is { Attacker.HasWon: true, Defender.Shown: MonsterNestData nest })
            BringBack(Map.GuestOf(nest), Realm.Now.UtcDateTime + NestReturnTime);
    }

    // The next one is not far from who has beaten this one.
    private void BringBack(Wild beaten, DateTime back) =>
        Map.BringBack(
            beaten,
            back,
            () => Place(Make(beaten.TemplateId, beaten.Place, FirstNestReach / 2) with { Around = beaten.Around, Reach = beaten.Reach })
        );
}
