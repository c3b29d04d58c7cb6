using DataCenter;

namespace Verdanth;

/// <summary>One fight of a battle report, with all that is needed to show its two sides and to download their troops.</summary>
public sealed record BattleEngagement(LocalSummaryLogSchema Log, GlobalLogSchema Battle, EBattleReportVersion Version, string BaseUrl)
{
    public string TroopInfoURL => $"{BaseUrl}/{Battle.contentsUrl}{Battle.battleId}/{Log.enemyObjectId}_{Log.reEntryIndex}.json";

    public bool IsOpponentNpc =>
        Log.opponent.objectType == EFieldObjectType.NPC
        || Version == EBattleReportVersion.Default && Log.opponent.objectType is EFieldObjectType.MonsterNest or EFieldObjectType.RallyNPC;

    /// <summary>
    /// True when the player's commanders have gained experience, or have beaten a monster whose row names it. An ally's rally shows the
    /// ally's commanders, whom the player's experience doesn't concern.
    /// </summary>
    public bool IsExpVisible =>
        Log.me.npcReward.exp > 0 && MyCharacterContextManager.Instance.IsMyCharacter(Log.me.name)
        || IsOpponentNpc
            && Log.me.result == EBattleResult.Win
            && NpcManager.GetNpcLevelDataNode(Log.opponent.name, NpcLevel)?.Exp is not null;

    private int NpcLevel => Version == EBattleReportVersion.Default ? Log.opponent.level : Log.opponent.mainCommanderLevel;
    private static DataTables Tables => DataContext.Tables;

    /// <summary>Returns the name of one side, as plain text for a label; null when a table row is missing.</summary>
    public static string? GetName(LocalSummaryMemberSchema side) =>
        side.objectType switch
        {
            EFieldObjectType.AllianceBuilding => AllianceMailsExtensions.GetBuildingName(side.templateId),
            EFieldObjectType.Crack or EFieldObjectType.Pass or EFieldObjectType.LokiSanctuary =>
                OccupiedBuildingExtentions.GetOccupiedBuildingName(side.objectType, side.templateId),
            EFieldObjectType.NPC => StringTable.GetNpcNameString(NpcManager.GetNpcLevelDataNode(side.name, side.level)?.Id ?? side.name),
            EFieldObjectType.MonsterNest => StringTable.GetNpcNameString($"monsterNest_{side.level}"),
            EFieldObjectType.RallyNPC => StringTable.GetRallyNpcNameString(side.name),
            EFieldObjectType.RaidBoss => StringTable.GetNameString($"RaidBoss_{side.name}"),
            _ => MailUtil.GetMailUserAllianceFullName(side.allianceInitial, side.name),
        };

    /// <summary>Returns the address of the portrait of one side; null when that side is a player.</summary>
    public static string? GetPortrait(LocalSummaryMemberSchema side) =>
        side.objectType switch
        {
            EFieldObjectType.AllianceBuilding => IsFort(side.templateId) ? "icons/defend" : "icons/flag",
            EFieldObjectType.NPC => FaceOf(
                Tables
                    .TroopPreset.GetDataNode(NpcManager.GetNpcLevelDataNode(side.name, side.level)?.TroopPreset ?? "")
                    ?.MainCommanderBasicSet
            ),
            EFieldObjectType.Crack or EFieldObjectType.Pass or EFieldObjectType.MonsterNest => FaceOf(
                $"{side.objectType}_Commander{side.level}"
            ),
            EFieldObjectType.LokiSanctuary => FaceOf("CommanderSet_LokiSanctuary_Lea"),
            EFieldObjectType.RallyNPC => FaceOf("Umawang_RallyNPC"),
            EFieldObjectType.RaidBoss => FaceOf($"CommanderSet_RaidBoss_{side.name}"),
            _ => null,
        };

    private static bool IsFort(int templateId) =>
        AllianceExtentions.GetAllianceBuildingType(templateId) == EAllianceBuildingType.AllianceFort;

    private static string? FaceOf(string? setId) => Tables.CommanderBasicSet.GetDataNode(setId ?? "")?.ProfileImagePath;
}
