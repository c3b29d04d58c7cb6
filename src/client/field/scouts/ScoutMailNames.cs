using DataCenter;

namespace Verdanth;

/// <summary>Returns the names of targets for scouts' reports.</summary>
public static class ScoutMailNames
{
    /// <summary>
    /// Returns the target's name, with its alliance's initial before it. Empty for kinds that cannot be spied on. The name is safe for rich
    /// text.
    /// </summary>
    public static string GetScoutMailTargetName(EFieldObjectType type, string userName, int templateId, string? withAllianceInitial)
    {
        var tables = DataContext.Tables;
        var name = type switch
        {
            EFieldObjectType.City or EFieldObjectType.UserTroop or EFieldObjectType.RallyTroop => userName,
            EFieldObjectType.NPC or EFieldObjectType.GatherObject or EFieldObjectType.RallyNPC => userName,
            EFieldObjectType.AllianceBuilding => StringTable.GetAllianceBuildingNameString(
                tables.AllianceBuilding.GetDataNodeByIndex(templateId)?.Id ?? ""
            ) ?? "",
            EFieldObjectType.Crack or EFieldObjectType.Pass or EFieldObjectType.LokiSanctuary =>
                OccupiedBuildingExtentions.GetOccupiedBuildingName(type, templateId),
            EFieldObjectType.RaidBoss => StringTable.GetNameString(
                $"RaidBoss_{tables.FieldObjectRaidBoss.GetDataNodeByIndex(templateId)?.Id}"
            ) ?? "",
            _ => null,
        };
        return name is null ? "" : Markup.Literal(AllianceUtil.GetFullName(withAllianceInitial, name));
    }

    /// <summary>Returns only the kind of the target, such as "City".</summary>
    public static string GetScoutMailTargetSimpleName(EFieldObjectType type, int templateId) =>
        type switch
        {
            EFieldObjectType.City => StringTable.GetUIString("Target_City"),
            EFieldObjectType.UserTroop => StringTable.GetUIString("Target_Troops"),
            EFieldObjectType.AllianceBuilding => StringTable.GetUIString("ScoutWarning_AllianceBuilding"),
            EFieldObjectType.RallyTroop => StringTable.GetUIString("Target_RallyTroops"),
            EFieldObjectType.Crack or EFieldObjectType.LokiSanctuary => OccupiedBuildingExtentions.GetOccupiedBuildingName(
                type,
                templateId
            ),
            EFieldObjectType.Pass => StringTable.GetOccupiedBuildingNameString("Pass"),
            EFieldObjectType.GatherObject or EFieldObjectType.AllianceResourceObject => StringTable.GetUIString("ResourcePoint"),
            _ => null,
        } ?? "";
}
