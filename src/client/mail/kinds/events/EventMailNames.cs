using DataCenter;

namespace Verdanth;

/// <summary>Finds the name of an event for a mail.</summary>
public static class EventMailNames
{
    /// <summary>Returns the name of the first event with this `ContentsId`; null when there is none.</summary>
    public static string? OfContents(string? contentsId) =>
        Array.Find(DataContext.Tables.Event.DataList, row => row.ContentsId == contentsId) is { } row
            ? StringTable.GetEventNameString(row.Id)
            : null;
}
