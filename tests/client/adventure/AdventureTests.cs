/*
 * Plays the adventure as a player would: presses buttons by name, runs frames until the awaited
 * scene or state is there, then reads what the client's managers and the field's state machine
 * hold. The usual path is `OpenMap`, `Challenge`, `Place`, `Start`, `AwaitResult` and `AwaitMap`,
 * and the steps build on each other, since `Field` and `Mine` need a current state machine, which
 * exists only around a stage. Troops can also come from settings stored before the map is opened.
 * What the server holds is changed or checked within `InRealm`, and frames must run before the
 * client shows the effect.
 */
using System.Numerics;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests the adventure: from the chapter's map into a stage, and back.</summary>
public sealed class AdventureTests : ArmyTest
{
    private static AdventureManager Adventure => AdventureManager.Instance;
    /// <summary>
    /// Null before a stage is entered and again once it has been left, so use it, and `Mine` with
    /// it, only in between. Both are read anew on each use and so follow the player into the next
    /// stage.
    /// </summary>
    private static AdventureFieldStateMachine Field => AdventureFieldStateMachine.Current!;
    private static List<TroopSlot> Mine => Field.Stage.MyTroops.Slots;

    /// <summary>
    /// Returns as soon as the scene has changed. The map's buttons may come later, so tests that
    /// depend on one of them wait for it with `Seen`.
    /// </summary>
    private void OpenMap()
    {
        Press("adventure");
        Until(() => SceneId == "AdventureScene");
    }

    private void Challenge()
    {
        Press("Challenge");
        // The scene's name alone is not enough, because the clouds may still cover the stage. With
        // both conditions met, the preparation can be used.
        Until(() => SceneId == "AdventureScene_Instage" && Seen(nameof(UIAdventureSceneChangeAnimation)) is null);
    }

    /// <summary>
    /// Fills the slot with a single kind of soldier, the owned one with the lowest key, so the
    /// player must own soldiers. `slot` counts from 0, whereas the stored settings count from 1:
    /// `Place(2, ...)` and stored slot 3 mean the same place.
    /// </summary>
    private void Place(int slot, string commander, long soldiers)
    {
        var kind = MySoldierContextManager.Instance.StatisticSoldierInfos.GetSimpleSoldierMap().Keys.Min();
        Field.Stage.MyTroops.SetTroop(Mine[slot], Commander(commander).TemplateId, 0, new() { [kind] = soldiers });
    }

    /// <summary>
    /// Needs a troop in slot 0, whichever other slots are filled, because the wait ends only when
    /// that troop stands on the field.
    /// </summary>
    private void Start()
    {
        Press("StartStage");
        Until(() => Field.GetCurrState() == EAdventureFieldState.Ingame && Mine[0].FieldObjectTroop is not null);
    }

    // Presses a button that asks the server for a stage, but holds the answer back, as a slow line does. The returned action delivers the
    // answer.
    private Action PressLate(string button)
    {
        OBase.Network.INetworkSerializable? late = null;
        // The twist must be in place before the button is pressed, or the answer could get
        // through. Null holds the stage's answer back, while other messages pass unchanged.
        InRealm(player =>
            player.Twist = message =>
            {
                if (message is not SC_ADVENTURE_START_CHECK)
                    return message;
                // Only one answer may be held back. If a second press brought another, this would
                // fail.
                Assert.Null(late);
                late = message;
                return null;
            }
        );
        Press(button);
        Until(() => late is not null);
        return () =>
            InRealm(player =>
            {
                // The twist goes first, so that the answer is not held back once more when it is
                // sent.
                player.Twist = null;
                player.Send(late!);
            });
    }

    /// <summary>
    /// Presses again while the first answer is still out. The second press must neither change the
    /// state nor bring a second answer, which `PressLate` would reject. The one answer then leads
    /// to the preparation.
    /// </summary>
    private void PressTwice(string button)
    {
        var answer = PressLate(button);
        Press(button);
        Runtime.Step(5);
        Assert.Equal(EAdventureFieldState.Result, Field.GetCurrState());
        answer();
        Until(() => Field.GetCurrState() == EAdventureFieldState.Prepare);
    }

    /// <summary>
    /// A fight can last long, so it has a limit of its own, and running out of it fails the test.
    /// The stage must not be left meanwhile, since `Field` would be null.
    /// </summary>
    private void AwaitResult() => Assert.True(Runtime.RunUntil(() => Field.GetCurrState() == EAdventureFieldState.Result, 200));

