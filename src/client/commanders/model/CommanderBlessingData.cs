using DataCenter;
using LevelRow = DataCenter.CommanderBlessingLevel.DataNode;

namespace Verdanth;

/// <summary>A commander's blessing at one level: a bonus for the building that the commander is in charge of.</summary>
public readonly struct CommanderBlessingData(string blessingId, int level)
{
    private readonly DataCenter.CommanderBlessing.DataNode? _row = DataContext.Tables.CommanderBlessing.GetDataNode(blessingId);
    private readonly LevelRow? _levelRow = DataContext.Tables.CommanderBlessingLevel.GetDataNode(blessingId, level);

    public static CommanderBlessingData Null => default;

    public bool IsValid => _row is not null && _levelRow is not null;
    public int Level => _levelRow?.Level ?? 1;
    public int MaxLevel
    {
        get
        {
            var levels = 0;
            foreach (var row in DataContext.Tables.CommanderBlessingLevel.DataList)
                if (row.BlessingId == _row?.Id)
                    levels++;
            return levels;
        }
    }
    public string BlessingName => StringTable.GetBlessingNameString(_row?.Id ?? "") ?? "";
    public string BlessingIcon => _row?.Icon ?? "";
    public string Description => StringTable.GetBlessingStatDescString(_levelRow?.Id ?? "") ?? "";
    public EBuildingType BlessingBuildingType => _row?.DeployBuildingId ?? EBuildingType.None;

    [Listed]
    public DataCenter.CommanderBlessingLevel.StatDataNode[] Stats => _levelRow?.StatDataList ?? [];
    public int GodPower => _levelRow?.GodPower ?? 0;

    /// <summary>The level that the commander must have for this level of the blessing.</summary>
    public int RequiredCommanderLevel => _levelRow?.CommanderLevel ?? int.MaxValue;

    /// <summary>The price of reaching this level of the blessing.</summary>
    public DataCenter.CommanderBlessingLevel.LevelUpCostNode? LevelUpCost => _levelRow?.LevelUpCostNode;

    public bool IsSame(string id, int level) => _row?.Id == id && _levelRow?.Level == level;

    /// <summary>Returns the next level of this blessing; `Null` at the last level.</summary>
    public CommanderBlessingData GetNextBlessingData() => _row is not null && Level < MaxLevel ? new(_row.Id, Level + 1) : Null;

    public static string GrayColoredText(string text, bool isGray) => isGray ? $"<color=grey>{text}</color>" : text;

    /// <summary>Returns a line for each stat, with its values at all levels. All but the present level's value are grey.</summary>
    public string GetStatsString()
    {
        var rows = GetLevelRows();
        var present = Level;
        var lines = "";
        for (var position = 0; rows.Any(row => position < row.StatDataList.Length); position++)
        {
            var stats = Array.ConvertAll(rows, row => row.StatDataList.ElementAtOrDefault(position));
            var name = StringTable.GetStatNameString(stats.First(static stat => stat is not null)!.StatId);
            var values = stats.Select((stat, index) => GetValueText(stat, isGray: index + 1 != present));
            lines += $"{name}: {string.Join(GrayColoredText(" / ", isGray: true), values)}\n";
        }
        return lines;
    }

    private static string GetValueText(DataCenter.CommanderBlessingLevel.StatDataNode? stat, bool isGray)
    {
        if (stat?.RefNodeBy_StatId() is not { } row)
            return GrayColoredText("-", isGray);
        // A stat's own colour would override the grey.
        return isGray
            ? GrayColoredText(row.GetStatString(stat.StatValue), isGray)
            : row.GetStatStringColor(stat.StatValue, row.DisplayType);
    }

    private LevelRow[] GetLevelRows()
    {
        var id = _row?.Id;
        return [.. DataContext.Tables.CommanderBlessingLevel.DataList.Where(row => row.BlessingId == id).OrderBy(static row => row.Level)];
    }
}
