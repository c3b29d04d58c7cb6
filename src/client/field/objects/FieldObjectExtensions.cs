using DataCenter;
using DataCenter.FieldObjectSize;
using NetworkMessage;

namespace Verdanth;

/// <summary>What the tables say of a map object by its kind and sub-type: its sizes, and how it can be rallied against.</summary>
public static class FieldObjectExtensions
{
    /// <summary>The sub-type of what a row describes. Null for kinds whose row has none, and for a row that does not exist.</summary>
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

    /// <summary>0 when nobody has said it.</summary>
    public static float GetSize(this FieldObjectCommon one, EFieldObjectSizeType sizeType) => one.GetSizeNode(sizeType)?.Size ?? 0;

    /// <summary>Its kind can be rallied against.</summary>
    public static bool IsRallyTarget(this IFieldObject one) =>
        DataContext.Tables.FieldObjectBasic.GetDataNodeByIndex(one.GetObjectType())?.IsRallyTarget ?? false;

    /// <summary>The most soldiers that a rally against it may bring; null without a limit. Only conquered buildings have limits by level.</summary>
    public static long? GetRallyTroopUnitAmountLimitCount(this IFieldObject one)
    {
        var type = one.GetObjectType();
        var hasLevel = type is EFieldObjectType.Crack or EFieldObjectType.Pass;
        var level = hasLevel ? one.GetLevel() : 0;
        var limits = DataContext.Tables.RallyBasic.RallyTroopUnitAmountLimitList.Where(limit => limit.FieldObjectType == type).ToList();
        return (limits.Find(limit => limit.Level == level) ?? limits.Find(static limit => limit.Level is null))?.Value;
    }

    /// <summary>One of the player's troops stands in the station, or is on its way there.</summary>
    public static bool IsJoined(this StationData? station) =>
        station is not null
        && TroopManager
            .Instance.GetPlayerTroops(bWithScoutTroop: false)
            .Any(troop => station.stayTroops.Concat(station.followTroops).Any(entry => entry.objectId == troop.ObjectId));
}