    /// <summary>
    /// Waits for the clouds to go as well, so that the map is not only loaded but can be seen.
    /// </summary>
    private void AwaitMap() => Until(() => SceneId == "AdventureScene" && Seen(nameof(UIAdventureSceneChangeAnimation)) is null);

    [Fact]
    public void Clouds_that_stay_closed_say_that_it_goes_on_and_so_do_others_in_their_place()
    {
        var clouds = UIAdventureSceneChangeAnimation.Make(isClosed: true);
        // There is no sign after 0.8 seconds but there is one after 1.2, so it must appear
        // somewhere in between.
        Runtime.Run(0.8, 1 / 30.0);
        Assert.Null(Seen("sign"));
        Runtime.Run(0.4, 1 / 30.0);
        Assert.NotNull(Seen("sign"));
        clouds.Owner.Destroy();
        clouds = UIAdventureSceneChangeAnimation.Make(isClosed: true);
        // Two frames are too few for a delay of their own. The second clouds can show the sign
        // only if the waiting time goes on from the first ones.
        Runtime.Step(2);
        Assert.NotNull(Seen("sign"));
        clouds.Open(default).Forget();
        Runtime.Step(2);
        Assert.Null(Seen("sign"));
    }

    [Fact]
    public void A_stage_is_won_with_lent_soldiers_and_the_next_begins_with_the_same_troop()
    {
        // Taken before the adventure begins, to show at the end that it cost no soldiers and no
        // power and brought exactly 5 gems.
        var (soldiers, gems, power) = (AtHome, Owned(ECurrencyType.Gem_Free), GovernorManager.Instance.CharacterInfo.GodPower);
        OpenMap();
        Challenge();
        // No troop has been organized yet, so this press must leave the stage in its preparation.
        Press("StartStage");
        Assert.Equal(EAdventureFieldState.Prepare, Field.GetCurrState());
        Field.Stage.MyTroops.Organize(Mine[0]);
        Press("Confirm");
        Until(() => Mine[0].FieldObjectTroop is not null && Told == "");
        Start();
        var enemy = Field.Stage.Enemies.Slots[0];
        // The guiding hand must show up once the enemy is there, and go as soon as the troop is on
        // its way.
        Until(() => enemy.FieldObjectTroop is not null && Seen("GuideHand") is not null);
        Mine[0].FieldObjectTroop!.RequestMove(enemy.FieldObjectTroop!);
        Until(() => Mine[0].FieldObjectTroop!.IsMovingState && Seen("GuideHand") is null);
        Assert.Equal(power, GovernorManager.Instance.CharacterInfo.GodPower);
        AwaitResult();
        Assert.Equal((3, true), (Field.Stage.ClearData!.starCount, Field.Stage.IsFirstCleared));
        // The screen counts the enemies that are left, so after the victory it reads, for example,
        // "0 / 3" for three slots.
        var nobody = $"0 / {Field.Stage.Enemies.Slots.Count}";
        Assert.Contains(UISceneManager.Instance.CurrentUIScene!.Owner.FindAllBelow<Label>(), label => label.Text == nobody);

        Until(() => Seen("CloseResult") is not null);
        Press("CloseResult");
        AwaitMap();
        Assert.Equal((3, 2), (Adventure.GetUserTotalEarnedStar(), Adventure.GetNextChallengable()!.AreaNumber));
        Assert.Equal((soldiers, gems + 5, power), (AtHome, Owned(ECurrencyType.Gem_Free), GovernorManager.Instance.CharacterInfo.GodPower));
        Challenge();
        // Nothing was placed in this second stage, so the troop comes from what was kept of the
        // first.
        Assert.NotNull(Mine[0].FieldObjectTroop);

        // The troop has not been changed, so the game does not ask before it leaves.
        Keys.Press(Key.Escape);
        AwaitMap();
        Press("back");
        Until(() => SceneId == "DefaultScene");
        Assert.Equal((EClientFieldType.Kingdom, 0, ""), (FieldManager.Instance.GetCurrFieldType(), TroopsOut, Errors()));
        Assert.NotNull(LookAtMonster());
    }

