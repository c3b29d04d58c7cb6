/*
 * Builds small server records for deposits, forts, monsters, nests, cities and troops, a new one
 * on each call, so that a test can change its record without touching another. Callers give id and
 * place, and nested parts such as battleData are filled in rather than left null. Monster and
 * UserTroop get their troop part from Troop, which takes its movement from Stop or, for a user
 * troop on the march, from Move.
 */
using System.Numerics;
using NetworkMessage;

namespace Verdanth.Tests;

/// <summary>Makes records as the server would send them, with only the values that tests need.</summary>
internal static class Records
{
    /// <summary>
    /// With the default troop id of 0 nobody is gathering there.
    /// </summary>
    public static GatherObjectData Gather(long id, Vector2 place, long troop = 0) =>
        new()
        {
            objectId = id,
            type = EFieldObjectType.GatherObject,
            position = place,
            battleData = new(),
            gatherObjectLevelTemplateId = 1,
            troopObjectId = troop,
            amount = 100,
        };

    /// <summary>A fort with a territory of three by three cells.</summary>
    public static AllianceBuildingData Fort(long id, Vector2 place) =>
        new()
        {
            objectId = id,
            type = EFieldObjectType.AllianceBuilding,
            position = place,
            battleData = new(),
            templateId = 1,
            isExistsOwner = true,
            allianceId = 7,
            allianceInitial = "",
            symbol = new(),
            state = ETerritoryState.Activate,
            constructState = EConstructState.Complete,
            occupationFlags = new()
            {
                baseIndex = new(Territory.IndexAt(place).x - 1, Territory.IndexAt(place).y - 1),
                size = 3,
                flags = -1,
            },
        };

    /// <summary>
    /// A template id that is not in the tables, such as 777, makes a record that the client cannot
    /// use.
    /// </summary>
    public static NPCData Monster(long id, Vector2 place, int templateId = 1) =>
        new()
        {
            objectId = id,
            type = EFieldObjectType.NPC,
            position = place,
            battleData = new(),
            npcType = ENPCType.Barbarian,
            npcTemplateId = templateId,
            npcLevel = 1,
            ownerName = "",
            troop = Troop(Stop(place)),
        };

    /// <summary>
    /// Two levels share one template: levels 1 and 2 give template 1, levels 3 and 4 give template
    /// 2.
    /// </summary>
    public static MonsterNestData Nest(long id, Vector2 place, int level = 1) =>
        new()
        {
            objectId = id,
            type = EFieldObjectType.MonsterNest,
            position = place,
            radius = 5,
            battleData = new(),
            templateId = (level + 1) / 2,
            levelTemplateId = level,
            targetOnMe = [],
        };

    /// <summary>
    /// The object id serves as the owner's id too, so cities with different ids belong to different
    /// owners.
    /// </summary>
    public static CityData City(long id, Vector2 place) =>
        new()
        {
            objectId = id,
            type = EFieldObjectType.City,
            position = place,
            radius = 10,
            battleData = new(),
            characterId = id,
            characterName = $"Owner{id}",
            allianceInitial = "",
            templeLevel = 4,
        };

    /// <summary>
    /// Without a move the troop stands at its place.
    /// </summary>
    public static UserTroopData UserTroop(long id, Vector2 place, FieldObjectMoveData? move = null) =>
        new()
        {
            objectId = id,
            type = EFieldObjectType.UserTroop,
            position = place,
            battleData = new(),
            characterId = id,
            characterName = "",
            allianceInitial = "",
            troop = Troop(move ?? Stop(place)),
        };

    /// <summary>
    /// The path holds just the place itself, which is also the target, so there is nowhere to walk.
    /// </summary>
    public static FieldObjectMoveData Stop(Vector2 place) => new() { path = [place], targetPosition = place };

    /// <summary>
    /// The last point becomes the target, so an empty path throws. Give at least two points,
    /// because the path index starts at 1.
    /// </summary>
    public static FieldObjectMoveData Move(float speed, params Vector2[] path) =>
        new()
        {
            state = EMoveState.Move,
            path = [.. path],
            pathIndex = 1,
            targetPosition = path[^1],
            speed = speed,
        };

    /// <summary>
    /// The soldier list is empty but not null; a test that needs soldiers must add them.
    /// </summary>
    private static TroopData Troop(FieldObjectMoveData move) =>
        new()
        {
            commanderId = 1,
            soldierData = [],
            moveData = move,
            targetRelationData = new(),
            troopBattleRange = 5,
        };
}
