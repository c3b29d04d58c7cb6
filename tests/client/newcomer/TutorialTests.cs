/*
 * Plays the forced tutorial against a realm that the test controls, and disturbs it on the way by
 * quitting, cut connections, lost or refused answers, stray input and changed window shapes. Each
 * test calls Begin first, directly or through AtEveryStep, and then Follow, which plays on until
 * its condition holds. Tests that need a mishap at every step share the loop in AtEveryStep.
 * AssertAllIsDoneOnce then looks for steps that were skipped or done twice. Other tests stop at a
 * certain Step and check what the player sees or may do there.
 */
using System.Numerics;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests that the tutorial reaches its end and does each thing once, whatever happens at any of its steps.</summary>
public sealed class TutorialTests : NewcomerTest
{
    /// <summary>
    /// Tells where the tutorial stands. Without a current template the first number is 0, which
    /// equals none of the steps that the tests wait for.
    /// </summary>
    private static (int Template, int Order) Step => (Tutorial.CurrentTemplate?.TemplateId ?? 0, Tutorial.CurrentOrder);

    [Fact]
    public void The_player_quits_at_every_step()
    {
        AtEveryStep(() => QuitAndReturn());
        Assert.Empty(Restarts);

        // Quits once more after the end, since a finished tutorial must not start again when the
        // player returns.
        QuitAndReturn();
        Assert.False(Tutorial.Force);
    }

    [Fact]
    public void The_line_is_cut_at_every_step() =>
        AtEveryStep(() =>
        {
            Realm!.CutConnections();
            Runtime.Run(0.3, 0.1);
        });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Each_request_is_lost_or_unanswered_once(bool isLost)
    {
        Begin();
        // Add returns true only for a pair that is not yet in the set, so the first message of a
        // type is spoiled and its repeat gets through. The template is part of the pair: a request
        // sent in templates 1 and 2 is lost once in each.
        HashSet<(Type, int)> spoiled = [];
        if (isLost)
            Realm!.Requests.Catch = (player, request) => IsFirst(player, request) && !request.GetType().Name.Contains("PING");
        else
            InRealm(player => player.Twist = reply => reply is IHasResult && IsFirst(player, reply) ? null : reply);
        Follow(() => DismissNotice() && !Tutorial.Force);
        AssertAllIsDoneOnce();

        bool IsFirst(global::Realm.Player player, object message) =>
            spoiled.Add((message.GetType(), player.Part<global::Realm.Lessons>().CurrentTemplateId));
    }

    [Fact]
    public void The_server_may_refuse_and_may_clear_a_template_by_itself()
    {
        Begin();
        // The templates that the server was asked to clear, by the game or by this test.
        var toldOf = new List<int>();
        InRealm(player =>
            player.Twist = reply =>
            {
                if (reply is not SC_CLEAR_TUTORIAL_FORCED answer)
                    return reply;
                toldOf.Add(answer.templateId);
                // Only the answer is changed to a refusal. The client has to go on with the next
                // template all the same.
                answer.result = EResultCS.FailedInvalidTutorial;
                return answer;
            }
        );
        Follow(static () => Step == (1, 15));
        var screen = UISceneManager.Instance.CurrentUIScene;
        Follow(static () => Step == (2, 3));
        // The same screen object shows that the refusal did not make the client build its scene's
        // screen anew.
        Assert.Same(screen, UISceneManager.Instance.CurrentUIScene);
        Assert.Equal([1], toldOf);

        // Template 1 is already over, so clearing it again must leave the tutorial in template 2.
        Clear(1);
        Assert.Equal(2, Step.Template);
        // The tutorial's next template ends at once, since its mission has not been done.
        Clear(7);
        Follow(static () => Step.Template == 4);
        // What Clear sends passes through Twist too. The list thus holds the game's own 1, then 1
        // and 7 from Clear, and the game's own 3.
        Assert.Equal([1, 1, 7, 3], toldOf);
        Assert.Empty(Restarts);

        void Clear(int template)
        {
            InRealm(player => player.Send(new SC_CLEAR_TUTORIAL_FORCED { templateId = template }));
            Runtime.Run(0.3, 0.1);
        }
    }

