/*
 * Turns the stat values of the temple's bonuses into one flat list of lines. `SelectTab` stores
 * the category and `ShowLines` rebuilds the list from it, both after a tab click and whenever a
 * stat changes. `GetLines` picks the category's rows and expands each into a total followed by its
 * sources.
 */
using DataCenter;
using R3;
using BonusRow = DataCenter.UIBuffInfo.DataNode;
using Line = Verdanth.UITempleBuffListItem.Line;

namespace Verdanth;

/// <summary>
/// All of the player's bonuses on three pages. Each bonus has a line for its total, and below it a line for each source, the largest first.
/// </summary>
public sealed class UITempleBuffListPopup : UIPopupBase
{
    [Required]
    private UITab _tab;

    [Required]
    private UIBaseItemList _itemList;
    private ScrollView? _scroll;
    private UIBuildingThumbnail? _temple;
    private ETempleBuffCategory _tabSelectIndex;

    /// <summary>
    /// The index is cast straight to the category, so the tabs must stand in the order of the
    /// enum's values. Only this path sets the scroll place; a stat change leaves it alone.
    /// </summary>
    public void SelectTab(int index)
    {
        _tabSelectIndex = (ETempleBuffCategory)index;
        ShowLines();
        _scroll?.Place = System.Numerics.Vector2.UnitY;
    }

    /// <summary>
    /// Rows are sorted before they are expanded, which keeps each source below its own total.
    /// </summary>
    public static List<Line> GetLines(ETempleBuffCategory category) =>
        [
            .. DataContext
                .Tables.UIBuffInfo.DataList.Where(row => row.Category == category)
                .OrderBy(static row => row.Order)
                .SelectMany(GetLines),
        ];

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (DataContext.Tables.BuildingBasic.GetDataNode(EBuildingType.Temple) is { } temple)
            _temple?.SetData(temple, CharacterHelper.TempleLevel);
        _tab.OnTabItemClick.Listen(_disposables, SelectTab);
        StatManager.Instance.StatChanged.Subscribe(_disposables, _ => ShowLines());
        // The toggle is set without notification, so the first page is filled by the explicit call
        // below.
        _tab.SetToggleOn(0, notify: false);
        SelectTab(0);
    }

    private void ShowLines()
    {
        var lines = GetLines(_tabSelectIndex);
        _itemList.AddOrUpdateItems<UITempleBuffListItem>(lines.Count, (index, item) => item.SetData(lines[index]));
    }

    private static IEnumerable<Line> GetLines(BonusRow row)
    {
        // Adds up the row's stats for each reason; reasons without any value give null and drop
        // out here.
        var sources = Enum.GetValues<EStatReason>()
            .Select(reason => Sum(row.StatDataList.Select(stat => StatManager.Instance.GetStatValueByReason(stat.StatId, reason))))
            .OfType<StatValue>()
            .OrderByDescending(static value => value.GetFloatValue())
            .ToArray();
        if (!StatManager.Instance.IsListed(row, null, null))
            yield break;
        // The total is the sum of the same sources: 5, 3 and -2 give 6, then three lines in that
        // order.
        yield return new Line(StringTable.GetBuffNameString(row.Id), Sum(sources)?.GetStringValue() ?? GetZero(row), row.Icon);
        foreach (var source in sources)
            yield return new Line(
                source.GetStatName(),
                source.GetStringValue(),
                IsNegative: source.DisplayType == EStatDisplayType.Negative
            );
    }

    // Adds up the values that are not `StatValue.Null`. Returns null when there are none.
    private static StatValue? Sum(IEnumerable<StatValue> values) =>
        values
            .Where(static value => value.IsNotNull())
            .Aggregate(default(StatValue), static (sum, value) => sum is null ? value : sum + value);

    /// <summary>
    /// The row's first stat decides the unit.
    /// </summary>
    private static string GetZero(BonusRow row) =>
        DataContext.Tables.Stat.GetDataNode(row.StatDataList.FirstOrDefault()?.StatId ?? "")?.StatUnit switch
        {
            EStatUnit.Number => "0",
            EStatUnit.Percent => "0%",
            _ => "",
        };
}
