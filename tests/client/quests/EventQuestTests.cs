/*
 * Feeds quest records straight into the quest manager and checks what it reports back. Both tests
 * call Begin, register quests from the data tables under schedule ids of their own choice, and
 * only then push records as the server would. The first test follows one event's chests through
 * counting, claiming and removal. The second lets the clock pass midnight and compares the sums of
 * four quest groups before and after.
 */
using DataCenter;
using NetworkMessage;
using Realm;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests the quests of events and of the pass, with data as the server will send it.</summary>
public sealed class EventQuestTests : QuestTest
{
    private const int Schedule = 97;

    [Fact]
    public void Chests_count_each_claimed_quest_once_and_open_in_order()
    {
        Begin();
        var row = DataContext.Tables.EventDailyOpenQuest.DataList[0];
        var columns = row
            .DayGroupList.SelectMany(day => day.SubGroupList, (day, one) => (day.DayNumber, one.ColumnNumber, one.QuestList.AsEnumerable()))
            .ToList();
        Quests.AddEventDailyOpenQuests(Schedule, columns);
        Quests.AddEventDailyOpenSectionQuest(Schedule, row.RewardSectionList);
        // One more than the first chest needs: if it needs 3, then 4 are held, the first chest is
        // complete, and the second shows 0 until the first is claimed, then 4.
        var count = row.RewardSectionList[0].ClearQuestCount + 1;
        var claimed = columns
            .SelectMany(column => column.Item3)
            .Take(count)
            .Select(quest => new EventDailyOpenQuestAttainData
            {
                scheduleTemplateId = Schedule,
                questTemplateId = quest.TemplateId,
                rewarded = true,
            })
            .ToList();
        // The same records come twice in one batch, and the count must not double.
        Quests.UpdateEventDailyOpenQuests([.. claimed, .. claimed]);
        var (held, _, chests) = Quests.GetEventDailyOpenSectionQuestInfos(Schedule);
        Assert.Equal((count, true, 0), (held, chests![0].IsCompelete, chests[1].CurrentAmount));
        Assert.Equal(1, Quests.GetRewardReddotsCount(Schedule, EEventType.EventDailyOpenQuest));

        // The second chest must stay closed while the first is unclaimed.
        Quests.ClaimEventDailyOpenSectionQuest(Schedule, 1);
        Assert.False(chests[1].IsRewareded);
        Quests.InitializeEventDailyOpenSectionQuest([new() { scheduleTId = Schedule, lastRewardedSectionIndex = 0 }]);
        Assert.Equal((true, count), (chests[0].IsRewareded, chests[1].CurrentAmount));
        Quests.RemoveQuestForEndEvent(Schedule, EEventType.EventDailyOpenQuest);
        Assert.Null(Quests.GetEventDailyOpenQuests(Schedule, 1, 1));
    }

    [Fact]
    public void Midnight_resets_the_daily_quests_of_events_and_of_the_pass_and_no_others()
    {
        Begin(nearMidnight: true);
        var simple = DataContext.Tables.EventSimpleQuest.DataList[0].QuestList;
        var daily = DataContext.Tables.EventDailyResetQuest.DataList[0].QuestList;
        Quests.InitializeEventSimpleQuests(91, simple);
        Quests.InitializeEventDailyResetQuests(92, daily);
        Quests.UpdateEventSimpleQuests([
            new()
            {
                scheduleTemplateId = 91,
                questTemplteId = simple[0].TemplateId,
                attainValue = 1,
            },
        ]);
        Quests.UpdateEventDailyResetQuests([
            new() { scheduleTemplateId = 99 },
            new()
            {
                scheduleTemplateId = 92,
                questTemplateId = daily[0].TemplateId,
                attainValue = 1,
            },
        ]);
        Do(DeedKind.Built);
        Do(DeedKind.Researched);
        Runtime.Run(0.5, 0.1);
        Assert.Equal([1, 1, 1, 1], Counts());
        // The start was 40 seconds before midnight, so these 45 seconds cross it.
        Runtime.Run(45);
        Assert.Equal([1, 0, 0, 1], Counts());

        static IEnumerable<long> Counts() =>
            new[]
            {
                Quests.GetEventOnlyWholeQuests(91)!,
                Quests.GetEventOnlyWholeQuests(92)!,
                Quests.GetBattlePassDailyQuests(),
                Quests.GetBattlePassSeasonQuests(),
            }.Select(quests => quests.Sum(quest => quest.CurrentAmount));
    }
}
