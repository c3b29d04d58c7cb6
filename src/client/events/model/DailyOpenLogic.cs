using DataCenter;
using DataCenter.EventDailyOpenQuest;

namespace Verdanth;

/// <summary>Keeps which day of an event is open, and gives the quests of each new day to `QuestManager`.</summary>
public sealed class DailyOpenLogic
{
    private readonly int _scheduleTId;

    public DailyOpenLogic(EventData eventData)
    {
        _scheduleTId = eventData.ScheduleTId;
        var row = DataContext.Tables.EventDailyOpenQuest.GetDataNode(eventData.ContentsId);
        SortedDayNodes = [.. row?.DayGroupList.OrderBy(static day => day.DayNumber).AsEnumerable() ?? []];
        CurrentOpenDayNumber = Math.Min(eventData.DaysSinceStart + 1, SortedDayNodes.LastOrDefault()?.DayNumber ?? 0);
        // If the tables lack one of the days that are open by now, the event is incomplete and gets no quests.
        var opened = Enumerable.Range(1, CurrentOpenDayNumber).ToList();
        if (row is null || !opened.TrueForAll(day => Find(day) is not null))
            return;
        opened.ForEach(AddQuests);
        QuestManager.Instance.AddEventDailyOpenSectionQuest(_scheduleTId, row.RewardSectionList.OrderBy(static one => one.Index));
    }

    /// <summary>The number of the latest open day, from 1; 0 for an event without days.</summary>
    public int CurrentOpenDayNumber { get; private set; }
    public IReadOnlyList<DayGroupNode> SortedDayNodes { get; }

    /// <summary>Opens the next day, unless the event's final day is open. A day that the table leaves out adds no quests.</summary>
    public void PrometeDayCount()
    {
        if (SortedDayNodes.Any(day => day.DayNumber > CurrentOpenDayNumber))
            AddQuests(++CurrentOpenDayNumber);
    }

    /// <summary>Returns the groups of a day's quests in the order of their tabs; none for a day that the table leaves out.</summary>
    public List<SubGroupNode> SortedSubGroupNodes(int day) =>
        [
            .. SortedDayNodes
                .Where(one => one.DayNumber == day)
                .SelectMany(static one => one.SubGroupList)
                .OrderBy(static one => one.ColumnNumber),
        ];

    private DayGroupNode? Find(int day) => SortedDayNodes.FirstOrDefault(one => one.DayNumber == day);

    private void AddQuests(int day)
    {
        var columns = Find(day)
            ?.SubGroupList.Select(column =>
                (day, column.ColumnNumber, column.QuestList.OrderBy(static quest => quest.DisplayOrder).AsEnumerable())
            );
        if (columns is not null)
            QuestManager.Instance.AddEventDailyOpenQuests(_scheduleTId, columns);
    }
}
