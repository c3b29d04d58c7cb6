using DataCenter;
using DataCenter.EventDailyOpenQuest;

namespace Verdanth;

/// <summary>Which day of an event is open, and hands the quests of each new day to `QuestManager`.</summary>
public sealed class DailyOpenLogic
{
    private readonly int _scheduleTId;

    public DailyOpenLogic(EventData eventData)
    {
        _scheduleTId = eventData.ScheduleTId;
        var row = DataContext.Tables.EventDailyOpenQuest.GetDataNode(eventData.ContentsId);
        SortedDayNodes = [.. row?.DayGroupList.OrderBy(static day => day.DayNumber).AsEnumerable() ?? []];
        OpenUpTo(eventData.DaysSinceStart + 1);
        if (row is not null)
            QuestManager.Instance.AddEventDailyOpenSectionQuest(_scheduleTId, row.RewardSectionList.OrderBy(static one => one.Index));
    }

    /// <summary>The highest open day, from 1; 0 for an event without days.</summary>
    public int CurrentOpenDayNumber { get; private set; }
    public IReadOnlyList<DayGroupNode> SortedDayNodes { get; }

    /// <summary>Opens the next day, if there is one.</summary>
    public void PrometeDayCount() => OpenUpTo(CurrentOpenDayNumber + 1);

    /// <summary>The columns of a day; none for a day that the event lacks.</summary>
    public List<SubGroupNode> SortedSubGroupNodes(int day) =>
        [
            .. SortedDayNodes
                .Where(one => one.DayNumber == day)
                .SelectMany(static one => one.SubGroupList)
                .OrderBy(static one => one.ColumnNumber),
        ];

    private void OpenUpTo(int lastDay)
    {
        foreach (var day in SortedDayNodes.Where(one => one.DayNumber > CurrentOpenDayNumber && one.DayNumber <= lastDay))
        {
            var columns = day.SubGroupList.Select(column =>
                (day.DayNumber, column.ColumnNumber, column.QuestList.OrderBy(static quest => quest.DisplayOrder).AsEnumerable())
            );
            QuestManager.Instance.AddEventDailyOpenQuests(_scheduleTId, columns);
            CurrentOpenDayNumber = day.DayNumber;
        }
    }
}