    /// <summary>
    /// During a stage the server tells the player nothing of the map. Here the player has never left the map, so its news must go on.
    /// </summary>
    [Fact]
    public void A_stage_that_comes_too_late_is_given_back_and_the_map_goes_on()
    {
        var monster = LookAtMonster().ObjectId;
        // Calls the manager directly, so the player is still in the default scene when the answer
        // arrives and the stage has no screen to go to.
        var challenge = Adventure.Challenge(Adventure.GetNextChallengable()!);
        Until(() => challenge.IsCompleted);
        Runtime.Step(5);
        Assert.Equal((false, "DefaultScene"), (challenge.Result, SceneId));
        // The client must have given the stage back, or the server would go on treating the player
        // as being in it.
        InRealm(player => Assert.Null(Realm!.Feature<global::Realm.AdventureFeature>().StageOf(player)));
        // The removal reaches the client only if the server sends news of the map again. That the
        // monster vanishes is thus the proof.
        InRealm(_ => Realm!.Feature<global::Realm.MapFeature>().Remove(monster));
        Until(() => FieldObjectContextManager.Instance.GetFieldObject(monster) is null, seconds: 5);
    }

    /// <summary>
    /// With icons, the map shows more ground than from near. All of it must be known again after the stage was given back.
    /// </summary>
    [Fact]
    public void Who_gives_a_stage_back_over_the_map_with_icons_still_sees_all_of_them()
    {
        var camera = CameraManager.Instance;
        camera.DistanceFromViewPoint = 2700;
        var challenge = Adventure.Challenge(Adventure.GetNextChallengable()!);
        Until(() => challenge.IsCompleted);
        // Moves on only after the stage was given back, so the view takes in ground beyond what it
        // showed before.
        camera.SetViewPointOnField(camera.ViewPointOnField + new Vector2(240, 0), teleport: true);
        Runtime.Step(30);
        // Compares the server's map with what the client knows: each monster within the view that
        // does not wander must have its object there.
        InRealm(_ =>
            Assert.All(
                Realm!
                    .Feature<global::Realm.MapFeature>()
                    .Objects.Where(one => one is NPCData { battleData.isWander: false } && camera.ViewBox2D.Contains(one.position)),
                static one => Assert.NotNull(FieldObjectContextManager.Instance.GetFieldObject(one.objectId))
            )
        );
    }

    /// <summary>With `isOut` the answer comes after the player has left the screen, otherwise while clouds still close over it.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void Who_turns_back_before_the_stage_has_come_is_not_led_into_it_and_gives_it_back(bool isAfterVictory, bool isOut)
    {
        OpenMap();
        if (isAfterVictory)
        {
            Challenge();
            Place(0, "Sylva", 3000);
            Start();
            AwaitResult();
            // The button comes some time after the result, so reaching the state is not enough to
            // press it.
            Until(() => Seen("NextStage") is not null);
        }
        else
            Until(() => Seen("Challenge") is not null);
        // The answer is held back here, so the player can turn away while the request is still
        // open.
        var answer = PressLate(isAfterVictory ? "NextStage" : "Challenge");
        Press(isAfterVictory ? "CloseResult" : "back");
        var goal = isAfterVictory ? "AdventureScene" : "DefaultScene";
        // Without this wait the answer arrives in the middle of the change of scenes, with it only
        // after the change is over.
        if (isOut)
            Until(() => SceneId == goal && !UISceneManager.Instance.IsSceneChanging);
        answer();
        // Long enough for a stage that is wrongly entered to show itself before the check.
        Runtime.Run(5, 1 / 30.0);
        Assert.Equal((null, goal, ""), (AdventureFieldStateMachine.Current, SceneId, Errors()));
        InRealm(player => Assert.Null(Realm!.Feature<global::Realm.AdventureFeature>().StageOf(player)));
    }

