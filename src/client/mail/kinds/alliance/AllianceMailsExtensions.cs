using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Finds what mails about alliances name by a number.</summary>
public static class AllianceMailsExtensions
{
    private static DataTables Tables => DataContext.Tables;

    /// <summary>Null for a building without a row.</summary>
    public static string? GetBuildingName(int templateId) =>
        Tables.AllianceBuilding.GetDataNodeByIndex(templateId) is { } row ? StringTable.GetAllianceBuildingNameString(row.Id) : null;

    /// <summary>The event in which alliances were ranked. The type is `Count` and the id empty when no table knows it.</summary>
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
