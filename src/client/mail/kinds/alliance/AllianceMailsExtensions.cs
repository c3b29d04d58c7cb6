using DataCenter;

namespace Verdanth;

/// <summary>Looks up buildings and events for mails about alliances.</summary>
public static class AllianceMailsExtensions
{
    private static DataTables Tables => DataContext.Tables;

    /// <summary>Returns null when the data table has no such building.</summary>
    public static string? GetBuildingName(int templateId) =>
        Tables.AllianceBuilding.GetDataNodeByIndex(templateId) is { } row ? StringTable.GetAllianceBuildingNameString(row.Id) : null;

    /// <summary>
    /// Returns the event in which alliances were ranked. When no data table has it, the id is empty and the type is `Count`.
    /// </summary>
    public static (string EventId, EEventType EventType) GetAllianceRankingIDAndType(int templateId)
    {
        if (Tables.EventAllianceRankingNest.GetDataNodeByIndex(templateId) is { } nest)
            return Find(EEventType.EventAllianceRankingNest, nest.Id);
        return Tables.EventAllianceRankingFlag.GetDataNodeByIndex(templateId) is { } flag
            ? Find(EEventType.EventAllianceRankingFlag, flag.Id)
            : ("", EEventType.Count);

        static (string, EEventType) Find(EEventType type, string contentsId) =>
            (Array.Find(Tables.Event.DataList, row => row.Type == type && row.ContentsId == contentsId)?.Id ?? "", type);
    }
}
