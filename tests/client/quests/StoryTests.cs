/*
 * Plays the story from the first chapter to the last and checks both the client's windows and the
 * realm's answers. Progress comes from real requests (Ask and Build), from deeds raised in the
 * realm, or from the StoryChapter cheat, which jumps ahead. Taps then go through the story window
 * or its panel on the main screen. Tasks in a chapter are claimed in order, so a test that needs a
 * later task first claims those before it. The last test plays nothing and walks through the
 * mission tables instead.
 */
using DataCenter;
using Engine;
using NetworkMessage;
using Realm;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests the story's chapters, their window, and their panel on the main screen.</summary>
public sealed class StoryTests : QuestTest
{
    /// <summary>
    /// Sends a request and lets the game run until the reply is there, then five steps more so that
    /// the client can react to it. A refusal is returned like any other reply, so the caller must
    /// check the result.
    /// </summary>
    private TReply Ask<TReply>(OBase.Network.INetworkSerializable request)
        where TReply : class, OBase.Network.INetworkSerializable
    {
        var reply = NetworkManager.Instance.Send<TReply>(request, handlesErrors: true);
        Until(() => reply.IsCompleted);
        Runtime.Step(5);
        return reply.Result!;
    }

    /// <summary>
    /// Sends the building request directly, without the build menu, and then runs 15 seconds for
    /// the construction. It fails at once if the realm refuses the place or the type.
    /// </summary>
    private void Build(EBuildingType type, int x, int y)
    {
        var request = new CS_BUILDING_CREATE
        {
            templateId = DataContext.Tables.BuildingBasic.GetDataNode(type)!.TemplateId,
            x = x,
            y = y,
        };
        Assert.Equal(EResultCS.Success, Ask<SC_BUILDING_CREATE>(request).result);
        Runtime.Run(15);
    }