    [Fact]
    public void Stray_taps_drags_wheel_keys_and_Escape_do_no_harm()
    {
        AtEveryStep(() =>
        {
            // Kept for the messages below, because the stray input may itself move the tutorial
            // on.
            var step = Step;
            foreach (var place in (Vector2[])[new(0.03f, 0.95f), new(0.97f, 0.03f), new(0.3f, 0.8f)])
                Fingers.Tap(Screen.Size * place);
            Fingers.Down(Screen.Size * 0.3f);
            Fingers.Move(Screen.Size * 0.9f);
            Fingers.Up();
            Wheel(Screen.Size / 2, -5);
            Keys.Press(Key.Left);
            Keys.Press(Key.Escape);
            Await(static () => Told == "UISimpleExitPopup" || !Tutorial.Force, what: $"the way out of {step}");
            Runtime.Run(0.5, 0.1);
            // While the camera flies or an answer is awaited, the player cannot touch anything.
            Await(() => !Tutorial.Force || Reach("button1") is not null, what: $"a way to quit at {step}, {Step}");
            // DismissNotice leaves the exit popup alone, so this second Escape has to put it away
            // before the tutorial can go on.
            Keys.Press(Key.Escape);
        });
        Assert.Empty(Restarts);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_window_changes_its_shape_at_every_step()
    {
        // Each shape goes back to the end of the queue after use, so the fourth step gets 1024 x
        // 768 again and no two steps in a row have the same size.
        Queue<Vector2> shapes = new([new(1024, 768), new(2560, 1080), new(640, 360)]);
        var window = new Luck.OddHost();
        Host = window;
        AtEveryStep(() =>
        {
            window.Size = shapes.Dequeue();
            shapes.Enqueue(window.Size);
            Runtime.Step(2);
        });
        Assert.Empty(Restarts);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_formation_shows_who_then_marches_at_the_players_word()
    {
        Begin();
        Follow(static () => Step == (1, 7) && Held is not null);
        // The time is read before the formation's window opens, to be compared with the march time
        // that the window then works out.
        var promisedTime = Assert.Single(Seen("readyTime")!.FindAllBelow<Label>()).Text;
        Follow(static () => Step == (1, 8) && Line is not null);
        var popup = UIManager.Instance.GetOpenedUI<UIOrganizeTroopPopup>()!;
        var formation = popup.Formation;
        Assert.Equal(promisedTime, FieldObjectTimeUtil.GetCountDownText(formation.MarchTime));

        // A tap on the adviser's speech only ends that line, and does not reach the window.
        Fingers.Tap(Seen("box")!.Rect!.OnScreen.Centre);
        Runtime.Run(2, 0.1);
        Assert.Null(Line);
        Assert.False(popup.IsClosingOrClosed);

        Follow(static () => Step == (1, 12));
        var troop = TroopManager.Instance.GetPlayerUserTroops().Single();
        // The troop on the map must have the commander and the number of soldiers that the window
        // showed, not a choice made again when marching.
        Assert.Equal((formation.Primary!.TemplateId, formation.SoldierCount), (troop.PrimaryCommanderId, troop.CurSoldierAmount));
    }

    [Fact]
    public void A_new_building_follows_the_first_drag_while_the_adviser_still_speaks()
    {
        Begin();
        Follow(static () => ForcedTutorialManager.IsPlacing && Line is not null);
        Runtime.Run(1, 0.1);
        var building = ConstructionManager.Instance.Tiler!.SelectedVillageObject!;
        var before = building.GetMoveGridPosition();
        // The finger has to go down on the building itself, so its place in the world is turned
        // into a point on the screen.
        var grip = Lens.Main!.ToScreen(new Vector3(building.GetWorldPosition(), 0));
        Fingers.Down(grip);
        Runtime.Step(3);
        // Moves in five parts of 24 pixels, 120 in all, with frames between them so that the game
        // sees a drag and not one jump.
        for (var step = 1; step <= 5; step++)
        {
            Fingers.Move(grip + new Vector2(0, 24 * step));
            Runtime.Step(3);
        }
        Fingers.Up();
        Runtime.Run(0.5, 0.1);
        Assert.NotEqual(before, building.GetMoveGridPosition());
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_story_window_points_at_the_next_mission_when_the_tutorial_lets_go()
    {
        Begin();
        Follow(static () => Step == (3, 7));
        Assert.Null(Seen("pointer"));
        // Lets the player go by hand in the middle of the template. The pointer must be there at
        // once, as no frame runs before the check.
        Tutorial.TutorialAction(DataCenter.EForcedTutorialAction.ForceRelease, "", default);
        Assert.NotNull(Seen("pointer"));
        Follow(static () => Tutorial.CurrentTemplate is null);
        AssertAllIsDoneOnce();
    }

    [Fact]
    public void Nothing_is_said_to_wait_under_tasks_before_they_have_a_button()
    {
        Begin();
        // The check is part of the condition because only the latest toast is remembered. At the
        // end, a later toast could have hidden the unwanted one.
        Follow(static () =>
        {
            Assert.NotEqual("DailyQuestClearNotice", GameStarter.ExtraContextData.LastOpenedToastId);
            return !Tutorial.Force;
        });
    }

    [Fact]
    public void The_peoples_own_commander_comes_also_where_the_taverns_chest_is_passed_over()
    {
        Begin();
        // Catches this request each time and not just once, so no repeat can bring the commander
        // by way of the chest.
        Realm!.Requests.Catch = static (_, request) => request is CS_TUTORIAL_FORCED_SUMMON;
        Follow(static () => !Tutorial.Force);
        Assert.Contains(CommanderManager.Instance.CommanderList, static one => one.Id == "Seojin");
    }

    [Fact]
    public void What_the_closing_words_point_at_opens()
    {
        Begin();
        Follow(static () => Step == (7, 5) && Line is not null);
        Runtime.Run(2, 0.1);
        Fingers.Tap(Seen("Story")!);
        Await(static () => Told == "UIGuideMissionPopup");
        Await(static () => Tutorial.CurrentTemplate is null);
        // Checked again after the template has ended, since the tutorial's end must not close the
        // window that the player has just opened.
        Assert.Equal("UIGuideMissionPopup", Told);
        Assert.Null(Line);
    }

    [Fact]
    public void An_adviser_waits_while_the_player_is_asked_whether_to_quit_and_then_goes_on()
    {
        Begin();
        Follow(static () => !Tutorial.Force);
        var barracks = ConstructionManager.Instance.FindBuilding(EBuildingType.InfantryTraining)!;
        var recruits = new DataCenter.TrainingOrder(DataCenter.DataContext.Tables.Soldier.GetDataNode("Infantry_1")!, 20);
        // The training is not awaited here, because the game only moves on while the test runs its
        // frames. The work is what brings the adviser's line.
        TrainingManager.Instance.Training(barracks, recruits, instant: false).Forget();
        Await(static () => Line is not null);
        Keys.Press(Key.Escape);
        Await(() => Reach("button2") is not null);
        // The line must be gone while the question is open, and come back once button2 has
        // answered it.
        Assert.Null(Line);
        TapNow(Reach("button2")!.Rect!.OnScreen.Centre);
        Await(static () => Line is not null);
        Follow(static () => TutorialScreen.Registered(nameof(EButtonType.AccelerateSoldierTraining)) is not null);
    }

    private void AtEveryStep(Action mishap)
    {
        Begin();
        // Steps at which the mishap has already happened. A mishap may throw the tutorial back to
        // an earlier step, and without this set the loop would then repeat it there without end.
        HashSet<(int, int)> met = [];
        while (true)
        {
            Follow(() => DismissNotice() && SceneId != "" && (!Tutorial.Force || !met.Contains(Step)));
            if (!Tutorial.Force)
                break;
            met.Add(Step);
            mishap();
        }
        // Guards the loop itself: if Step stopped changing, the mishap would strike only once and
        // the test would prove little.
        Assert.InRange(met.Count, 35, 100);
        AssertAllIsDoneOnce();
    }

    // Closes a message that interrupts the tutorial. Always returns true, so that a condition that is checked between taps can call it.
    private bool DismissNotice()
    {
        // The exit popup is left out because its button1 is the way to quit, which would end the
        // game instead of closing a message.
        if (SceneId != "" && TutorialScreen.IsInterrupted && Told != "UISimpleExitPopup" && Reach("button1") is { } button)
            TapNow(button.Rect!.OnScreen.Centre);
        return true;
    }

    private void AssertAllIsDoneOnce()
    {
        // The exact numbers reveal repeated steps: building again would give a third orchard or a
        // second pub, and upgrading again a temple above level 2.
        Runtime.Run(1, 0.1);
        Assert.Equal(EClientFieldType.Kingdom, FieldManager.Instance.GetCurrFieldType());
        Assert.Equal(2, ConstructionManager.Instance.FindBuildings(EBuildingType.Orchard).Count());
        Assert.Equal(2, ConstructionManager.Instance.FindBuilding(EBuildingType.Temple)!.Level);
        Assert.Single(ConstructionManager.Instance.FindBuildings(EBuildingType.Pub));
        Assert.Empty(TroopManager.Instance.GetPlayerUserTroops());
        InRealm(static player => Assert.False(global::Realm.TutorialFeature.IsLearning(player)));
        GoBack();
        // Opening the menu by a tap shows that the tutorial no longer holds back the player's
        // input.
        Tap("BuildMenu");
        Await(static () => UIManager.Instance.HasOpened<UIBuildingConstructionLayerPopup>());
    }
}
