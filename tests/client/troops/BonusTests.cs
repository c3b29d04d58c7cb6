/*
 * Checks boosts, stewards and the missions of the observation post, both in the client's data and
 * in its windows. Conditions are set on the realm's side, with a cheat or with InRealm, and the
 * test waits until the client has heard of them. PutInCharge and Begin hold the steps that are
 * repeated. The mission tests also call StartGame and Enter a second time, to see that a mission
 * outlives the run of the client that began it.
 */
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests boosts, commanders in charge of buildings, and their missions.</summary>
public sealed class BonusTests : ArmyTest
{
    private static DispatchControl Missions => DispatchControl.Instance;

    [Fact]
    public void A_boost_is_seen_until_it_ends()
    {
        var gathering = StatManager.Instance.GetStatFloatValue("SpeedUp_Gathering");
        Cheat("BuffAdd", "SpeedUp_Gathering_8H");
        Assert.True(StatManager.Instance.GetStatFloatValue("SpeedUp_Gathering") > gathering);
        Assert.Contains(UITempleBuffListPopup.GetLines(ETempleBuffCategory.Economic), line => line.Name == "Boosts");
        Press("BuffIcon");
        Until(() => Seen("ToolTipBuff") is not null);

        // Ends the boost by a message instead of waiting for its time to run out. Every buff that
        // the HUD shows is reported as deleted, and both the icon and the tooltip that is open
        // must go.
        var running = BuffManager.Instance.GetHUDDisplayBuffList();
        InRealm(player => player.Send(new SC_CHANGE_BUFF_DATA { deleted = running }));
        Until(() => Seen("ToolTipBuff") is null && Seen("BuffIcon") is null);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void An_upgrade_that_lowers_a_value_says_so()
    {
        // From level to level, the trading post's toll falls while its power rises.
        Open(EBuildingType.TradingPost, "Upgrade");
        Until(() => Seen("UIBuildingUpgradePopup") is not null);
        var texts = Seen("UIBuildingUpgradePopup")!.FindAllBelow<Label>().Select(static label => label.Text).ToList();
        // One text alone may announce a fall in percent, in the form " - 5%", while any number of
        // rises may stand beside it.
        Assert.Single(texts, static text => text.StartsWith(" - ") && text.EndsWith('%'));
        Assert.Contains(texts, static text => text.StartsWith(" + "));
    }

    [Fact]
    public void A_steward_blesses_no_building_but_his_own_and_asks_before_he_leaves_another()
    {
        var guoheng = Commander("Guoheng");
        // In the quarry Guoheng's blessing must give no line. Once he is in the academy the same
        // list must have it, so the two checks together show that the building decides.
        PutInCharge(guoheng, EBuildingType.Quarry);
        Assert.DoesNotContain(UITempleBuffListPopup.GetLines(ETempleBuffCategory.Economic), line => line.Name == "Stewards' blessings");
        Open(EBuildingType.Academy, "Deploy");
        Press("PutInCharge");
        // Answers the question that comes up because he is still in charge of the quarry.
        Press("button1");
        Until(() => guoheng.DeployedBuildingType == EBuildingType.Academy);
        Assert.Contains(UITempleBuffListPopup.GetLines(ETempleBuffCategory.Economic), line => line.Name == "Stewards' blessings");
        Assert.Equal(0, new HasDeployReddotForBuildingType { BuildingType = EBuildingType.Academy }.Internal_Evaluate());
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_commander_whom_the_player_has_chosen_stays_chosen_while_others_march()
    {
        PutInCharge(Commander("Seojin"), EBuildingType.Academy);
        Open(EBuildingType.Academy, "Deploy");
        Until(() => Seen("UIDeployPopup") is not null);
        Fingers.Tap(Seen("UIDeployPopup")!.FindBelow<UIDeployCommander>()!.Owner);
        // Raises the update by hand between the choice and the press, as news of other commanders
        // would. If the refresh dropped the choice, Guoheng, whom the tap has picked, would not be
        // put in charge and the wait would fail.
        CommanderManager.Instance.OnCommandersUpdated.Raise();
        Press("PutInCharge");
        Until(() => Commander("Guoheng").DeployedBuildingType == EBuildingType.Academy);
    }

    // Puts a commander in charge of a building, as older versions did even where the commander's blessing does not work.
    private void PutInCharge(CommanderData commander, EBuildingType type)
    {
        InRealm(player =>
        {
            // Changes the realm's record itself and then sends it, so that server and client agree
            // without the popup and its questions. The client hears of it later, hence the wait.
            var record = player.Part<global::Realm.Army>().Commanders[commander.TemplateId];
            record.deployBuilding = type;
            player.Send(new SC_CHANGE_COMMANDER_DATA { updated = [record] });
        });
        Until(() => commander.DeployedBuildingType == type);
    }

    [Fact]
    public void A_mission_is_begun_given_up_begun_again_and_claimed_after_a_restart()
    {
        // Selects the building directly, since a tap on its middle would hit the balloon over it.
        var post = Find(EBuildingType.ObservationPost);
        CameraManager.Instance.FocusTo(post).Forget();
        Runtime.Run(1, 1 / 30.0);
        post.ReverseSelector();
        Runtime.Run(0.7, 1 / 30.0);
        Press("Dispatch");
        var points = ActionPoints;
        Begin();
        Assert.True(ActionPoints < points);
        Press("CancelMission");
        Press("button1");
        // Giving up must free the commanders and take the mission off the day's count. The next
        // Begin depends on this, because it waits for a count of exactly 1.
        Until(() => Missions.IsAllReadyDispatch && Missions.TodayDispatchCount == 0);
        Begin();
        // ToArray fixes the list while the commanders are away. Left lazy, the query would run
        // again after the claim, find nobody, and let the last check pass over an empty list.
        var away = CommanderManager
            .Instance.CommanderList.Where(one => !Missions.IsDispatchableCommander(one.TemplateId))
            .Select(one => one.TemplateId)
            .ToArray();
        Assert.NotEmpty(away);

        // While the mission runs, the balloon over the post proposes to explore, as long as a scout is free.
        Assert.Equal("Exploration", BuildingPromotion.Of(post)?.TextId);
        HashSet<Vector2Int> taken = [];
        foreach (var scout in ScoutManager.Instance.UnlockedScoutDataList.ToList())
        {
            // Picks the nearest fog outside the cells already given out, so that each scout gets a
            // goal of its own. Value throws if no such fog is left.
            var cell = FogManager.Instance.FogData.FindNearestFogIndex(MyCharacterContextManager.Instance.CityPosition, taken)!.Value;
            ScoutManager.RequestExplore(scout, FogData.CentreOf(cell));
            Until(() => !scout.CanScout);
            taken.UnionWith(scout.SelectedFogData?.IndexDataGroup ?? []);
        }
        Assert.Null(BuildingPromotion.Of(post));

        Cheat("DispatchComplete");
        StartGame();
        Enter();
        // Read after the restart and before the claim, so that the gain can come only from what
        // follows.
        var gold = Owned(ECurrencyType.Gold);
        CameraManager.Instance.FocusTo(Find(EBuildingType.ObservationPost)).Forget();
        Runtime.Run(1, 1 / 30.0);
        Press("Promote_ObservationPost");
        Press("ClaimMission");
        Until(() => Seen("UIDispatchCompletePopup") is not null && Seen("MissionDone") is not null);
        Assert.True(Owned(ECurrencyType.Gold) > gold);
        Assert.All(away, id => Assert.True(Missions.IsDispatchableCommander(id)));
        Assert.Equal(("", 1), (Errors(), Missions.TodayDispatchCount));
    }

    [Fact]
    public void A_mission_that_is_claimed_on_the_next_day_can_begin_again_at_once()
    {
        Open(EBuildingType.ObservationPost, "Dispatch");
        Begin();
        Cheat("NewDay");
        // The day's count is back at 0 although yesterday's mission is still unclaimed. Claiming
        // it must not use up the new day, or the last Begin would never see its count of 1.
        Until(() => Missions.TodayDispatchCount == 0);
        StartGame();
        Enter();
        Open(EBuildingType.ObservationPost, "Dispatch");
        Press("ClaimMission");
        Until(() => Seen("UIDispatchCompletePopup") is not null && Missions.IsAllReadyDispatch);
        Press("take");
        Until(() => Seen("UIDispatchCompletePopup") is null);
        Begin();
    }

    // Sends a commander on the first mission of the open window.
    private void Begin()
    {
        Until(() => Seen("BeginMission") is not null);
        Runtime.Run(0.5, 1 / 60.0);
        // The rows are children of one parent. Inactive ones are skipped, and the greatest Y marks
        // the first mission.
        var first = Seen("DispatchRow")!.Parent!.Children.Where(row => row.Active).MaxBy(row => row.Position.Y)!;
        Fingers.Tap(first.FindBelow<UICostButtonWidget>()!.Button.Owner);
        Press("MissionCommander");
        Press("SendOut");
        // Expects no other mission to count for this day, since the count must become exactly 1.
        Until(() => Missions.TodayDispatchCount == 1 && Seen("SendOut") is null);
    }
}
