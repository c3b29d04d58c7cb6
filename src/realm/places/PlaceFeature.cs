using System.Numerics;
using DataCenter;
using NetworkMessage;

namespace Realm;

/// <summary>Monsters' nests.</summary>
internal sealed class PlaceFeature : Feature
{
    private const int Nests = 60,
        LevelsOfKind = 2;
    private const float NestReach = 1100,
        FirstNestReach = 220;

    // Between a nest and any city.
    private const float CityRoom = 62;

    private static readonly TimeSpan NestTime = TimeSpan.FromHours(12),
        NestReturnTime = TimeSpan.FromMinutes(3);

    private MapFeature Map => Realm.Feature<MapFeature>();

    public static float RadiusOf(IDataTables tables, EFieldObjectType kind, string? subType = null) =>
        GroundRules.FindSize(tables, kind, subType, EFieldObjectSizeType.Collision)?.Size ?? 0;

    protected override void Begin()
    {
        Realm.Feature<BattleFeature>().Ended += BringBack;
        if (Map.IsRestored)
        {
            foreach (var nest in Map.KeptOf(EFieldObjectType.MonsterNest))
                PutBack(nest);
            return;
        }
        var levels = Realm.Tables.FieldObjectMonsterNestLevel.DataList;
        for (var i = 0; i < Nests && levels.Length > 0; i++)
            PutNest(levels[i % levels.Length].Level, new Vector2(Ground.WorldSize / 2), NestReach);
    }

    public override void Create(Player player) => MakeRoom(player);

    public override void Return(Player player)
    {
        if (!Map.IsRestored)
            MakeRoom(player);
    }

    // The nests of this run came before the player's city.
    private void MakeRoom(Player player)
    {
        var city = player.Part<Character>().Position;
        foreach (
            var nest in Map.Objects.OfType<MonsterNestData>().Where(nest => Vector2.Distance(nest.position, city) < CityRoom).ToArray()
        )
        {
            Map.Remove(nest.objectId);
            if (Realm.Tables.FieldObjectMonsterNestLevel.GetDataNodeByIndex(nest.levelTemplateId) is { } row)
                PutNest(row.Level, nest.position, FirstNestReach);
        }
        PutNest(1, city, FirstNestReach);
    }

    // One whose time has run out meanwhile has made way for another.
    private void PutBack(Wild nest)
    {
        if (Realm.Tables.FieldObjectMonsterNestLevel.GetDataNodeByIndex(nest.TemplateId) is not { } row)
            return;
        var now = Realm.Now.UtcDateTime;
        // The machine's clock may have been set back.
        if (nest.Since <= now && nest.Since.AddSeconds(nest.Seconds) > now)
            PutNest(row.Level, nest.Place, FirstNestReach, nest);
        else
            PutNest(row.Level, nest.Place, FirstNestReach);
    }

    private void PutNest(int level, Vector2 around, float reach, Wild? kept = null)
    {
        var kind = Realm.Tables.FieldObjectMonsterNest.GetDataNodeByIndex((level + LevelsOfKind - 1) / LevelsOfKind);
        if (kind is null || Realm.Tables.FieldObjectMonsterNestLevel.DataList.FirstOrDefault(one => one.Level == level) is not { } row)
            return;
        var since = kept?.Since ?? Realm.Now.UtcDateTime;
        var life = kept is { } old ? TimeSpan.FromSeconds(old.Seconds) : NestTime * (0.5 + Realm.Random.NextDouble());
        var nest = new MonsterNestData
        {
            type = EFieldObjectType.MonsterNest,
            radius = RadiusOf(Realm.Tables, EFieldObjectType.MonsterNest),
            templateId = kind.TemplateId,
            levelTemplateId = row.TemplateId,
            spawnTime = since,
            aliveTimeSec = (long)life.TotalSeconds,
            targetOnMe = [],
        };
        Map.Put(nest, Realm.NextId().objectId, kept is { } stood ? Map.Take(stood.Place) : Map.TakeRoom(around, reach, CityRoom));
        Map.Sight.Follow(nest);
        Realm.After(
            since + life - Realm.Now.UtcDateTime,
            () =>
            {
                if (Map.Find(nest.objectId) is null)
                    return;
                Map.Remove(nest.objectId);
                PutNest(level, around, reach);
            }
        );
    }

    private void BringBack(BattleRecord record)
    {
        if (
            record is { Attacker.HasWon: true, Defender.Shown: MonsterNestData nest }
            && Realm.Tables.FieldObjectMonsterNestLevel.GetDataNodeByIndex(nest.levelTemplateId) is { } row
        )
            Map.BringBack(nest, NestReturnTime, () => PutNest(row.Level, record.Position, FirstNestReach / 2));
    }
}
