using System.Numerics;
using DataCenter;
using NetworkMessage;

namespace Realm;

/// <summary>Monsters' nests and alliances' resource fields, and what the panels ask about alliances' buildings.</summary>
internal sealed class PlaceFeature : Feature
{
    private const int Nests = 60,
        LevelsOfKind = 2;
    private const float NestReach = 1100,
        FirstNestReach = 220;

    // Hit points that a burning building loses in a second.
    private const double BurningSpeed = 1;

    private static readonly TimeSpan NestTime = TimeSpan.FromHours(12),
        NestReturnTime = TimeSpan.FromMinutes(3);

    private MapFeature Map => Realm.Feature<MapFeature>();
    private TerritoryFeature Territory => Realm.Feature<TerritoryFeature>();

    public static float RadiusOf(IDataTables tables, EFieldObjectType kind) =>
        tables
            .FieldObjectSize.GetDataNode(kind)
            ?.SubTypeList[0]
            .SizeList.FirstOrDefault(static one => one.SizeType == EFieldObjectSizeType.Collision)
            ?.Size
        ?? 0;

    protected override void Begin()
    {
        On<CS_GET_ALLIANCE_BUILDING_OBJECT_DATA>((player, message) => player.Send(DescribeBuilding(message.objectId)));
        Realm.Feature<BattleFeature>().Ended += BringBack;
        foreach (var spot in Realm.Ground.Spots(EFieldObjectType.AllianceResourceObject))
            PutResource(spot.SpawnId, Ground.PlaceOf(spot));
        var levels = Realm.Tables.FieldObjectMonsterNestLevel.DataList;
        for (var i = 0; i < Nests && levels.Length > 0; i++)
            PutNest(levels[i % levels.Length].Level, new Vector2(Ground.WorldSize / 2), NestReach);
    }

    public override void Create(Player player) => Return(player);

    public override void Return(Player player) => PutNest(1, player.Part<Character>().Position, FirstNestReach);

    private void PutNest(int level, Vector2 around, float reach)
    {
        var kind = Realm.Tables.FieldObjectMonsterNest.GetDataNodeByIndex((level + LevelsOfKind - 1) / LevelsOfKind);
        if (kind is null || Realm.Tables.FieldObjectMonsterNestLevel.DataList.FirstOrDefault(one => one.Level == level) is not { } row)
            return;
        var life = NestTime * (0.5 + Realm.Random.NextDouble());
        var nest = new MonsterNestData
        {
            type = EFieldObjectType.MonsterNest,
            radius = RadiusOf(Realm.Tables, EFieldObjectType.MonsterNest),
            templateId = kind.TemplateId,
            levelTemplateId = row.TemplateId,
            spawnTime = Realm.Now.UtcDateTime,
            aliveTimeSec = (long)life.TotalSeconds,
            targetOnMe = [],
        };
        Map.Put(nest, Realm.NextId().objectId, Map.TakeRoom(around, reach));
        Map.Sight.Follow(nest);
        Realm.After(
            life,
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
            Realm.After(NestReturnTime, () => PutNest(row.Level, record.Position, FirstNestReach / 2));
    }

    private void PutResource(int templateId, Vector2 place)
    {
        if (Realm.Tables.FieldObjectAllianceResourceObject.GetDataNodeByIndex(templateId) is not { } row)
            return;
        var holder = HolderOf(Territory.HolderAt(place)?.AllianceId);
        var field = new AllianceResourceObjectData
        {
            type = EFieldObjectType.AllianceResourceObject,
            radius = RadiusOf(Realm.Tables, EFieldObjectType.AllianceResourceObject),
            resourceType = row.AllianceResourceObjectType,
            templateId = templateId,
            allianceId = holder?.Id ?? 0,
            allianceInitial = holder?.Initial ?? "",
            allianceName = holder?.Name ?? "",
            symbol = holder?.Symbol ?? new AllianceSymbol(),
        };
        Map.Put(field, Realm.NextId().objectId, place);
    }

    private SC_GET_ALLIANCE_BUILDING_OBJECT_DATA DescribeBuilding(long objectId)
    {
        if (Map.Find(objectId) is not AllianceBuildingData building)
            return new() { result = EResultCS.FailedInvalidFieldObjectId, constructData = new() };
        var burning = building.buildingState == EAllianceBuildingState.Burning ? BurningSpeed : 0;
        return new()
        {
            state = building.state,
            constructState = building.constructState,
            allianceId = building.allianceId,
            allienceInitial = building.allianceInitial,
            allienceName = HolderOf(building.allianceId)?.Name ?? "",
            hp = building.hp - burning * (Realm.Now.UtcDateTime - building.buildingStateUpdatetime).TotalSeconds,
            maxHp = building.maxHp,
            burningSpeed = burning,
            constructData = new(),
        };
    }

    private Alliance? HolderOf(long? allianceId) => Territory.Holders.FirstOrDefault(holder => holder.Id == allianceId);
}
