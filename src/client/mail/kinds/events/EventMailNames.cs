using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>How mails name an event.</summary>
public static class EventMailNames
{
    /// <summary>The name of the first event that runs these contents; null when none does.</summary>
    public static string? OfContents(string? contentsId) =>
        Array.Find(DataContext.Tables.Event.DataList, row => row.ContentsId == contentsId) is { } row
            ? StringTable.GetEventNameString(row.Id)
            : null;
}
