using static Verdanth.CommanderSorter;
using ItemState = Verdanth.UICommanderListItem.EState;

namespace Verdanth;

public enum ECommanderListContextType
{
    /// <summary>The list on the commanders' main screen, which includes those not summoned yet.</summary>
    CommanderScene,

    /// <summary>A list from which the player picks an owned commander for a troop or for a duty on the city's wall.</summary>
    Organize,
}

/// <summary>A list of commanders to choose from, in an order that the player picks. Its template is `CommanderList`.</summary>
public sealed class UICommanderList2 : UIWidget
{
    // In the order of the drop-down's entries.
    private static readonly ECommanderSortType[] SortOptions =
    [
        ECommanderSortType.Rarity,
        ECommanderSortType.Grade,
        ECommanderSortType.Level,
        ECommanderSortType.Name,
        ECommanderSortType.GodPower,
    ];

    [Required]
    private UIScrollListView _recycleScroll;
    private Template? _separatorTemplate;
    private Label? _holdCommanderCount;
    private DropList? _sortDropDown;

    private List<UICommanderListItemViewData> _rows = [];
    private ECommanderListContextType _context;
    private Predicate<CommanderData>? _filter;
    private Action<List<CommanderData>>? _postSorter;
    private ECommanderSortType _sortOption = ECommanderSortType.Rarity;

    /// <summary>Whether rows mark the commanders who have a duty on the city's wall.</summary>
    public bool UseWallStay;

    /// <summary>Whether rows mark the commanders who can be improved.</summary>
    public bool UseGrowthable => _context == ECommanderListContextType.CommanderScene;

    public CommanderData? SelectedCommanderData { get; private set; }

    /// <summary>Raised when the player taps a commander.</summary>
    public Signal<CommanderData> ItemSelectEvent { get; } = new();

    private static CommanderManager Commanders => CommanderManager.Instance;
    private string PrefsKey => $"commandSort_{(int)_context}";

    /// <summary>Fills the list, and clears the selection. `postSorter` may reorder the sorted commanders in place.</summary>
    public void Initialize(
        ECommanderListContextType context,
        Predicate<CommanderData>? filter = null,
        Action<List<CommanderData>>? postSorter = null
    )
    {
        (_context, _filter, _postSorter, SelectedCommanderData) = (context, filter, postSorter, null);
        _sortOption = (ECommanderSortType)OrvekPlayerPrefs.GetIntGlobal(PrefsKey, (int)ECommanderSortType.Rarity);
        _sortDropDown?.SetQuietly(Array.IndexOf(SortOptions, _sortOption));
        _recycleScroll.Initialize(index => _rows[index], MakeJoint, index => IsSeparator(index) ? _separatorTemplate : null, OnRowTapped);
        Collect();
    }

    /// <summary>Selects a commander and scrolls to the row, without raising `ItemSelectEvent`. Null clears the selection.</summary>
    public void CommanderSelect(CommanderData? commander) => Select(commander, scrolls: true);

    /// <summary>Fills the list again if other commanders than before pass the filter. The scroll position stays.</summary>
    public void Refresh()
    {
        if (!GetCommanders(isApplyFilter: true).ToHashSet().SetEquals(_rows.Select(static row => row.Data).OfType<CommanderData>()))
            Collect(keepPlace: true);
    }

    /// <summary>Returns the commander of a row; null for the separator and beyond the end.</summary>
    public CommanderData? GetCommanderData(int index) => _rows.ElementAtOrDefault(index)?.Data;

    /// <summary>Returns the owned commanders, in the list's order.</summary>
    public List<CommanderData> GetCommanders(bool isApplyFilter) =>
        Sort(Commanders.CommanderList, _sortOption, isApplyFilter ? _filter : null);

    protected override void CheckBindings() => _sortDropDown?.Changed.Listen(Life, OnChangeSortOption);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Commanders.OnAddCommander.Listen(_disposables, _ => Collect());
    }

    private void Select(CommanderData? commander, bool scrolls)
    {
        SelectedCommanderData = commander;
        var index = commander is null ? -1 : _rows.FindIndex(row => row.Data == commander);
        if (index >= 0)
            _recycleScroll.SelectItem(index, isNotify: false, scrolls);
        else
            _recycleScroll.ResetItems(_rows.Count, keepPlace: true);
    }

    private void Collect(bool keepPlace = false)
    {
        _rows = [.. RowsOf(GetCommanders(isApplyFilter: true), ItemState.Summoned)];
        if (_context == ECommanderListContextType.CommanderScene)
        {
            var others = Sort(Commanders.UnsummonedCommanderList, ECommanderSortType.Rarity, _filter);
            var distant = others.FindAll(static one => !one.CanSummon());
            _rows.InsertRange(0, RowsOf(others.Except(distant), ItemState.Recruit));
            if (distant.Count > 0)
                _rows.Add(new UICommanderListItemViewData(this, null, ItemState.Separator));
            _rows.AddRange(RowsOf(distant, ItemState.Unsummoned));
        }
        _holdCommanderCount.SetTextSafe(StringUtil.FormatUI("ItemOwned", Commanders.CommanderList.Count));
        _recycleScroll.ResetItems(_rows.Count, keepPlace);
        if (SelectedCommanderData is not null)
            Select(SelectedCommanderData, scrolls: !keepPlace);
    }

    private IEnumerable<UICommanderListItemViewData> RowsOf(IEnumerable<CommanderData> commanders, ItemState state) =>
        commanders.Select(one => new UICommanderListItemViewData(this, one, state));

    private List<CommanderData> Sort(IEnumerable<CommanderData> commanders, ECommanderSortType by, Predicate<CommanderData>? filter)
    {
        var sorted = commanders.Where(one => filter?.Invoke(one) ?? true).Order(new CommanderSorter(by)).ToList();
        _postSorter?.Invoke(sorted);
        return sorted;
    }

    private void OnChangeSortOption(int index)
    {
        _sortOption = SortOptions.ElementAtOrDefault(index);
        OrvekPlayerPrefs.SetIntGlobal(PrefsKey, (int)_sortOption);
        Collect();
    }

    private void OnRowTapped(object? row)
    {
        if (row is not UICommanderListItemViewData { Data: { } commander })
            return;
        SelectedCommanderData = commander;
        ItemSelectEvent.Raise(commander);
    }

    private bool IsSeparator(int index) => _rows[index].State == ItemState.Separator;

    private RowJoint MakeJoint(int index) => new(IsSeparator(index));

    private sealed class RowJoint(bool isSeparator) : OrvekScrollVHExtention
    {
        public override bool CanPresentModelType(object? item) =>
            item is UICommanderListItemViewData row && row.State == ItemState.Separator == isSeparator;

        public override void SetData(object? item)
        {
            base.SetData(item);
            if (item is UICommanderListItemViewData row)
                (TargetWidget as UICommanderListItem)?.SetData(row);
        }
    }
}
