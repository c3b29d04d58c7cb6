/*
 * Resolves the template ids and rows that the kind interfaces expose into table rows, types and
 * display names. Rows come from the current `DataTables` and texts from `StringTable`, both looked
 * up again on every call. A missing row doesn't throw: types become `None` and rows null, while
 * names turn empty or, for commanders, may be null.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// Looks up names and table rows of monsters, bosses and commanders. The object may be loaded, or known only from a summary that the server
/// has sent.
/// </summary>
public static class KindExtensions
{
    private static DataTables Tables => DataContext.Tables;

    public static ENPCType GetNpcType(this IFieldObjectNPC npc) => npc.NpcNodes?.Node?.NpcType ?? ENPCType.None;

    /// <summary>
    /// The name hangs on the level's row, whereas `GetNpcType` reads the kind's row. A level
    /// without a text shows its row id, so the result is empty only if the row is missing or its id
    /// is.
    /// </summary>
    public static string GetNpcName(this IFieldObjectNPC npc) =>
        npc.NpcNodes?.LevelNode is { } row ? StringTable.GetNpcNameString(row.Id) ?? row.Id : "";

    public static DataCenter.FieldObjectRallyNpc.DataNode? GetRallyNpcNode(this IFieldObjectRallyNpc npc) =>
        Tables.FieldObjectRallyNpc.GetDataNodeByIndex(npc.RallyNpcTemplateId);

    [Listed]
    public static ERallyNpcType GetRallyNpcType(this IFieldObjectRallyNpc npc) => npc.GetRallyNpcNode()?.RallyNpcType ?? ERallyNpcType.None;

    public static string GetRallyNpcName(this IFieldObjectRallyNpc npc) =>
        StringTable.GetRallyNpcNameString(npc.GetRallyNpcNode()?.Id ?? "") ?? "";

    public static DataCenter.FieldObjectRaidBoss.DataNode? GetRaidBossNode(this IFieldObjectRaidBoss boss) =>
        Tables.FieldObjectRaidBoss.GetDataNodeByIndex(boss.RaidBossTemplateId);

    /// <summary>
    /// A row with the id "X" is looked up as "RaidBoss_X". Without a row the key is just
    /// "RaidBoss_".
    /// </summary>
    public static string GetRaidBossName(this IFieldObjectRaidBoss boss) =>
        StringTable.GetNameString($"RaidBoss_{boss.GetRaidBossNode()?.Id}") ?? "";

    public static string? GetPrimaryComanderName(this IFieldObjectRally rally) => NameOf(rally.PrimaryCommanderId);

    public static string? GetPrimaryComanderName(this IFieldObjectUserTroop troop) => NameOf(troop.PrimaryCommanderId);

    [Listed]
    public static string? GetSecondaryComanderName(this IFieldObjectUserTroop troop) => NameOf(troop.SecondaryCommanderId);

    /// <summary>Returns a text such as "Level 3 Nest".</summary>
    public static string GetMonsterNestName(this IFieldObjectMonsterNest nest) =>
        Tables.FieldObjectMonsterNestLevel.GetDataNodeByIndex(nest.LevelTemplateId) is { } row
            ? StringUtil.SafeFormat(StringTable.GetNpcNameString("MonsterNestTag"), row.Level, StringTable.GetNpcNameString("MonsterNest"))
            : "";

    /// <summary>
    /// Shared by the commander lookups above, whose callers must handle null, for example when a
    /// troop has no secondary commander.
    /// </summary>
    private static string? NameOf(int commanderId) => StuffUtil.GetName(EStuffType.Commander, commanderId);
}
