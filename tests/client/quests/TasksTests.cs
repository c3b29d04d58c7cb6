/*
 * Follows side quests and daily tasks from a deed raised in the realm to the reward that the
 * player receives. Rewards are claimed either by taps in the quest window or by ClaimDaily, which
 * asks the realm directly and shows its refusals. Several tests hold back requests through
 * Realm.Requests.Catch, where true means that the request goes no further. The midnight tests rely
 * on Begin starting 40 seconds before the day ends. The last two tests call the quest manager
 * itself, without the window.
 */
using Engine;
using NetworkMessage;
using Realm;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests side quests and daily tasks, from what the player does to the reward.</summary>
public sealed class TasksTests : QuestTest
{
    private const int Build = 1;
    private const int Train = 2;
    private const int Beat = 5;
    /// <summary>
    /// A chest is a daily quest too, and is claimed by its group id like the tasks above.
    /// </summary>
    private const int FirstChest = 21;

    private static long Points => MyCharacterContextManager.Instance.GetResourceAmount(EPointType.DailyQuestPoint);

    /// <summary>
    /// Claims by group id past the window, so that claims which the window would not offer can be
    /// tried as well. It returns the realm's result once the reply is in.
    /// </summary>
    private EResultCS ClaimDaily(int group)
    {
        var reply = NetworkManager.Instance.Send<SC_DAILY_QUEST_RECEIVE_REWARD>(
            new CS_DAILY_QUEST_RECEIVE_REWARD { groupTemplateId = group },
            handlesErrors: true
        );
        Until(() => reply.IsCompleted);
        Runtime.Step(5);
        return reply.Result!.result;
    }

