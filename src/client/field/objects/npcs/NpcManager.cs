using DataCenter;
using LevelRow = DataCenter.NpcLevel.DataNode;

namespace Verdanth;

/// <summary>Looks up the rows of a monster that a mail or an event names. The methods return null, or 0, when a row is missing.</summary>
public static class NpcManager
{
    private static DataTables Tables => DataContext.Tables;

    /// <summary>Returns the monster's row. `npcLevel` only matters for monsters that have a row for each level.</summary>
    public static LevelRow? GetNpcLevelDataNode(string npcDataId, int npcLevel) =>
        AtLevel(Tables.NpcLevel.GetDataNode(npcDataId), npcLevel);

    public static LevelRow? GetNpcLevelDataNode(int npcTemplateId, int npcLevel) =>
        AtLevel(Tables.NpcLevel.GetDataNodeByIndex(npcTemplateId), npcLevel);

    public static LevelRow? GetNpcLevelDataNodeByGroupId(string groupId, int npcLevel) =>
        AtLevel(Array.Find(Tables.NpcLevel.DataList, row => row.GroupId == groupId), npcLevel);

    [Listed]
    public static int GetNpcLevel(string npcDataId) => Tables.NpcLevel.GetDataNode(npcDataId)?.Level ?? 0;

    [Listed]
    public static DataCenter.NPC.DataNode? GetNpcDataNode(int npcTemplateId) =>
        Tables.NpcLevel.GetDataNodeByIndex(npcTemplateId)?.RefNodeBy_GroupId();

    public static DataCenter.CommanderBasic.DataNode? GetMainCommanderBasicDataNode(string troopPresetId) =>
        Tables.TroopPreset.GetDataNode(troopPresetId)?.RefNodeBy_MainCommanderBasicSet()?.RefNodeBy_CommanderBasicId();

    [Listed]
    public static DataCenter.CommanderBasic.DataNode? GetMainCommanderBasicDataNode(int npcTemplateId, int npcLevel) =>
        GetNpcLevelDataNode(npcTemplateId, npcLevel) is { } level ? GetMainCommanderBasicDataNode(level.TroopPreset) : null;

    [Listed]
    public static DataCenter.TroopPreset.SoldierNode[]? GetSoldierDataList(string troopPresetId) =>
        Tables.TroopPreset.GetDataNode(troopPresetId)?.SoldierList;

    private static LevelRow? AtLevel(LevelRow? row, int level)
    {
        if (row?.RefNodeBy_GroupId() is not { } group)
            return null;
        return group.IdentifyByLevel ? Tables.NpcLevel.GetDataNode(group.Id, level) : row;
    }
}
