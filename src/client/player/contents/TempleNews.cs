using DataCenter;

namespace Verdanth;

/// <summary>One thing that a level of the temple has brought, for the window that celebrates it.</summary>
public sealed record TempleNews(string Name, string? Icon, string? Text)
{
    /// <summary>Leads the player to the new thing; null if there is no place to lead to.</summary>
    public Action? Go { get; init; }

    // How many `TempleNews` fit into `UINewContentsOpenPopup`.
    private const int MostShown = 6;

    private static DataTables Tables => DataContext.Tables;

    /// <summary>Returns what this level has and the level before had not. Entirely new things come first.</summary>
    public static List<TempleNews> Of(int level)
    {
        List<TempleNews> news = [];
        var troops = StatOf(level, EStatType.CommanderLine);
        if (troops > StatOf(level - 1, EStatType.CommanderLine))
            news.Add(new TempleNews(StringUtil.FormatUI("TempleNews_Troops", troops), "icons/troops", Word("TempleNews_TroopsText")));
        var contents = Tables.ContentsOpen.DataList.Where(row => row.TempleLevel == level).SelectMany(static row => row.OpenContentsList);
        // Visits to other worlds are left out: they were possible before, and their row only says from which level on they are useful.
        news.AddRange(contents.Where(static one => one.ContentsType != EContentsType.WorldVisit).Select(Of));
        var buildings = Tables.BuildingTemple.DataList.Where(row => row.Level == level).SelectMany(static row => row.OpenBuildingList);
        news.AddRange(
            buildings
                // The building menu has no tab for this category.
                .Where(static one => Tables.BuildingBasic.GetDataNode(one.OpenBuildingId)?.Category != EBuildingCategory.Interior)
                .OrderBy(static one => one.OpenBuildingAmount)
                .Select(static one => OfBuilding(one.OpenBuildingId, one.OpenBuildingAmount))
        );
        var soldiers = StatOf(level, EStatType.Troops);
        if (soldiers > StatOf(level - 1, EStatType.Troops))
            news.Add(
                new TempleNews(
                    StringUtil.FormatUI("TempleNews_Soldiers", soldiers.ToThousandSeperated()),
                    "icons/infantry",
                    Word("TempleNews_SoldiersText")
                )
            );
        return [.. news.Take(MostShown)];
    }

    private static TempleNews OfBuilding(EBuildingType type, int amount)
    {
        var name = StringTable.GetBuildingNameString(type.ToString()) ?? "";
        return new TempleNews(
            amount > 1 ? $"{name} ×{amount}" : name,
            Tables.BuildingBasic.GetDataNode(type) is { } row
                ? UIBuildingThumbnail.PathOf(row, 1, VillageManager.MyVillageData.LatestAge.Value)
                : null,
            StringTable.GetBuildingDescString(type.ToString())
        )
        {
            Go = () => ShortcutManager.Instance.StartShortcut($"OpenBuildingLayerPopup({type})"),
        };
    }

    /// <summary>Describes a new part of the game. `Go` presses the part's button on the main screen.</summary>
    public static TempleNews Of(DataCenter.ContentsOpen.OpenContentsNode one)
    {
        var id = one.ContentsType.ToString();
        return new(StringTable.GetOpenContentsNameString(id) ?? "", one.ContentsIcon, StringTable.GetOpenContentsDescString(id))
        {
            Go = () =>
            {
                if (ShortcutManager.Instance.TryGetGuideEffect(id, out var guide))
                    guide.GetGuideButton()?.OnClick.Raise();
            },
        };
    }

    private static string? Word(string id) => StringTable.GetUIString(id);

    private static long StatOf(int level, EStatType type) =>
        Tables
            .BuildingLevel.GetDataNode(EBuildingType.Temple, level)
            ?.StatDataList.Where(stat => stat.RefNodeBy_StatId()?.StatType == type)
            .Sum(static stat => Util.TryParse(stat.StatValue, out long value) ? value : 0)
        ?? 0;
}
