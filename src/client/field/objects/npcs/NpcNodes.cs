using DataCenter;
using SetRow = DataCenter.CommanderBasicSet.DataNode;

namespace Verdanth;

/// <summary>The rows that describe one level of a monster.</summary>
public sealed record NpcNodes(
    DataCenter.NPC.DataNode? Node,
    DataCenter.NpcLevel.DataNode LevelNode,
    SetRow MainCommanderBasicSetNode,
    SetRow? SubCommanderBasicSetNode,
    DataCenter.TroopPreset.DataNode TroopPresetNode
)
{
    /// <summary>
    /// Returns the rows of the monster with this id in `NpcLevel`; null when that row, its troop's or one of its commanders' is missing.
    /// </summary>
    public static NpcNodes? Find(int levelNodeTemplateId)
    {
        var level = DataContext.Tables.NpcLevel.GetDataNodeByIndex(levelNodeTemplateId);
        var preset = level?.RefNodeBy_TroopPreset();
        if (level is null || preset?.RefNodeBy_MainCommanderBasicSet() is not { } main)
            return null;
        var sub = preset.RefNodeBy_SubCommanderBasicSet();
        if (sub is null && !string.IsNullOrEmpty(preset.SubCommanderBasicSet))
            return null;
        return new NpcNodes(level.RefNodeBy_GroupId(), level, main, sub, preset);
    }
}
