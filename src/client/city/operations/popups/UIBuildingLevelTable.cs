using DataCenter;

namespace Verdanth;

/// <summary>A table of what each level of a building or a research gives. The present level is highlighted.</summary>
public sealed class UIBuildingLevelTable : UIWidget
{
    public sealed record Line(int Level, IReadOnlyList<IStatEntry> Stats, long GodPower);

    private static readonly string[] DispatchStats = ["DispatchSlot", "MaxDispatchCount"];

    // Stats that are not shown, since guard posts cannot be damaged.
    private static readonly string[] UselessStats = ["GuardPost_MaxHp"];

    [Required]
    private UIStringListWidget _header;

    [Required]
    private UIBaseItemList _rows;

    /// <summary>
    /// Returns what a level gives, without stats that have no effect or belong to a part of the game that is still locked.
    /// </summary>
    public static DataCenter.BuildingLevel.StatDataNode[] StatsOf(DataCenter.BuildingLevel.DataNode level)
    {
        string[] hidden = ContentsHelper.IsLocked(EContentsKey.Dispatch) ? [.. UselessStats, .. DispatchStats] : UselessStats;
        return [.. level.StatDataList.Where(stat => !hidden.Contains(stat.StatId))];
    }

    public void SetData(Building building) =>
        SetData(
            [.. Building.GetLevelDataList(building.BuildingType).Select(static row => new Line(row.Level, StatsOf(row), row.GodPower))],
            building.Level
        );

    /// <summary>The columns are the stats of the first line.</summary>
    public void SetData(IReadOnlyList<Line> levels, int present)
    {
        string[] stats = levels.Count == 0 ? [] : [.. levels[0].Stats.Select(static stat => stat.StatId)];
        _header.SetData(
            [
                StringTable.GetUIString("Level") ?? "",
                .. stats.Select(static id => StringTable.GetStatNameString(id) ?? ""),
                StringTable.GetUIString("GodPower") ?? "",
            ],
            false
        );
        _rows.AddOrUpdateItems<UIStringListWidget>(levels.Count, (i, row) => row.SetData(Cells(levels[i]), levels[i].Level == present));

        string[] Cells(Line line) =>
            [
                line.Level.ToString(),
                .. stats.Select(id => line.Stats.FirstOrDefault(stat => stat.StatId == id) is { } stat ? UIStatItem.Text(stat) : ""),
                line.GodPower.ToThousandSeperated(),
            ];
    }
}
