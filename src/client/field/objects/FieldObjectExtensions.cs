using DataCenter;
using DataCenter.FieldObjectSize;

namespace Verdanth;

/// <summary>
/// Looks up in the tables what holds for an object's kind and sub-type: its sizes, and whether and by how many soldiers it can be rallied
/// against.
/// </summary>
public static class FieldObjectExtensions
{
    /// <summary>
    /// Returns the sub-type that the row with this id names. Null for kinds without sub-types, and when there is no such row.
    /// </summary>
    public static string? GetSubTypeString(EFieldObjectType type, int templeteId)
    {
        var tables = DataContext.Tables;
        Enum? subType = type switch
        {
            EFieldObjectType.AllianceBuilding => tables.AllianceBuilding.GetDataNodeByIndex(templeteId)?.BuildingType,
            EFieldObjectType.Crack => tables.FieldObjectCrack.GetDataNodeByIndex(templeteId)?.CrackType,
            EFieldObjectType.NPC => tables.NpcLevel.GetDataNodeByIndex(templeteId)?.RefNodeBy_GroupId()?.NpcType,
            EFieldObjectType.GatherObject => tables.FieldObjectGather.GetDataNodeByIndex(templeteId)?.GatherObjectType,
            EFieldObjectType.Pass => tables.FieldObjectPass.GetDataNodeByIndex(templeteId)?.PassType,
            EFieldObjectType.LokiSanctuary => tables.FieldObjectLokiSanctuary.GetDataNodeByIndex(templeteId)?.LokiSanctuaryType,
            EFieldObjectType.RallyNPC => tables.FieldObjectRallyNpc.GetDataNodeByIndex(templeteId)?.RallyNpcType,
            EFieldObjectType.RaidBoss => tables.FieldObjectRaidBoss.GetDataNodeByIndex(templeteId)?.RaidBossType,
            _ => null,
        };
        return subType?.ToString();
    }

    public static SizeNode? GetSizeNode(this FieldObjectCommon one, EFieldObjectSizeType sizeType) =>
        FieldObjectSize.GetSizeNode(one.FieldObjectType, one.GetSubTypeString(), sizeType);

    /// <summary>Returns the size in map units; 0 when the tables have none.</summary>
    public static float GetSize(this FieldObjectCommon one, EFieldObjectSizeType sizeType) => one.GetSizeNode(sizeType)?.Size ?? 0;

    /// <summary>Whether alliances can rally against this kind of object.</summary>
    public static bool IsRallyTarget(this IFieldObject one) =>
        DataContext.Tables.FieldObjectBasic.GetDataNodeByIndex(one.GetObjectType())?.IsRallyTarget ?? false;

    /// <summary>Returns the most soldiers that a rally against the object may have; null without a limit.</summary>
    public static long? GetRallyTroopUnitAmountLimitCount(this IFieldObject one)
    {
        var type = one.GetObjectType();
        var hasLevel = type is EFieldObjectType.Crack or EFieldObjectType.Pass;
        return DataContext.Tables.RallyBasic.LimitOf(type, hasLevel ? one.GetLevel() : 0);
    }

    /// <summary>Whether one of the player's troops stays in the object that `station` describes, or is on its way to it.</summary>
    public static bool IsJoined(this StationData? station) =>
        station is not null
        && TroopManager
            .Instance.GetPlayerTroops(bWithScoutTroop: false)
            .Any(troop => station.stayTroops.Concat(station.followTroops).Any(entry => entry.objectId == troop.ObjectId));
}
