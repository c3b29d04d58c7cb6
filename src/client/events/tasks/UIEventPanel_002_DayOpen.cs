/*
 * Lets the player choose a day, then one of its groups, and lists the quests of that pair. Fill
 * connects the signals, draws the chests and day tabs and selects the current day. SelectDay
 * rebuilds the group tabs and hands over to SelectColumn, which stores the group and has the base
 * class redraw the list through GetQuests. The two selected numbers tie these steps together, so
 * both must be set before the list is shown.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The page of an event with new quests each day: tabs for days and for groups of their quests, and a bar with chests.</summary>
public sealed class UIEventPanel_002_DayOpen : UIEventQuestPage
{
    [Required]
    private UITab _dayTab,
        _daySubTab;

    [Required]
    private UIBaseItemList _dayTabList,
        _daySubTabList,
        _sectionRewardList;
    private Label? _txtmQuestClearState;
    private Slider? _sectionRewardSlider;

    private DailyOpenLogic _logic = null!;

    public int SelectedDayNumber { get; private set; }
    public int SelectedSubNumber { get; private set; }

    private string ReddotTag => EventData.Kind.ReddotTag.TagValue;

    protected override void Fill()
    {
        base.Fill();
        _logic = EventManager.Instance.FindDailyOpen(EventScheduleTId)!;
        _dayTab.OnTabItemClick.Listen(_disposables, index => SelectDay(_logic.SortedDayNodes[index].DayNumber));
        _daySubTab.OnTabItemClick.Listen(_disposables, SelectColumn);
        var updates = Quests.GetEventDailyOpenQuestUpdateSubscriber(EventScheduleTId);
        updates?.Listen(_disposables, UpdateQuests);
        updates?.Listen(_disposables, UpdateSectionRewards);
        // This handler redraws only the tabs, so their locks follow the open day; the player's
        // selected day is left alone.
        EventManager.Instance.OnDayResetEventsUpdated.Listen(_disposables, _ => UpdateDayTabs());
        UpdateSectionRewards();
        UpdateDayTabs();
        // The toggle takes a position, not a day number, so the earlier days are counted: with
        // days 1, 2 and 3 and day 3 open, the index is 2. It is set silently because SelectDay is
        // called directly below.
        _dayTab.SetToggleOn(_logic.SortedDayNodes.Count(day => day.DayNumber < _logic.CurrentOpenDayNumber), notify: false);
        SelectDay(_logic.CurrentOpenDayNumber);
    }

    protected override IEnumerable<QuestAttainment>? GetQuests() =>
        Quests.GetEventDailyOpenQuests(EventScheduleTId, SelectedDayNumber, SelectedSubNumber);

    /// <summary>
    /// Goes through each day up to the open one, not just the selected pair, so that the button for
    /// taking all rewards also covers days and groups that aren't on show. A day without quests may
    /// give null, which counts as empty.
    /// </summary>
    protected override IEnumerable<QuestAttainment> GetClaimable() =>
        _logic
            .SortedDayNodes.Where(day => day.DayNumber <= _logic.CurrentOpenDayNumber)
            .SelectMany(day => Quests.GetEventDailyOpenSpecificDayQuests(EventScheduleTId, day.DayNumber, int.MinValue, int.MaxValue) ?? [])
            .Where(static quest => quest.IsCompelete);

    protected override async Task<bool> RequestReward(int questTId)
    {
        var request = new CS_EVENT_DAILY_OPEN_QUEST_RECEIVE_REWARD
        {
            serverId = EventData.ServerId,
            scheduleTId = EventScheduleTId,
            questTId = questTId,
        };
        // A null reply fails this pattern just as a refusal does, so only a reply with Success
        // counts as paid.
        return await NetworkManager.Instance.Send<SC_EVENT_DAILY_OPEN_QUEST_RECEIVE_REWARD>(request) is { result: EResultCS.Success };
    }

    private void UpdateSectionRewards()
    {
        var (claimed, most, sections) = Quests.GetEventDailyOpenSectionQuestInfos(EventScheduleTId);
        // Without sections, the chests, text and slider keep what they showed before.
        if (sections is null)
            return;
        _sectionRewardList.AddOrUpdateItems<UIDailyQuestSectionReward>(
            sections.Count,
            (index, chest) => chest.SetData(sections[index], EventScheduleTId, most)
        );
        _txtmQuestClearState.SetTextSafe(StringUtil.FormatUI("DaysOpenEventQuestClearNotice", claimed, most));
        // The cast keeps the fraction: 3 of 12 gives 0.25, where whole numbers would divide to 0.
        // A maximum of 0 gives an empty bar instead of a division by zero.
        _sectionRewardSlider.SetValueSafe(most > 0 ? (double)claimed / most : 0);
    }

    private void UpdateDayTabs() =>
        _dayTabList.AddOrUpdateItems<UIEventPanel_002_DayTab>(
            _logic.SortedDayNodes.Count,
            (index, tab) =>
            {
                var day = _logic.SortedDayNodes[index].DayNumber;
                var reddot = new HasDailyOpenDayReddot(EventScheduleTId, day) { ActivationTag = ReddotTag };
                tab.SetData(
                    StringTable.GetEventDailyOpenQuestTabNameString($"{day}"),
                    reddot,
                    isOpened: day <= _logic.CurrentOpenDayNumber
                );
            }
        );

    private void SelectDay(int day)
    {
        SelectedDayNumber = day;
        var columns = _logic.SortedSubGroupNodes(day);
        _daySubTabList.AddOrUpdateItems<UIEventPanel_002_DayTab>(
            columns.Count,
            (index, tab) =>
            {
                var reddot = new HasDailyOpenGroupReddot(EventScheduleTId, day, columns[index].ColumnNumber) { ActivationTag = ReddotTag };
                tab.SetData(StringTable.GetEventDailyOpenQuestGroupTabNameString(columns[index].StringId), reddot, isOpened: true);
            }
        );
        // The day before may have left another group chosen, so the toggle goes back to the first
        // one. SelectColumn then does the work that a notification would have started.
        _daySubTab.SetToggleOn(0, notify: false);
        SelectColumn(0);
    }

    private void SelectColumn(int index)
    {
        // An index beyond the day's groups, such as 0 for a day without any, gives group 0 instead
        // of throwing.
        SelectedSubNumber = _logic.SortedSubGroupNodes(SelectedDayNumber).ElementAtOrDefault(index)?.ColumnNumber ?? 0;
        ShowQuests(keepPlace: false);
    }
}
