/*
 * Ties each type of scheduled event to what the client needs to find and show it. `Of` searches a
 * fixed array by the schedule's contents type; `EventData.Of` then passes the schedule's numeric
 * contents id to `GetEventContentID`, which looks it up in that kind's own table and returns the
 * row's string id. That id, together with `Type`, selects the row in the common event table. Kinds
 * may share a tag or a scoreboard page: both alliance rankings use the scoreboard of the switch
 * point quest. `EventData` picks the pages from here, except for boss drops, which it handles
 * itself.
 */
using DataCenter;
using Page = Verdanth.EEventPageResourceType;

namespace Verdanth;

/// <summary>A kind of event: the table that has its rows, its pages, and the tag that refreshes its badges.</summary>
public sealed record EventKind(
    EScheduleContentsType ContentsType,
    EEventType Type,
    Func<int, string?> GetEventContentID,
    ORVEKGameplayTag ReddotTag,
    Page MainPage,
    Page InsidePage = Page.None
)
{
    // `EScheduleContentsType` and `EEventType` have different numbers from 8 on, so neither can be cast to the other.
    private static readonly EventKind[] All =
    [
        new(
            EScheduleContentsType.EventSimpleQuest,
            EEventType.EventSimpleQuest,
            static id => Tables.EventSimpleQuest.GetDataNodeByIndex(id)?.Id,
            "Reddot.Event.OnlyQuests",
            Page.QuestOnly
        ),
        new(
            EScheduleContentsType.EventDailyResetQuest,
            EEventType.EventDailyResetQuest,
            static id => Tables.EventDailyResetQuest.GetDataNodeByIndex(id)?.Id,
            "Reddot.Event.OnlyQuests",
            Page.QuestOnly
        ),
        new(
            EScheduleContentsType.EventDailyOpenQuest,
            EEventType.EventDailyOpenQuest,
            static id => Tables.EventDailyOpenQuest.GetDataNodeByIndex(id)?.Id,
            "Reddot.Event.DailyOpen",
            Page.DailyOpenQuest
        ),
        new(
            EScheduleContentsType.EventSwitchPointQuest,
            EEventType.EventSwitchPointQuest,
            static id => Tables.EventSwitchPointQuest.GetDataNodeByIndex(id)?.Id,
            "Reddot.Event.SwitchPoint",
            Page.SwitchPointQuest,
            Page.SwitchPointQuestScoreboard
        ),
        new(
            EScheduleContentsType.EventStageRanking,
            EEventType.EventStageRanking,
            static id => Tables.EventStageRanking.GetDataNodeByIndex(id)?.Id,
            "Reddot.Event.StageRanking",
            Page.StageRanking,
            Page.StageRankingScoreboard
        ),
        new(
            EScheduleContentsType.EventItemExchange,
            EEventType.EventItemExchange,
            static id => Tables.EventItemExchange.GetDataNodeByIndex(id)?.Id,
            "Reddot.Event.ItemExchange",
            Page.ItemExchange
        ),
        new(
            EScheduleContentsType.EventProbabilityDrop,
            EEventType.EventProbabilityDrop,
            static id => Tables.EventProbabilityDrop.GetDataNodeByIndex(id)?.Id,
            "Reddot.Event.ProbabilityDrop",
            Page.ProbabilityDropNormal,
            Page.ProbabilityDropNormalScoreboard
        ),
        new(
            EScheduleContentsType.EventSpawnVozizid,
            EEventType.EventSpawnVozizid,
            static id => Tables.EventSpawnVozizid.GetDataNodeByIndex(id)?.Id,
            "Reddot.Event.ProbabilityDrop",
            Page.ProbabilityDropVozizid
        ),
        new(
            EScheduleContentsType.EventAllianceRankingNest,
            EEventType.EventAllianceRankingNest,
            static id => Tables.EventAllianceRankingNest.GetDataNodeByIndex(id)?.Id,
            "Reddot.Event.AllianceRanking.Nest",
            Page.AllianceEventRankingNest,
            Page.SwitchPointQuestScoreboard
        ),
        new(
            EScheduleContentsType.EventAllianceRankingFlag,
            EEventType.EventAllianceRankingFlag,
            static id => Tables.EventAllianceRankingFlag.GetDataNodeByIndex(id)?.Id,
            "Reddot.Event.AllianceRanking.Flag",
            Page.AllianceEventRankingFlag,
            Page.SwitchPointQuestScoreboard
        ),
    ];

    /// <summary>
    /// Read anew at each lookup. The lambdas in `All` reach the tables through this property only
    /// when they are called, so building the array needs no table data. An index without a row
    /// gives a null id instead of an exception. As an example, a schedule of the type
    /// `EventStageRanking` with the contents id 3 asks the stage ranking table for index 3, and the
    /// `Id` found there is what the event row's `ContentsId` must equal.
    /// </summary>
    private static DataTables Tables => DataContext.Tables;

    /// <summary>Returns null for a type that is no event, such as the battle pass.</summary>
    public static EventKind? Of(EScheduleContentsType type) => Array.Find(All, kind => kind.ContentsType == type);
}
