using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>What each level of a building gives; the present one stands out.</summary>
public sealed class UIBuildingLevelTable : UIWidget
{
    private static readonly string[] DispatchStats = ["DispatchSlot", "MaxDispatchCount"];

    [Required]
    private UIStringListWidget _header = null!;

    [Required]
    private UIBaseItemList _rows = null!;

    /// <summary>What a level gives, without what belongs to a part of the game that is not open.</summary>
    public static DataCenter.BuildingLevel.StatDataNode[] StatsOf(DataCenter.BuildingLevel.DataNode level) =>
        ContentsHelper.IsLocked(EContentsKey.Dispatch)
            ? [.. level.StatDataList.Where(static stat => !DispatchStats.Contains(stat.StatId))]
            : level.StatDataList;

    public void SetData(Building building)
    {
        var levels = Building.GetLevelDataList(building.BuildingType);
        _header.SetData(
            [
                StringTable.GetUIString("Level") ?? "",
                .. StatsOf(levels[0]).Select(static stat => StringTable.GetStatNameString(stat.StatId) ?? ""),
                StringTable.GetUIString("GodPower") ?? "",
            ],
            false
        );
        _rows.AddOrUpdateItems<UIStringListWidget>(
            levels.Count,
            (i, row) =>
                row.SetData(
                    [
                        levels[i].Level.ToString(),
                        .. StatsOf(levels[i]).Select(UIStatItem.Text),
                        ((long)levels[i].GodPower).ToThousandSeperated(),
                    ],
                    levels[i].Level == building.Level
                )
        );
    }
}