    [Fact]
    public void A_side_quest_toasts_pays_once_and_makes_room_for_the_next_of_its_kind()
    {
        Begin();
        // More than needed, since 100 is enough in the next test. The following quest must still
        // begin at 0/1,000, so the surplus is not carried over.
        Do(DeedKind.Trained, 150);
        Until(() => IsWritten("Task done: An army of one's own I"));
        var gems = Owned(ECurrencyType.Gem_Free);
        Press("quests");
        Press("Claim");
        // Taps the same button again before its row has faded. The gems below must rise by 3, not
        // by 6.
        Fingers.Tap(Seen("Claim")!);
        Runtime.Run(1, 1 / 60.0);
        Assert.Equal(gems + 3, Owned(ECurrencyType.Gem_Free));
        Assert.Null(Quests.GetSpecificSideQuest(11));
        Assert.True(IsWritten("Train soldiers (0/1,000)"));

        Do(DeedKind.Trained, 7);
        // Loads everything again from the realm, which must remember both the claimed quest and
        // the 7 soldiers of the next one.
        Reconnect();
        Assert.Equal((null, 7), (Quests.GetSpecificSideQuest(11), Quests.GetSpecificSideQuest(12)!.CurrentAmount));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_claim_without_an_answer_does_not_block_the_next()
    {
        Begin();
        Do(DeedKind.Trained, 100);
        // Swallows the claim without any reply, so the client has to give up waiting by itself
        // within the 6 seconds below.
        Realm!.Requests.Catch = (_, request) => request is CS_SIDE_QUEST_RECEIVE_REWARD;
        Press("quests");
        PressFirst("Claim");
        Runtime.Run(6);
        Realm.Requests.Catch = null;
        PressFirst("Claim");
        Assert.Null(Quests.GetSpecificSideQuest(11));
    }

    [Fact]
    public void Claimed_tasks_fill_the_bar_and_open_a_chest()
    {
        Begin();
        Do(DeedKind.Trained, 100);
        Do(DeedKind.Beaten, 3);
        // Both refusals are told apart: the chest exists but lacks its points, while 999 is no
        // task at all.
        Assert.Equal(EResultCS.FailedQuestNotReceivableState, ClaimDaily(FirstChest));
        Assert.Equal(EResultCS.FailedQuestNotExist, ClaimDaily(999));
        Press("quests");
        Press("DailyTab");
        PressFirst("Claim");
        PressFirst("Claim");
        // Each of the two tasks gives 10 points.
        Assert.Equal(20, Points);
        Assert.Equal(EResultCS.FailedQuestNotReceivableState, ClaimDaily(Train));
        Press("ReadyChest");
        Until(() => Told != "Quest");
        Assert.True(Quests.GetSpecificDailyQuest(FirstChest)!.IsRewareded);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Take_all_also_takes_the_chest_that_the_tasks_have_filled()
    {
        Begin();
        Do(DeedKind.Trained, 100);
        Do(DeedKind.Beaten, 3);
        Press("quests");
        Press("DailyTab");
        // When this is pressed the chest is not ready yet. It is filled only by the points of the
        // tasks taken in the same run, so it has to be looked for after them.
        Press("TakeAll");
        Until(() => Told == "UIPubRewardPopup");
        Runtime.Step(5);
        Assert.True(Quests.GetSpecificDailyQuest(FirstChest)!.IsRewareded);
        // Opening the chest does not use up the points.
        Assert.Equal((20, ""), (Points, Errors()));
    }

    [Fact]
    public void What_nobody_can_do_any_more_counts_as_done()
    {
        const int Research = 6;
        const int Scout = 10;
        const int StoryScout = 304;
        Begin();
        Cheat("StoryChapter", "3");
        InRealm(static player =>
        {
            // Sets the levels in the realm's own data, so that nothing is left to build and no
            // deed is raised.
            foreach (var building in player.Part<global::Realm.City>().Buildings.Values)
                building.level = 99;
        });
        Cheat("ResearchAll");
        Cheat("FogAllClear");
        Runtime.Run(0.5, 0.1);
        Assert.All([Build, Research, Scout], static group => Assert.True(Quests.GetSpecificDailyQuest(group)!.IsCompelete));
        Assert.True(Story.GetGuideMissionAttainmentData(StoryScout)!.IsCompelete);
        // Soldiers can still be trained, so this task must not be completed along with the others.
        Assert.False(Quests.GetSpecificDailyQuest(Train)!.IsCompelete);
        Assert.Equal(EResultCS.Success, ClaimDaily(Scout));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_claim_that_arrives_after_midnight_counts_for_the_new_day_once()
    {
        Begin(nearMidnight: true);
        Do(DeedKind.Trained, 100);
        // Stops one second before midnight. The claim is sent now but handled 3 seconds later, so
        // about 2 seconds into the new day.
        Runtime.Run((TimeUtil.NextDayResetDateTime - TimeUtil.Now).TotalSeconds - 1);
        Realm!.Requests.Catch = (player, request) =>
        {
            if (request is not CS_DAILY_QUEST_RECEIVE_REWARD)
                return false;
            // Must come before the delayed call, or the claim would be caught again when it is
            // handed on.
            Realm.Requests.Catch = null;
            Realm.After(TimeSpan.FromSeconds(3), () => Realm.Requests.Handle(player, request));
            return true;
        };
        Assert.Equal(EResultCS.Success, ClaimDaily(Train));
        Runtime.Run(5);
        Assert.Equal(EResultCS.FailedQuestNotReceivableState, ClaimDaily(Train));
        // The 10 points belong to the new day, and the late claim has used up that day's claim as
        // well.
        Assert.Equal((10, true), (Points, Quests.GetSpecificDailyQuest(Train)!.IsRewareded));
    }

    [Fact]
    public void At_midnight_the_points_and_what_is_claimed_begin_anew_and_what_is_begun_stays()
    {
        Begin(nearMidnight: true);
        Do(DeedKind.Trained, 100);
        Do(DeedKind.Beaten, 2);
        Assert.Equal(EResultCS.Success, ClaimDaily(Train));
        for (var level = 1; level < 4; level++)
            Cheat("BuildingUpgradeByType", "Temple");
        Runtime.Run(45);

        // The first look sees the client as it crossed midnight, and the second sees what the
        // realm sends after a reconnect. Both must agree.
        for (var look = 0; look < 2; look++)
        {
            Assert.Equal(0, Points);
            // Claimed, so it starts again at 0. Its goal is now 300, where 100 was enough before
            // the Temple was upgraded three times.
            Assert.Equal((EQuestState.Progress, 0, 300), State(Train));
            // Begun but not claimed, so 2 of 3 are kept.
            Assert.Equal((EQuestState.Progress, 2, 3), State(Beat));
            Assert.Equal((EQuestState.Complete, 3, 3), State(Build));
            Reconnect();
        }

        static (EQuestState, long, long) State(int group) =>
            Quests.GetSpecificDailyQuest(group) is { } task ? (task.State, task.CurrentAmount, task.GoalAmount) : default;
    }

    [Fact]
    public void An_unknown_record_costs_only_itself()
    {
        Begin();
        // The unknown record stands first, so the test fails if it stops the rest of the batch.
        Quests.UpdateDailyQuests([new() { groupTemplateId = 999 }, new() { groupTemplateId = Beat, attainValue = 2 }]);
        Quests.UpdateSideQuests([new() { questTemplateId = 999 }]);
        Assert.Equal(2, Quests.GetSpecificDailyQuest(Beat)!.CurrentAmount);
        Assert.DoesNotContain(Quests.GetWholePureQuests(), quest => quest.IsCompelete);
    }

    [Fact]
    public void Claims_run_one_at_a_time_and_one_that_fails_holds_up_no_later_ones()
    {
        Begin();
        var tasks = Quests.GetSideQuests().Take(3).ToArray();
        var failing = Quests.TakeAll(
            tasks,
            task => task == tasks[1] ? throw new InvalidOperationException("The line broke") : Task.FromResult(true)
        );
        // Read straight after the call, so the failure must already be in the returned task. The
        // reward window below shows that the other claims were still made.
        Assert.IsType<InvalidOperationException>(failing.Exception?.InnerException);
        Until(() => Told == "UIPubRewardPopup");

        var asked = 0;
        var answer = new TaskCompletionSource<bool>();
        var first = Quests.TakeAll(tasks, Ask);
        var second = Quests.TakeAll(tasks, Ask);
        // While the first run waits for its answer, a second one ends at once and asks for
        // nothing.
        Assert.True(second.IsCompletedSuccessfully);
        Assert.Equal(1, asked);
        // All calls of Ask share this one answer, so the remaining two go through without waiting.
        // An answer of false does not end the run, and asked reaches 3.
        answer.SetResult(false);
        Until(() => first.IsCompletedSuccessfully);
        Assert.Equal(tasks.Length, asked);

        Task<bool> Ask(QuestAttainment _)
        {
            asked++;
            return answer.Task;
        }
    }
}