    [Fact]
    public void A_stage_that_the_server_drops_as_it_is_entered_leads_back_to_the_map()
    {
        OpenMap();
        Press("Challenge");
        // The state machine exists before the stage's screen does, and the server drops the stage
        // in that gap.
        Until(() => AdventureFieldStateMachine.Current is not null);
        InRealm(player => Realm!.Feature<global::Realm.AdventureFeature>().Resumed(player));
        // Runs a fixed time instead of waiting for the map, so that a stage which still opens late
        // would be noticed.
        Runtime.Run(10);
        Assert.Equal((null, "AdventureScene"), (AdventureFieldStateMachine.Current, SceneId));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_bands_ranks_thin_with_its_losses_and_the_last_blow_empties_them()
    {
        OpenMap();
        Challenge();
        Place(0, "Sylva", 1500);
        Start();
        // The id is kept rather than the object, so `Band` and `Figures` look up what is on the
        // field at that moment.
        var id = Field.Stage.Enemies.Slots[0].ObjectId;
        // The largest number of figures seen at once, which is the band's full strength.
        var all = 0;
        Assert.True(Runtime.RunUntil(HasLostMany, 100));
        // With less than 60% of its health, the band may show at most 80% of its figures: of 20
        // seen at full strength, no more than 16.
        Assert.InRange(Figures(), 0, all * 0.8);
        Assert.True(Runtime.RunUntil(() => Band().CurSoldierAmount == 0, 100));
        // The figures must be gone as soon as no soldier is left, even though the band does not
        // count as defeated yet.
        Assert.Equal((false, 0), (Band().IsDefeated, Figures()));

        // Besides testing the health, it notes the largest number of figures on each call, so it
        // has to run from the start of the fight.
        bool HasLostMany()
        {
            all = Math.Max(all, Figures());
            return Band().GetHpRatio() < 0.6f;
        }

        FieldObjectTroop Band() => FieldObjectContextManager.Instance.GetTroop(id)!;
        // Counts 0 while the band has no object or no appearance on the field.
        int Figures() => (FieldObjectManager.Instance.GetFieldObject(id) as Troop)?.TroopAppearance?.AllTroopers.Count ?? 0;
    }

    /// <summary>A press counts for the troop that is seen under it. While the mouse rests on a troop, the view must not move.</summary>
    [Fact]
    public void A_finger_takes_a_troop_at_its_leaders_head_and_drops_it_on_the_enemys()
    {
        Cheat("AdventureClear", "3");
        OpenMap();
        Challenge();
        Place(0, "Sylva", 3000);
        Start();
        var enemies = Field.Stage.Enemies.Slots;
        // The loop reads the position of each enemy's troop, so all of them must have come first.
        Until(() => enemies.TrueForAll(static one => one.FieldObjectTroop is not null));
        // The enemies' bands come one after another, the last of them first. A late hand presses a little beside the troop, and lets go
        // where the band stood at the start.
        foreach (var (enemy, isLate) in ((TroopSlot, bool)[])[(enemies[^1], true), (enemies[1], false), (enemies[0], false)])
        {
            // Waits until the band is more than 6 away from where it started, so that letting go
            // at the start is clearly beside it.
            if (isLate)
                Until(() => Vector2.Distance(enemy.FieldObjectTroop!.GetWorldPosition(), enemy.Position) > 6);
            Fingers.Move(HeadOf(Mine[0]));
            Runtime.Step();
            var view = CameraManager.Instance.ViewPointOnField;
            Runtime.Run(0.5, 1 / 30.0);
            // The view must be exactly the same after half a second with the mouse resting on the
            // troop.
            Assert.Equal(view, CameraManager.Instance.ViewPointOnField);
            // The troop has marched on meanwhile, so a late press is a little beside it.
            var from = HeadOf(Mine[0]) + (isLate ? new Vector2(0, 60) : Vector2.Zero);
            var to = isLate ? Lens.Main!.ToScreen(new Vector3(enemy.Position, 0)) : HeadOf(enemy);
            Fingers.Down(from);
            Runtime.Step();
            // Ten even steps, each with a frame of its own, so the game sees a drag and not a
            // jump. At `i` = 5 the finger is halfway, at 10 exactly on the goal.
            for (var i = 1; i <= 10; i++)
            {
                Fingers.Move(Vector2.Lerp(from, to, i / 10f));
                Runtime.Step();
            }
            Fingers.Up();
            Runtime.Step(2);
            // The loop takes a different enemy each time, so a target left over from the drag
            // before cannot satisfy this.
            Until(() => Mine[0].FieldObjectTroop!.MoveTargetObjectId == enemy.ObjectId, 2);
        }

        static Vector2 HeadOf(TroopSlot slot)
        {
            var troop = (Troop)FieldObjectManager.Instance.GetFieldObject(slot.ObjectId)!;
            var body = troop.TroopAppearance!.Leader!.Body;
            // The body is measured in the figure's own units, so its top is scaled before it is
            // added to the troop's centre. With a top of 2 and a scale of 1.5, the head is 3 above
            // the centre.
            var head = new Vector2(body.Centre.X, body.Top) * troop.Centre.Scale.X;
            return Lens.Main!.ToScreen(troop.Centre.Position + new Vector3(head, 0));
        }
    }

    [Fact]
    public void A_drag_while_both_sides_run_at_each_other_sends_the_troop_as_soon_as_the_fight_begins()
    {
        OpenMap();
        Challenge();
        Place(0, "Sylva", 1500);
        var enemy = Field.Stage.Enemies.Slots[1];
        // Taken from the slots and not from the troops, since the drag happens before the fight
        // has begun.
        var (from, to) = (OnScreen(Mine[0]), OnScreen(enemy));
        Press("StartStage");
        // This state lies between the press and the fight, so an order given now has to be kept
        // until the troop can follow it.
        Until(() => Field.GetCurrState() == EAdventureFieldState.Ready);
        Fingers.Down(from);
        Runtime.Step();
        // Moving and letting go fall between the same two frames, so the drag must count without a
        // frame in the middle.
        Fingers.Move(to);
        Fingers.Up();
        Until(() => Mine[0].FieldObjectTroop?.MoveTargetObjectId == enemy.ObjectId, 5);

        static Vector2 OnScreen(TroopSlot slot) => Lens.Main!.ToScreen(new Vector3(slot.Position, 0));
    }

    [Fact]
    public void A_full_troop_is_filled_up_for_the_next_stage_and_a_smaller_one_stays_as_it_is()
    {
        Cheat("AllSoldierCreate", "1000");
        OpenMap();
        Challenge();
        // The first troop is exactly full and the second far from it, which decides how each is
        // treated in the next stage.
        Place(0, "Sylva", CharacterHelper.GetAvailableSoldierTotalCount(Commander("Sylva"), null));
        Place(1, "Theron", 50);
        var before = Mine[0].FieldObjectTroop!.TotalSoldierCount;
        Start();
        Keys.Press(Key.Escape);
        Press("button1");
        AwaitMap();
        // Raises what the commander can lead, while the stored troop still has the old size.
        Cheat("CommanderCreateAll", "60 5 1 1");
        Challenge();
        var capacity = CharacterHelper.GetAvailableSoldierTotalCount(Commander("Sylva"), null);
        // Without more room, the troop would have the right size even if nobody had filled it up.
        Assert.True(capacity > before);
        Assert.Equal([capacity, 50], Field.Stage.MyTroops.OrganizedSlots.Select(static slot => slot.FieldObjectTroop!.TotalSoldierCount));
    }

    [Fact]
    public void Soldiers_whom_the_player_has_divided_between_two_commanders_stay_so()
    {
        var kind = DataCenter.DataContext.Tables.Soldier.GetDataNode("Infantry_1")!.TemplateId;
        // A third of what Theron can lead, so his troop is far from full. If he can lead 3000,
        // each troop gets 1000 and the player owns 2000.
        var half = CharacterHelper.GetAvailableSoldierTotalCount(Commander("Theron"), null) / 3;
        InRealm(player =>
        {
            // The player owns exactly what the two troops need. Filling up the first one could
            // only take soldiers from the second.
            var soldiers = player.Part<global::Realm.Army>().Soldiers;
            soldiers.Clear();
            soldiers[(kind, ESoldierState.Alive)] = 2 * half;
        });
        OpenMap();
        Challenge();
        Place(0, "Sylva", half);
        Place(1, "Theron", half);
        Start();
        Keys.Press(Key.Escape);
        Press("button1");
        AwaitMap();
        Challenge();
        Assert.Equal([half, half], Field.Stage.MyTroops.OrganizedSlots.Select(static slot => slot.FieldObjectTroop!.TotalSoldierCount));
    }

    /// <summary>
    /// Soldiers for whom the first commander had no room were in a second troop. They join the first one now, since one large troop wins
    /// where two small ones are beaten.
    /// </summary>
    [Theory]
    [InlineData(-100)]
    [InlineData(200)]
    public void When_the_first_commander_can_lead_more_those_join_him_for_whom_there_was_no_room(long beyondRoom)
    {
        var kind = DataCenter.DataContext.Tables.Soldier.GetDataNode("Infantry_1")!.TemplateId;
        var room = CharacterHelper.GetAvailableSoldierTotalCount(Commander("Sylva"), null);
        // Were there room for 1000, the first troop would have 700. With -100 there are 900
        // soldiers in all and the one troop gets them; with 200 there are 1200, it gets 1000, and
        // the rest form no second troop.
        var (all, first) = (room + beyondRoom, room - 300);
        InRealm(player =>
        {
            var soldiers = player.Part<global::Realm.Army>().Soldiers;
            soldiers.Clear();
            soldiers[(kind, ESoldierState.Alive)] = all;
        });
        foreach (var (slot, commander, amount) in ((int, string, long)[])[(1, "Sylva", first), (2, "Theron", all - first)])
        {
            var placement = new TroopSlotSaveData(
                Commander(commander).TemplateId,
                0,
                [new SoldierData { templateId = kind, amount = amount }]
            );
            OrvekPlayerPrefs.SetDataUnique(OrvekPlayerPrefsKey.GetAdventureTroopSetting(slot), placement);
            // Marks the stored troop as having been full, though it now holds 300 fewer than there
            // is room for. Without the mark a smaller troop stays as it is.
            OrvekPlayerPrefs.SetBoolUnique(OrvekPlayerPrefsKey.GetAdventureTroopWasFull(slot), true);
        }
        OpenMap();
        Challenge();
        Assert.Equal(
            [Math.Min(all, room)],
            Field.Stage.MyTroops.OrganizedSlots.Select(static slot => slot.FieldObjectTroop!.TotalSoldierCount)
        );
        Assert.Null(Field.Stage.MyTroops.NextSlot);
    }

    [Fact]
    public void The_map_shows_a_finished_chapter_until_the_rewards_of_its_stars_are_taken()
    {
        Cheat("AdventureClear", "5");
        OpenMap();
        // Gives the map time to move on to the next chapter, which it must not do yet.
        Runtime.Run(3, 1 / 30.0);
        for (var left = 3; left > 0; left--)
        {
            Assert.Equal((1, left), (Adventure.CurChapter!.ChapterNumber, Adventure.CurChapter.GetTotalObtainableStarCountReward()));
            Press("ClaimStars");
            // Asks the first chapter by its index, because after the last reward `CurChapter` is
            // already the second one.
            Until(() => Adventure.Chapters[0].GetTotalObtainableStarCountReward() == left - 1);
        }
        Until(() => Adventure.CurChapter!.ChapterNumber == 2 && Seen("Challenge") is not null);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_defeat_leads_back_to_the_preparation_and_a_lost_troop_costs_a_star()
    {
        OpenMap();
        Challenge();
        // Ten soldiers are too few to win, which makes the defeat certain to come.
        Place(0, "Sylva", 10);
        Start();
        AwaitResult();
        Assert.Equal(EAdventureDefaultType.Annihilation, Field.Stage.DefeatData!.defaultType);

        Until(() => Seen("Retry") is not null);
        PressTwice("Retry");
        Assert.Equal(10, Mine[0].FieldObjectTroop!.TotalSoldierCount);
        Assert.All(Field.Stage.Enemies.Slots, slot => Assert.NotNull(slot.FieldObjectTroop));
        // The large troop wins the stage, while the ten soldiers in slot 0 are still lost and cost
        // the star.
        Place(2, "Theron", 3000);
        Start();
        // The icon has to be found while the troop lives, since it is found by its troop. Later it
        // must have let go of it.
        var icon = Seen("troops")!.FindAllBelow<UITroopIcon>().Single(one => one.FieldObjectTroop == Mine[0].FieldObjectTroop);
        Until(() => Mine[0].FieldObjectTroop is null);
        Assert.Null(icon.FieldObjectTroop);
        // Opens the question whether to give up, so that the result comes while it is still open.
        Keys.Press(Key.Escape);
        Until(() => UIManager.Instance.GetLastOpenedPopup() is not null);
        AwaitResult();
        // This bit stands for the star that the lost troop costs: a flag of 5 passes, a flag of 7
        // does not.
        Assert.Equal(0, Field.Stage.ClearData!.starClearFlag & 2);
        Until(() => Seen("NextStage") is not null);
        // The question whether to give up is closed.
        Assert.Null(UIManager.Instance.GetLastOpenedPopup());
        Assert.NotNull(Seen("TryAgain"));
        PressTwice("NextStage");
        Assert.Equal((2, 3000), (Field.Stage.Area.AreaNumber, Mine[2].FieldObjectTroop!.TotalSoldierCount));

        // Leaving the stage twice must not lead back into it.
        AdventureFieldStateMachine.Leave();
        AdventureFieldStateMachine.Leave();
        AwaitMap();
        Assert.Equal((EClientFieldType.Kingdom, ""), (FieldManager.Instance.GetCurrFieldType(), Errors()));
    }

    [Fact]
    public void The_next_stage_lies_on_ground_of_its_own()
    {
        Cheat("AdventureClear", "5");
        Until(() => Adventure.GetNextChallengable()!.Chapter.ChapterNumber == 2);
        OpenMap();
        Until(() => !UISceneManager.Instance.IsSceneChanging);
        // The map still shows the first chapter while its stars' rewards are unclaimed, so the
        // stage in the second one is asked for directly.
        Adventure.Challenge(Adventure.GetNextChallengable()!).Forget();
        Until(() => SceneId == "AdventureScene_Instage" && Seen(nameof(UIAdventureSceneChangeAnimation)) is null);
        var before = TerrainManager.Instance.CurrentFieldChangeTerrainData!.MapIndex;
        Place(0, "Sylva", 3000);
        Start();
        AwaitResult();
        Until(() => Seen("NextStage") is not null);
        Press("NextStage");
        Until(() => Field.GetCurrState() == EAdventureFieldState.Prepare);
        var ground = TerrainManager.Instance.CurrentFieldChangeTerrainData!.MapIndex;
        // The ground must be that of the new stage, and it must differ from the one before, or a
        // ground that never changed would pass.
        Assert.Equal((Field.Stage.Area.Field.MapIndex, true, ""), (ground, ground != before, Errors()));
        AdventureFieldStateMachine.Leave();
        AwaitMap();
        Assert.Equal(EClientFieldType.Kingdom, FieldManager.Instance.GetCurrFieldType());
    }

    /// <summary>
    /// Leaving an adventure brings the camera back to where it was before. That must not lead away from the barracks, to which the player
    /// has asked to go.
    /// </summary>
    [Fact]
    public void From_a_defeat_the_way_to_the_barracks_ends_there_though_the_adventure_was_opened_on_the_map()
    {
        Cheat("BuildingUpgradeByType", "InfantryTraining");
        var city = CameraManager.Instance.ViewPointOnField;
        CameraManager.Instance.DistanceFromViewPoint = 600;
        // Puts the camera away from the city, so that bringing it back there would visibly lead
        // away from the barracks.
        CameraManager.Instance.SetViewPointOnField(city + new Vector2(150, 0), teleport: true);
        Runtime.Run(1, 1 / 30.0);
        OpenMap();
        Challenge();
        Place(0, "Sylva", 10);
        Start();
        AwaitResult();
        Until(() => Seen("TrainMore") is not null);
        Runtime.Run(1, 1 / 30.0);
        Press("TrainMore");
        Until(() => VillageManager.Instance.Tiler?.SelectedVillageObject is Building { BuildingType: EBuildingType.InfantryTraining }, 20);
    }

    [Fact]
    public void A_stage_can_be_left_before_its_screen_has_come()
    {
        OpenMap();
        Press("Challenge");
        Until(() => AdventureFieldStateMachine.Current is not null);
        // Makes sure that the stage is left while the map is still the current scene, which is the
        // case under test.
        Assert.Equal("AdventureScene", SceneId);
        AdventureFieldStateMachine.Leave();
        Until(() => AdventureFieldStateMachine.Current is null);
        AwaitMap();
        Until(() => !UISceneManager.Instance.IsSceneChanging);
        // A block left behind by the broken-off entry would keep the player from pressing
        // anything.
        Assert.Empty(UIManager.Instance.InputBlockReasons);
    }

    [Fact]
    public void Whose_city_is_carried_off_during_a_stage_comes_back_to_it()
    {
        OpenMap();
        Challenge();
        var me = MyCharacterContextManager.Instance;
        var formerHome = me.CityPosition;
        InRealm(player => Realm!.Cheats.Run(player, "CityBurnDown", ""));
        // The new position can be known before the move is finished, so both are awaited.
        Until(() => me.CityPosition != formerHome && !FieldObjectConstructionManager.Instance.IsMyCityTeleporting);
        AdventureFieldStateMachine.Leave();
        AwaitMap();
        Runtime.Run(1, 0.1);
        // Going back to the view remembered from before the stage would show the place where the
        // city no longer stands.
        Assert.True(CameraManager.Instance.IsCurrentViewCityMine);
    }

    [Fact]
    public void A_daily_reward_whose_answer_was_lost_is_not_offered_again()
    {
        Cheat("AdventureClear", "2");
        // Changes only the server's record, as if the client had never received the answer to its
        // claim. The client therefore still offers the reward.
        InRealm(player => player.Part<global::Realm.AdventureProgress>().LastDailyReward = Realm!.Now.UtcDateTime);
        Assert.True(Adventure.ExistDailyReward);
        var claim = Adventure.RequestDailyReward();
        Until(() => claim.IsCompleted);
        // The server refuses the claim, and the refusal must also take the offer away.
        Assert.Equal((false, false), (claim.GetAwaiter().GetResult(), Adventure.ExistDailyReward));
    }

    [Fact]
    public void Stars_pay_once_and_the_chest_once_a_day_for_each_star()
    {
        var dot = new HasAdventureDailyReward();
        // A reward that has not been fetched today does not light the dot by itself: there are no
        // stars yet, so it stays 0.
        Assert.Equal((true, 0), (Adventure.ExistDailyReward, dot.Internal_Evaluate()));
        Cheat("AdventureClear", "2");
        OpenMap();
        Until(() => Seen("Challenge") is not null);
        Assert.Equal(1, dot.Internal_Evaluate());
        UITooltip.CloseAllTooltip();
        var gems = Owned(ECurrencyType.Gem_Free);
        Press("DailyChest");
        Until(() => Seen("DailyChest") is null);
        // The chest pays 12 gems for the two cleared stages. The stars' own reward is claimed only
        // afterwards, so it cannot blur this sum.
        Assert.Equal(gems + 2 * 6, Owned(ECurrencyType.Gem_Free));
        Press("ClaimStars");
        Until(() => Adventure.Chapters[0].IsStarCountRewarded(5));

        // After a new start the client knows only what the server tells it, so the claims must
        // have been recorded there.
        StartGame();
        Enter();
        Assert.Equal((true, false), (Adventure.Chapters[0].IsStarCountRewarded(5), Adventure.ExistDailyReward));
        // Two rewards that were already taken, and the fourth stage when only two are cleared: the
        // server or the client must refuse all three.
        Task<bool>[] again =
        [
            Adventure.RequestDailyReward(),
            Adventure.RequestStarCountReward(Adventure.Chapters[0], 5),
            Adventure.Challenge(Adventure.Chapters[0].Areas[3]),
        ];
        Until(() => Array.TrueForAll(again, static task => task.IsCompleted));
        Assert.DoesNotContain(again, static task => task.GetAwaiter().GetResult());
    }

    [Fact]
    public void Others_take_the_places_of_soldiers_who_are_wounded_meanwhile()
    {
        OpenMap();
        Challenge();
        var kind = MySoldierContextManager.Instance.StatisticSoldierInfos.GetSimpleSoldierMap().Keys.Min();
        var owned = MySoldierContextManager.Instance.StatisticSoldierInfos.GetSimpleSoldierMap()[kind];
        // Places all soldiers of this kind, so none of the same kind is left to stand in for the
        // wounded.
        Place(0, "Sylva", owned);
        InRealm(player => Realm!.Feature<global::Realm.HospitalFeature>().Wound(player, 500));
        // If the kind were missing from the placement, the comparison with null would be false and
        // the wait would go on.
        Until(() => Mine[0].Placement!.Soldiers!.Find(one => one.templateId == kind)?.amount < owned);
        Start();
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_stored_troop_is_cut_down_to_what_is_owned_or_gets_others_and_a_mended_line_ends_the_stage()
    {
        var kind = DataCenter.DataContext.Tables.Soldier.GetDataNode("Infantry_1")!.TemplateId;
        var owned = MySoldierContextManager.Instance.GetCertainCitySoldierAmount(kind, ESoldierState.Alive);
        // With 1000 owned, the first troop takes 800, the second wants 500 and gets the remaining
        // 200, and the third finds none left and gets another kind.
        Store(1, "Sylva", owned - 200);
        Store(2, "Theron", 500);
        Store(3, "Seojin", 500);
        OpenMap();
        Challenge();
        Assert.Equal(
            [owned - 200, 200],
            Field.Stage.MyTroops.OrganizedSlots.Take(2).Select(static slot => slot.FieldObjectTroop!.TotalSoldierCount)
        );
        Assert.Equal(Commander("Seojin").TemplateId, Mine[2].Placement!.PrimaryCommanderId);
        Assert.DoesNotContain(Mine[2].Placement!.Soldiers!, one => one.templateId == kind);

        // The server drops the stage when the connection is resumed, and the client must find its
        // way back to the map by itself.
        InRealm(player => Realm!.Feature<global::Realm.AdventureFeature>().Resumed(player));
        AwaitMap();
        Assert.Equal("", Errors());

        void Store(int slot, string commander, long amount) =>
            OrvekPlayerPrefs.SetDataUnique(
                OrvekPlayerPrefsKey.GetAdventureTroopSetting(slot),
                new TroopSlotSaveData(Commander(commander).TemplateId, 0, [new SoldierData { templateId = kind, amount = amount }])
            );
    }
}