    [Fact]
    public void The_first_chapter_is_played_claimed_and_followed_by_the_second()
    {
        Begin();
        Assert.True(IsWritten("Have 2 farms (1/2)"));
        // The Orchard is the second farm, which takes the first task from 1/2 to 2/2.
        Build(EBuildingType.Orchard, -6, 5);
        Assert.NotNull(Seen("StoryBox"));
        foreach (var building in new[] { "Temple", "Wall", "LumberMill" })
            Cheat("BuildingUpgradeByType", building);
        Build(EBuildingType.Pub, 5, 5);
        Do(DeedKind.ChestOpened);
        Do(DeedKind.Trained, 20);
        UIManager.Instance.ClosePopupAll();
        Assert.Equal(
            EResultCS.FailedQuestNotStarted,
            Ask<SC_GUIDE_MISSION_QUEST_RECEIVE_REWARD>(new CS_GUIDE_MISSION_QUEST_RECEIVE_REWARD { questTId = 102 }).result
        );
        // Sent twice: here it must fail because the tasks are unclaimed, and further down because
        // the chapter has already been paid.
        var chapter = new CS_GUIDE_MISSION_CHAPTER_RECEIVE_REWARD { chapterTemplateId = 1 };
        Assert.NotEqual(EResultCS.Success, Ask<SC_GUIDE_MISSION_CHAPTER_RECEIVE_REWARD>(chapter).result);

        Press("Story");
        PressFirst("Claim");
        Press("ClaimAll");
        Until(() => Told == "UIPubRewardPopup");
        Assert.True(Story.IsActivatedChapterAttianmentsAllRewarded);
        UIManager.Instance.GetLastOpenedPopup()!.Close();
        // Noted after the tasks have paid, so the 10 gems expected below are the chapter's reward
        // alone, paid once.
        var gems = Owned(ECurrencyType.Gem_Free);
        Press("FinishChapter");
        Press("Continue");
        Until(() => Told == "UIGuideMissionPopup" && IsWritten("Chapter 2 of 8"));
        Assert.NotEqual(EResultCS.Success, Ask<SC_GUIDE_MISSION_CHAPTER_RECEIVE_REWARD>(chapter).result);
        Assert.Equal(gems + 10, Owned(ECurrencyType.Gem_Free));

        // From chapter 2 one step back shows the finished chapter 1, and two steps forward show
        // chapter 3.
        Press("PreviousChapter");
        Until(() => IsWritten("Finished"));
        Press("NextChapter");
        Press("NextChapter");
        Until(() => IsWritten("has not been written"));
        Reconnect();
        Assert.Equal("Neighbours", Story.CurrentChapterNode!.Id);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_hand_shows_the_way_each_time_that_a_task_asks_for_another_round()
    {
        Begin();
        Cheat("StoryChapter", "4");
        // The second round proves that the hand comes back, not only that it appears once.
        for (var round = 0; round < 2; round++)
        {
            Press("Story");
            Until(() => Told == "UIGuideMissionPopup");
            PressFirst("Go");
            Until(() => IndicatorManager.Instance.CurrentGuideEffectId == "Upgrade");
        }
    }

    [Fact]
    public void The_panel_says_that_trained_soldiers_wait_and_fetches_them()
    {
        Begin();
        Build(EBuildingType.Orchard, -6, 5);
        Cheat("BuildingUpgradeByType", "Temple");
        Build(EBuildingType.Pub, 5, 5);
        Do(DeedKind.ChestOpened);
        // Claimed in order, since a task is refused while one before it is open. Training soldiers
        // is then the task on the panel.
        foreach (var done in new[] { 101, 102, 103, 104 })
            Ask<SC_GUIDE_MISSION_QUEST_RECEIVE_REWARD>(new CS_GUIDE_MISSION_QUEST_RECEIVE_REWARD { questTId = done });
        UIManager.Instance.ClosePopupAll();
        ShortcutManager.Instance.StartShortcut("SelectDesignatedBuilding(InfantryTraining,InfantryTraining)");
        Until(() => Seen("Infomation") is not null);
        Runtime.Run(0.7, 1 / 30.0);
        // Looks only among the buttons around the building, since the building itself has the same name.
        Fingers.Tap(Seen("Infomation")!.Parent!.Children.Single(static one => one.Active && one.Name == "InfantryTraining"));
        Press("Train");
        Until(() => IsWritten("ready to collect"), 600);
        Assert.True(Story.MainAttainmentData is { IsClaimable: true });

        UIManager.Instance.ClosePopupAll();
        // The first press only collects the soldiers and opens no window. The second press, with
        // nothing left to collect, opens the story.
        Press("Story");
        Until(() => TimeJobManager.Instance.GetFinishWaitingJob(ETimeJobType.SoldierTraining) is null);
        Assert.Equal("", Told);
        Press("Story");
        Until(() => Told == "UIGuideMissionPopup");
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_level_that_waits_for_a_mission_is_refused_and_leads_to_it()
    {
        Begin();
        foreach (var building in new[] { "Temple", "Wall", "LumberMill" })
            Cheat("BuildingUpgradeByType", building);
        Runtime.Run(5);
        UIManager.Instance.ClosePopupAll();
        var temple = ConstructionManager
            .Instance.Tiler!.GetVillageObjects<Building>()
            .First(one => one.BuildingType == EBuildingType.Temple)!;
        // The realm refuses by itself, whatever the client shows. The window opened next must give
        // the same reason and lead to the task.
        Assert.Equal(
            EResultCS.FailedPreConditionBuilding,
            Ask<SC_BUILDING_UPGRADE>(new CS_BUILDING_UPGRADE { objectId = temple.ObjectId }).result
        );
        UIManager.Instance.OpenPopupAsync<UIBuildingUpgradePopup>("UIBuildingUpgradePopup", popup => popup.SetData(temple));
        Until(() => IsWritten("Finish task 1-6 first"));
        Press("need1");
        Until(() => Told == "UIGuideMissionPopup" && IsWritten("Claim the tasks before this one first."));

        UIManager.Instance.ClosePopupAll();
        Runtime.Run(1);
        ShortcutManager.Instance.StartShortcut("OpenGuideMissionPopup(101, 1-1)");
        Until(() => Seen("Highlight") is not null);
        // Moving to chapter 2 lifts the condition that caused the refusal above.
        Cheat("StoryChapter", "2");
        Assert.True(BuildingUtils.IsUpgradableBuild(EBuildingType.Temple, 2));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_panel_is_pointed_at_when_nothing_happens_and_names_tasks_to_the_end()
    {
        Begin();
        Assert.False(IndicatorManager.Instance.IsFocusing);
        Until(() => IndicatorManager.Instance.IsFocusing, 15);
        // A tap anywhere else must end the pointing, and it must still be gone three seconds
        // later.
        Fingers.Tap(new System.Numerics.Vector2(1100, 400));
        Runtime.Run(3);
        Assert.False(IndicatorManager.Instance.IsFocusing);
        Cheat("StoryChapter", "3");
        Assert.NotNull(Seen("Story"));
        // There are 8 chapters, so 9 means that the story is over and the panel disappears.
        Cheat("StoryChapter", "9");
        Assert.Null(Seen("Story"));
        Assert.Null(Story.GetGuideMissionAttainmentData("Hearth_Wall"));
    }

    [Fact]
    public void No_mission_asks_for_a_building_that_the_missions_before_it_have_not_made_possible()
    {
        Begin();
        var tables = DataContext.Tables;
        // Holds the level that each building type has reached so far. It starts with the new city,
        // and each mission then raises it as if the player had done just what was asked.
        var levels = ConstructionManager
            .Instance.Tiler!.GetVillageObjects<Building>()
            .ToDictionary(one => one.BuildingType, one => one.Level);
        foreach (var row in tables.GuideMission.ChapterList.SelectMany(chapter => chapter.QuestList))
        {
            var what = row.RefNodeBy_AttainmentId()!.ParameterList;
            if (!what[0].Value.StartsWith("Building"))
                continue;
            var type = Enum.Parse<EBuildingType>(what[1].Value);
            // What the Temple opens at its present level and at all levels below.
            var opened = tables
                .BuildingTemple.DataList.Where(one => one.Level <= levels[EBuildingType.Temple])
                .SelectMany(one => one.OpenBuildingList);
            Assert.True(opened.Any(one => one.OpenBuildingId == type), row.Id);
            Assert.True(what[0].Value == "BuildingCount" || levels.ContainsKey(type), row.Id);
            // A task that counts buildings puts its type at level 1, whatever number it asks for.
            // Any other building task sets the level it asks for, so a goal of 5 gives 5.
            levels[type] = what[0].Value == "BuildingCount" ? 1 : (int)row.GoalAmount;
            var needs = tables
                .BuildingLevel.GetDataNode(type, levels[type])!
                .BuildConditionList.Select(one => one.RefNodeBy_NeedBuildingLevelId()!);
            // A type that is not in the city counts as level 0, so a need for it fails here with
            // the id of the mission.
            Assert.True(needs.All(need => levels.GetValueOrDefault(need.BuildingType) >= need.Level), row.Id);
        }
        Assert.Equal(10, levels[EBuildingType.Temple]);
        Assert.Equal(8, Story.Chapters.Count);
        Assert.All(
            tables.GuideMission.ChapterList,
            chapter => Assert.DoesNotContain(chapter.QuestList, row => row.PrevQuest is { } id && chapter.GetQuestNode(id) is null)
        );
    }
}
