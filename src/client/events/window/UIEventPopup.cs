/*
 * Builds the tab list from the active events, shows the chosen event's page and keeps the pages
 * made so far for reuse. OnRefreshPages fills the list and picks a tab, OnSelectTab records the
 * event, and ShowPage brings back a kept page or makes a new one; both ways end in SwapPage, which
 * hides the previous page. The tab toggle and the scroll list share the indexes of _tabList,
 * headings included. When the events change, the kept pages are dropped and the same path runs
 * again.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// The window of all events: a tab for each on the left, the chosen one's page on the right. Pages are made when first shown.
/// </summary>
public sealed class UIEventPopup : UIPopupBase
{
    /// <summary>
    /// The key holds the event and which of its two pages it is, so switching to the other page and
    /// back reuses both. Entries must go when the page widgets are removed, or ShowPage would bring
    /// back a removed page.
    /// </summary>
    private readonly Dictionary<(int ScheduleTId, bool IsInside), UIEventPageBase> _pages = [];

    // The rows of the tab list: the events, with an `EEventCategory` as a heading before the first of each category.
    private readonly List<object> _tabList = [];

    [Required]
    private UITab _tab;

    [Required]
    private UIScrollListView _tabItemList;

    [Required]
    private UIBaseItemList _pageItemList;

    [Required]
    private Template _eventCategoryTabTemplate;

    private EventData? _selectedEvent;
    private bool _isShowInsidePage;
    private List<ProbabilityDropActionData>? _probabilityDropActionData;

    public UIEventPageBase? CurrentPage { get; private set; }

    /// <summary>Sets the event at which the window opens.</summary>
    public void SetEventData(EventData eventData) => _selectedEvent = eventData;

    /// <summary>Sets what has dropped for the player so far. With null, the page of a drop event requests it.</summary>
    public void SetData(List<ProbabilityDropActionData>? drops) => _probabilityDropActionData = drops;

    public void SetTabIndexByEventData(EventData eventData)
    {
        var index = _tabList.IndexOf(eventData);
        if (index < 0)
            return;
        // Set silently, because the tab's click signal leads to the same OnSelectTab that is
        // called below.
        _tab.SetToggleOn(index, notify: false);
        _tabItemList.StartAt(index, 0.7f);
        OnSelectTab(index);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _tab.OnTabItemClick.Listen(_disposables, OnSelectTab);
        EventManager.Instance.OnDayResetEventsUpdated.Listen(_disposables, OnPopupOpenedRefresh);
        _tabItemList.Initialize(
            index => _tabList[index],
            GetTabVh,
            index => _tabList[index] is EventData ? null : _eventCategoryTabTemplate
        );
        OnRefreshPages();
        ContentsManager.Instance.DelReddot(EContentsType.Event);
    }

    protected override void HandleRelease()
    {
        ForgetPages();
        _selectedEvent = null;
        _probabilityDropActionData = null;
        base.HandleRelease();
    }

    private OrvekScrollVHExtention GetTabVh(int index) =>
        _tabList[index] is EventData
            ? new OrvekScrollVHExtention<UITabItem, EventData>(static (tab, one) => tab.SetParam(TabOf(one)))
            : new OrvekScrollVHExtention<Label, EEventCategory>(
                static (label, category) => label.SetTextSafe(StringTable.GetEventCategoryNameString($"{category}"))
            );

    private static UITabItemParam TabOf(EventData one)
    {
        ReddotHandler reddot =
            one.Type == EEventType.EventItemExchange
                ? new HasItemExchangeReddotForContentsId(one.ScheduleTId)
                : new HasEventReddotFromId(one.ScheduleTId);
        reddot.ActivationTag = one.Kind.ReddotTag.TagValue;
        return new UITabItemParam(one.Name ?? "", reddot, IconResourcePath: $"icons/{one.DataNode.IconResourcePath}");
    }

    private void OnPopupOpenedRefresh(bool eventListChanged)
    {
        // Cleared on each day reset, even when the events stay the same, so a page made later
        // doesn't start with the old drops.
        _probabilityDropActionData = null;
        if (!eventListChanged)
            return;
        // CurrentPage must be null before the refresh. Otherwise OnSelectTab would take a still
        // selected event as already on show and return without making its page.
        ForgetPages();
        _pageItemList.RemoveItemAll();
        OnRefreshPages();
    }

    private void ForgetPages()
    {
        _pages.Clear();
        CurrentPage = null;
    }

    private void OnRefreshPages()
    {
        BWKelvarManager.Instance.ShowPromotion(BWKelvarManager.EBannerID.enterevent);
        var events = EventManager.Instance.GetActiveEvents();
        if (events.Count == 0)
        {
            UIToastManager.Instance.ShowToast("Failed_NoEventInProgress");
            Close();
            return;
        }
        _tabList.Clear();
        // A heading is added where the category differs from that of the event before. Events of
        // categories A, A and B give the rows A, event, event, B, event, so the last event has
        // index 4. This relies on events of one category standing together, or its heading would
        // repeat. A first event with category None gets no heading.
        var category = EEventCategory.None;
        foreach (var one in events)
        {
            if (one.DataNode.Category != category)
                _tabList.Add(one.DataNode.Category);
            category = one.DataNode.Category;
            _tabList.Add(one);
        }
        _tabItemList.ResetItems(_tabList.Count);
        // Keeps the chosen event if it is still active, and otherwise takes the first event rather
        // than the first row, which can be a heading.
        SetTabIndexByEventData(events.FirstOrDefault(one => one == _selectedEvent) ?? events[0]);
    }

    private void OnSelectTab(int index)
    {
        // Headings and indexes out of range are not events and are ignored, as is a click on the
        // event already on show. The check for a page lets an event that was set before the window
        // opened still get its page.
        if (_tabList.ElementAtOrDefault(index) is not EventData chosen || (chosen == _selectedEvent && CurrentPage is not null))
            return;
        _selectedEvent = chosen;
        ShowPage(chosen, isInside: false);
    }

    private void ShowPage(EventData eventData, bool isInside)
    {
        if (_pages.TryGetValue((eventData.ScheduleTId, isInside), out var kept))
        {
            SwapPage(kept, isInside);
            kept.OnReactivationPage();
            return;
        }
        if (EventResource.Instance.GetEventPageAsset(eventData.ConvertEventTypeToPage(isInside)) is not { } address)
            return;
        _pageItemList.AddItem<UIEventPageBase>(
            address,
            page =>
            {
                // The page fills itself only if it has its event when it initializes, so this
                // comes first. The switch action reads the flag when it is invoked, not here, and
                // so leads to the opposite of the page then on show.
                page.SetData(eventData, () => Close(), () => ShowPage(eventData, !_isShowInsidePage));
                (page as UIEventProbabilityDropNormalPage)?.SetDrops(_probabilityDropActionData);
                _pages[(eventData.ScheduleTId, isInside)] = page;
                SwapPage(page, isInside);
            }
        );
    }

    private void SwapPage(UIEventPageBase page, bool isInside)
    {
        // Closes the help panel of the page being left, so that it isn't still open when the kept
        // page returns. There is no current page the first time.
        CurrentPage?.ResetPage();
        CurrentPage.SetActiveSafe(false);
        CurrentPage = page;
        _isShowInsidePage = isInside;
        page.SetActiveSafe(true);
    }
}
