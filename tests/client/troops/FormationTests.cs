/*
 * Tests the formation window, the march list and what happens to troops on their way. Form returns
 * the Formation that the open window itself uses, so a test can change the choice there directly
 * and then press the window's buttons to act on it. Where the city's stock decides a number, the
 * test reads it first and compares with it later instead of writing it down. Events from outside
 * come through InRealm, Cheat or a direct request, and Until waits for the client to take them in.
 */
using System.Numerics;
using ClientNetwork;
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;
using static Verdanth.DifficultyPowerHelper.EExpectedDifficulty;

namespace Verdanth.Tests;

public sealed class FormationTests : ArmyTest
{
    [Fact]
    public void Soldiers_never_exceed_what_the_commanders_lead()
    {
        var formation = Form(LookAtMonster());
        // Keeps only commanders who may lead with a second one beside them. The test needs at
        // least two of them.
        var leaders = CommanderManager.Instance.CommanderList.Where(static one => one.IsPossibleRegisterSubCommander()).ToList();
        formation.ChoosePrimary(leaders[0]);
        formation.ChooseSecondary(leaders[1]);
        var withSecond = formation.Capacity;
        Assert.Equal(withSecond, formation.SoldierCount);

        // Asks for far more than exists. The amount must be cut so that the total stays at the
        // capacity, without the sum overflowing.
        formation.SetAmount(formation.Rows[^1], long.MaxValue);
        Assert.Equal(withSecond, formation.SoldierCount);
        formation.RemoveSecondary();
        // Losing the second commander must lower the capacity by at least one, and the soldiers
        // already chosen must shrink with it.
        Assert.InRange(formation.Capacity, 1, withSecond - 1);
        Assert.Equal(formation.Capacity, formation.SoldierCount);

        // A commander of grade 1 cannot have a second one.
        formation.ChoosePrimary(CommanderManager.Instance.CommanderList.First(static one => one.Grade == 1)!);
        // The call is expected to be ignored without an error, leaving the place empty.
        formation.ChooseSecondary(leaders[1]);
        Assert.Null(formation.Secondary);

        // Exactly the soldiers that the window has shown leave the city.
        var (soldiers, going) = (AtHome, formation.SoldierCount);
        Press("March");
        // A second tap straight after the first must not send another troop: one is out, and the
        // soldiers have been taken from the city once.
        Fingers.Tap(Seen("March")!);
        Runtime.Run(1, 1 / 30.0);
        Assert.Equal((1, soldiers - going), (TroopsOut, AtHome));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_leader_who_offers_himself_makes_the_whole_troop_stronger()
    {
        var formation = Form(LookAtMonster());
        formation.ChoosePrimary(Commander("Bjorulf"));
        var before = formation.CommanderGodPower + formation.SoldierGodPower;
        Press("Stronger");
        Assert.NotEqual(Commander("Bjorulf"), formation.Primary);
        Assert.True(formation.CommanderGodPower + formation.SoldierGodPower > before);
        // Nobody better may be left after the offer is taken, which shows that it named the best
        // leader at once and not just a better one.
        Assert.Null(formation.StrongerLeader);

        // A bonus for all kinds of soldiers must not change their order: the best still come first.
        var tiers = formation.Rows.Select(static row => row.Soldier.UnitTier).ToList();
        // Soldiers of equal tier may stand side by side. The check fails only where a higher tier
        // follows a lower one.
        Assert.Equal(tiers.OrderDescending(), tiers);
    }

    [Fact]
    public void A_rare_beginner_pushes_nobody_out_who_is_stronger()
    {
        var monster = LookAtMonster();
        // Built from a plan without opening the window. The second formation uses the same plan,
        // so a difference between them could come only from the new commander.
        var before = new Formation(new MarchPlan(monster.Position, monster, ETargetType.Action, null, []));
        var beginner = DataContext.Tables.CommanderBasic.GetDataNode("Nefira")!.TemplateId;
        Cheat("CommanderCreate", $"{beginner}");
        Until(() => CommanderManager.Instance.GetCommander(beginner) is not null);
        var after = new Formation(before.Plan);
        Assert.Equal((before.Primary, before.Secondary), (after.Primary, after.Secondary));
    }

    [Fact]
    public void Monsters_that_others_have_fought_are_as_many_as_their_panel_says()
    {
        var monster = LookAtMonster();
        var formation = Form(monster);
        Assert.Equal(monster.CurSoldierAmount, formation.Outlook?.Foes);
        // Changes the monster's data in the client while the window is open. The outlook must
        // follow to 7 without the formation being made anew.
        monster.UpdateBattleData(new() { maxSoldierAmount = monster.MaxSoldierAmount, curSoldierAmount = 7 });
        Assert.Equal(7, formation.Outlook?.Foes);
    }

    [Fact]
    public void Against_weak_monsters_as_many_go_as_make_victory_likely_and_no_more()
    {
        var formation = Form(LookAtMonster());
        // The number that the window proposes at first. "Enough" must come down to half of it or
        // less, and "Fill" must bring it back exactly.
        var all = formation.SoldierCount;
        Press("Enough");
        Assert.InRange(formation.SoldierCount, 1, all / 2);
        Assert.Equal(Victory, formation.Outlook?.Outcome);
        // Every soldier who goes must be of the category that the outlook gives as Feared. Rows
        // left at zero do not count.
        Assert.All(
            formation.Rows.Where(static row => row.CurrentAmount > 0),
            row => Assert.Equal(formation.Outlook!.Feared, row.Soldier.UnitCategory)
        );
        Assert.Contains(formation.Outlook!.Weakness!, formation.Outlook.Describe());
        Assert.Null(Seen("Enough"));
        var last = formation.Rows.Last(static row => row.CurrentAmount > 0)!;
        // Shows that the number was the smallest that will do: with one soldier fewer in the last
        // row used, the outcome is no longer Victory.
        formation.SetAmount(last, last.CurrentAmount - 1);
        Assert.NotEqual(Victory, formation.Outlook?.Outcome);
        Press("Fill");
        Assert.Equal(all, formation.SoldierCount);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_march_list_sends_the_troop_that_it_proposes_and_tells_how_that_will_end()
    {
        LookAtMonster().RequestMarch();
        Until(() => Seen("readyOutcome") is not null);
        Press("marchNow");
        Until(() => TroopsOut == 1 && Seen("UITroopProcessionLayerPopup") is null);
        // The march must start from the list itself, so the formation window may not have opened
        // on the way.
        Assert.Equal((null, ""), (Seen("UIOrganizeTroopPopup"), Errors()));
    }

    [Fact]
    public void The_march_list_proposes_a_commander_again_as_soon_as_he_is_home_and_its_button_stays_where_it_is()
    {
        var leader = Form(LookAtMonster()).Primary!.Name;
        March();
        // The first troop has taken its leader along, so the list for this second target must name
        // somebody else.
        LookAtNearest(static one => one is NPCData { npcLevel: 2 }).RequestMarch();
        Until(() => Seen("readyOutcome") is not null);
        Assert.NotEqual(leader, Proposed());
        Runtime.Run(1, 0.1);
        // Measured after the list has had time to settle, and compared once the proposal has
        // changed. The list stays open throughout the wait for the troop.
        var button = ButtonPlace();
        WaitForAllToBeHome();
        Until(() => Proposed() == leader);
        Runtime.Run(1, 0.1);
        Assert.Equal(button, ButtonPlace());

        string Proposed() => Seen("leaderName")!.Find<Label>()!.Text;
        // Rounded to a whole number, so that a tiny fraction in the layout does not count as a
        // move.
        int ButtonPlace() => (int)MathF.Round(Seen("marchNow")!.MakeRect().OnScreen.Y);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    public void While_fewer_are_at_home_the_march_list_offers_the_troop_that_waits_outside(long left)
    {
        var monster = LookAtMonster();
        // Marches to open ground 60 beside the monster, without a target, so that the troop stops
        // there and holds.
        MyCharacterContextManager.Instance.MyCityData!.MarchToTarget(monster.Position + new Vector2(60, 0), null, ETargetType.Action);
        March();
        var troop = TroopManager.Instance.GetPlayerUserTroops().Single();
        Until(() => troop.CurrentTroopState == TroopState.Holding, 600);
        // Cuts each kind of living soldier at home down to at most left. The change is never
        // positive: with left = 3, a group of 10 gets -7, while a group of 2 gets 0 and not +1.
        InRealm(player =>
            Realm!
                .Feature<global::Realm.ArmyFeature>()
                .Change(
                    player,
                    EUpdateReasonType.Init,
                    [
                        .. player
                            .Part<global::Realm.Army>()
                            .Soldiers.Where(static group => group.Key.State == ESoldierState.Alive)
                            .Select(group => (group.Key.TemplateId, group.Key.State, Math.Min(0, left - group.Value))),
                    ]
                )
        );
        var atHome = new Formation(new MarchPlan(Vector2.Zero, null, ETargetType.Action, null, []));
        Assert.Equal(DifficultyPowerHelper.EExpectedDifficulty.Victory, atHome.JudgeAgainst(((FieldObjectNpcTroop)monster).LevelNode));
        monster.RequestMarch();
        Press("march");
        // The troop outside must receive the order itself, which shows in its new target.
        Until(() => troop.MoveTargetObjectId == monster.ObjectId);
    }

    [Fact]
    public void The_march_list_goes_with_the_view_and_says_so_only_of_a_target_that_has_left_the_world()
    {
        var monster = LookAtMonster();
        var (id, place) = (monster.ObjectId, monster.GetWorldPosition());
        Open();
        // The monster still exists in the realm here, and only the client drops it as the view
        // moves 2000 away. This case comes first because a toast from the other one would still be
        // read as the last.
        CameraManager.Instance.SetViewPointOnField(place + new Vector2(2000, 0), teleport: true);
        Until(() => Seen("UITroopProcessionLayerPopup") is null && FieldObjectContextManager.Instance.GetFieldObject(id) is null);
        Assert.NotEqual("DespawnedTargetFieldObject", GameStarter.ExtraContextData.LastOpenedToastId);

        monster = LookAtMonster();
        id = monster.ObjectId;
        Open();
        // Now the target is gone from the realm itself, and the list must close with a toast that
        // says so.
        InRealm(_ => Realm!.Feature<global::Realm.MapFeature>().Remove(id));
        Until(() => Seen("UITroopProcessionLayerPopup") is null);
        Assert.Equal("DespawnedTargetFieldObject", GameStarter.ExtraContextData.LastOpenedToastId);

        // Reads the variable monster at the time of the call, so the second call opens the list
        // for the monster that was found second.
        void Open()
        {
            monster.RequestMarch();
            Until(() => Seen("UITroopProcessionLayerPopup") is not null);
        }
    }

    [Fact]
    public void An_empty_troop_stays_and_the_server_answers_a_march_at_a_target_that_has_gone()
    {
        var monster = LookAtMonster();
        var formation = Form(monster);
        Press("Empty");
        Press("March");
        Assert.Equal(0, TroopsOut);
        Assert.NotNull(Seen("UIOrganizeTroopPopup"));

        // The id is kept so that the wait can tell when the client has dropped the object, while
        // the window still has it as its target.
        var id = monster.ObjectId;
        InRealm(_ => Realm!.Feature<global::Realm.MapFeature>().Remove(id));
        Until(() => FieldObjectContextManager.Instance.GetFieldObject(id) is null);
        Press("Fill");
        Press("March");
        // After the failed march the choice is emptied. That is the sign that the server's answer
        // has come, so the checks on the window and the troops wait for it.
        Until(() => formation.SoldierCount == 0);
        Assert.NotNull(Seen("UIOrganizeTroopPopup"));
        Assert.Equal((0, ""), (TroopsOut, Errors()));
    }

    [Fact]
    public void A_preset_is_there_on_another_device_and_loads_what_is_free()
    {
        var formation = Form(LookAtMonster());
        formation.ChoosePrimary(Commander("Sylva"));
        formation.ChooseSecondary(Commander("Seojin"));
        formation.Empty();
        formation.SetAmount(formation.Rows[0], 123);
        TroopDeckManager.Instance.SaveDeckData(formation.ToDeck(2));
        Until(() => TroopDeckManager.Instance.GetDeckDataByNumber(2) is not null);
        // Sends Seojin out as a leader with 50 soldiers, so that the second commander of the saved
        // preset is not free when it is loaded.
        formation.ChoosePrimary(Commander("Seojin"));
        formation.Empty();
        formation.SetAmount(formation.Rows[0], 50);
        March();

        // Deletes what this device has stored, so that after the restart the preset can come only
        // from the server.
        OrvekPlayerPrefs.DeleteUnique(OrvekPlayerPrefsKey.OfCharacter("MyDeckData_2"));
        OrvekPlayerPrefs.DeleteUnique(OrvekPlayerPrefsKey.OfCharacter("DeckDataLastUpdatedTimeKey"));
        StartGame();
        Enter();
        Until(() => TroopDeckManager.Instance.GetDeckDataByNumber(2) is not null);
        formation = Form(LookAtWood());
        Press("Preset2");
        Assert.Equal((Commander("Sylva"), 123, 2), (formation.Primary, formation.SoldierCount, formation.LoadedDeckNumber));
        Assert.Null(formation.Secondary);
        formation.ChoosePrimary(Commander("Theron"));
        // A change by hand cuts the tie to the preset, so the window no longer names one as
        // loaded.
        Assert.Null(formation.LoadedDeckNumber);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_window_hears_who_comes_home_and_who_falls_and_keeps_what_is_chosen()
    {
        Form(LookAtMonster());
        March();
        var formation = Form(LookAtWood());
        var (leader, kind) = (formation.Primary, formation.Rows[0]);
        formation.Empty();
        formation.SetAmount(kind, 123);
        // The first troop is still away, so its soldiers are missing from this sum. A higher sum
        // later shows that the window has heard of their return.
        var before = formation.Rows.Sum(static row => row.MaxAmount);
        WaitForAllToBeHome();
        Until(() => formation.Rows.Sum(static row => row.MaxAmount) > before);
        Assert.Equal((leader, 123), (formation.Primary, formation.SoldierCount));

        // Asks for more wounded than there are soldiers to hit, so the rows shrink to those still
        // fit at home and the chosen number must not exceed them.
        Cheat("SoldierWound", "1000000");
        Until(() => formation.Rows.Sum(static row => row.MaxAmount) == AtHome);
        Assert.True(formation.SoldierCount <= AtHome);
    }

    /// <summary>A row that leaves the view is used again for another kind of soldier.</summary>
    [Fact]
    public void Numbers_that_are_typed_row_by_row_all_count()
    {
        var formation = Form(LookAtMonster());
        var list = Seen("soldiers")!.Find<UIScrollListView>()!;
        var first = list.VisibleRows[0].Root.FindBelow<TextField>()!;
        first.HasFocus = true;
        first.SelectAll();
        // Types into the field that has the focus and moves on with Tab. The last row gets no Tab,
        // so the focus does not leave the list. The steps between give the window time to take in
        // each key.
        for (var row = 0; row < formation.Rows.Count; row++)
        {
            Keys.Type("5");
            Runtime.Step(2);
            if (row < formation.Rows.Count - 1)
                Keys.Press(Key.Tab);
            Runtime.Step(2);
        }
        // Goes back to the top before the check, so that the rows used last have left the view.
        // The amounts are read from the formation, which covers the rows out of sight too.
        list.StartAt(0);
        Runtime.Step(2);
        Assert.All(formation.Rows, static row => Assert.Equal(5, row.CurrentAmount));
    }

    /// <summary>While the player types, news of a troop elsewhere may refresh the window.</summary>
    [Theory]
    [InlineData("CommanderCreate", "7")]
    [InlineData("SoldierCreate", "1 10")]
    public void A_number_can_be_typed_to_its_end_whatever_is_heard_meanwhile(string news, string arguments)
    {
        var formation = Form(LookAtMonster());
        var field = Seen("soldiers")!.Find<UIScrollListView>()!.VisibleRows[0].Root.FindBelow<TextField>()!;
        field.HasFocus = true;
        field.SelectAll();
        Keys.Type("12");
        Runtime.Step(2);
        // The news arrives between the 2 and the 3. If a refresh reset the text or the cursor, the
        // field would not end at 123.
        Cheat(news, arguments);
        Keys.Type("3");
        Keys.Press(Key.Enter);
        Runtime.Step(2);
        Assert.Equal((123, "123"), (formation.Rows[0].CurrentAmount, field.Text));
    }

    [Fact]
    public void A_troop_at_work_tells_how_far_it_is_with_a_boost_and_after_the_next_start_too()
    {
        var wood = LookAtWood();
        Form(wood);
        March();
        Until(() => Gatherer.GatherUpdater.CurrentLoadAmount > 0, 600);
        var left = Gatherer.GetTimeLeft();
        Cheat("BuffAdd", "SpeedUp_Gathering_8H");
        // Asks for a drop of more than a fifth, so that a moment passing is not taken for the
        // boost.
        Until(() => Gatherer.GetTimeLeft() < left * 0.8);
        StartGame();
        Enter();
        // The restarted client has to learn again how much is loaded before it can tell the time
        // left.
        Until(() => TroopsOut == 1 && Gatherer.GatherUpdater.CurrentLoadAmount > 0);
        Assert.True(Gatherer.GetTimeLeft() > TimeSpan.Zero);
    }

    [Fact]
    public void On_the_plan_of_the_world_the_bar_of_troops_shows_no_more_than_their_portraits()
    {
        Form(LookAtWood());
        March();
        Form(LookAtMonster());
        March();
        CameraManager.Instance.DistanceFromViewPoint = 20_000;
        Runtime.Run(3, 1 / 30.0);
        var bar = UIAdvancedTroop.OfMainScreen!.Owner;
        // Compares right edges on the screen: the area that clips the portraits may not reach past
        // the bar that holds it.
        Assert.True(bar.FindBelow<Clipping>()!.Owner.MakeRect().OnScreen.Right <= bar.MakeRect().OnScreen.Right);
    }

    /// <summary>
    /// Looked up at each use, so it also finds the object that a restart has made anew. Single
    /// throws unless exactly one troop is out.
    /// </summary>
    private static FieldObjectUserTroop Gatherer => TroopManager.Instance.GetPlayerUserTroops().Single();

    [Fact]
    public void A_troop_that_is_out_bears_its_lords_new_name()
    {
        Form(LookAtWood());
        March();
        // Sent without the popup, so only the server's news can bring the new name to the troop.
        NetworkManager.Instance.SendToServer(new CS_CHANGE_NICKNAME { name = "Ada", usedGem = true });
        Until(() => TroopManager.Instance.GetPlayerTroops(bWithScoutTroop: false).Single().CharacterName == "Ada");
    }

    [Fact]
    public void A_cut_line_during_a_march_loses_no_soldier_and_doubles_no_bonus()
    {
        // Both values are taken before the troop leaves and the line is cut, as the measure for
        // what follows.
        var (soldiers, attack) = (AtHome, StatManager.Instance.GetStatFloatValue("TroopsAttackUp"));
        var going = Form(LookAtWood()).SoldierCount;
        March();
        NetworkManager.Instance.CloseSession(EConnector.Social);
        Runtime.Run(8, 0.1);
        // Waits for the village and the troop to be loaded again, since values read any sooner
        // could belong to a half-filled state.
        Until(() => VillageManager.IsCreated && VillageManager.Instance.MyVillageInitialized && TroopsOut == 1);
        // Soldiers counted twice on reloading would raise the first value, and a bonus added twice
        // would raise the second.
        Assert.Equal((soldiers - going, attack), (AtHome, StatManager.Instance.GetStatFloatValue("TroopsAttackUp")));
        WaitForAllToBeHome();
        Assert.Equal(soldiers, AtHome);
    }
}
