/*
 * Plays out building, upgrading, harvesting and placing, mostly as taps on named controls, and
 * checks the managers, the tiler and the player's goods behind them. A test taps a building or
 * opens the build menu, presses controls and waits with `Until` for the state that the realm's
 * answer brings. Fixed stretches of `Runtime.Run` let harvests ripen, or show that something does
 * not happen. Cheats, messages and direct calls to managers shorten the way to a starting state or
 * reach a moment that taps would miss. The city hangs on singletons, so tests that restart or
 * reconnect look their buildings up again afterwards.
 */
using System.Numerics;
using ClientNetwork;
using Engine;
using NetworkMessage;
using R3;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests what players do in their city on the first day, by taps alone, beside a realm.</summary>
public sealed class CityWorkTests : CityTest
{
    /// <summary>
    /// Read through the singleton at each use, so that it also fits the village that is loaded
    /// after a restart.
    /// </summary>
    private static BuildingTiler Tiler => VillageManager.Instance.Tiler!;

    [Fact]
    public void What_an_upgrade_needs_leads_to_the_building_that_bars_the_way()
    {
        var (barracks, temple) = (Find(EBuildingType.InfantryTraining), Find(EBuildingType.Temple));
        Tap(barracks);
        Press("Upgrade");
        Press("need1");
        // Pressing the unmet need selects the temple, so the next `Upgrade` belongs to the temple
        // and no longer to the barracks.
        Until(() => temple.IsSelected);

        var wood = Owned(ECurrencyType.Wood);
        Press("Upgrade");
        Press("UpgradeNow");
        Until(() => temple.IsUnderConstruction);
        Assert.True(Owned(ECurrencyType.Wood) < wood);
        // The only builder is busy from here until the level is reached. The level itself rises at
        // the end of the work, not at its start.
        Assert.False(BuildManager.Instance.CanConstruct());
        Assert.Equal(1, temple.Level);
        Until(() => temple.Level == 2, 60);
        Assert.True(BuildManager.Instance.CanConstruct());
        Assert.False(temple.IsUnderConstruction);

        // Gems finish the next level at once, without a builder.
        var gems = Owned(ECurrencyType.Gem);
        Tap(barracks);
        Press("Upgrade");
        Press("FinishNow");
        // `ask` is pressed before the purchase is confirmed, and the choice must outlast the
        // window: `DoNotNoticeGemUse` is checked below.
        Press("ask");
        Press("button1");
        Until(() => barracks.Level == 2);
        Assert.True(Owned(ECurrencyType.Gem) < gems);
        Assert.True(Options.DoNotNoticeGemUse);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void That_a_building_is_finished_is_told_once_no_window_lies_over_the_city()
    {
        const string Finished = "BuildingCompeleteFirst";
        Tap(Find(EBuildingType.InfantryTraining));
        Press("Upgrade");
        // The window must be open before the toast is requested, or the toast could be shown at
        // once and the test would prove nothing.
        Until(() => Seen("need1") is not null);
        UIToastManager.Instance.ShowToastFormat(Finished, "");
        // Two seconds are enough for a toast that does not wait to give itself away.
        Runtime.Run(2, 0.1);
        Assert.NotEqual(Finished, GameStarter.ExtraContextData.LastOpenedToastId);
        UIManager.Instance.CloseAll();
        Until(() => GameStarter.ExtraContextData.LastOpenedToastId == Finished, 5);
    }

    [Fact]
    public void Of_several_levels_in_a_row_only_the_last_is_told()
    {
        var barracks = Find(EBuildingType.InfantryTraining);
        Tap(barracks);
        Press("Upgrade");
        Until(() => Seen("need1") is not null);
        // Both toasts are raised for the same building while the window holds them back, so the
        // one for level 8 takes the place of the one for level 7.
        foreach (var level in new[] { 7, 8 })
            UIToastManager.Instance.ShowLatestToast(barracks, "BuildingCompeleteUpgrade", level, "Barracks");
        UIManager.Instance.CloseAll();
        Until(() => IsWritten("Barracks upgraded to level 8."), 5);
        Assert.False(IsWritten("Barracks upgraded to level 7."));
    }

    [Fact]
    public void Work_ends_early_for_gems_and_goes_back_when_it_is_given_up()
    {
        var temple = Find(EBuildingType.Temple);
        // The first round gives the work up and must leave level 1 and a free builder, since the
        // second round begins the same upgrade again.
        Begin(temple);
        Tap(temple);
        Press("AccelerateBuilding");
        Press("StopWork");
        Press("button1");
        Until(() => !temple.IsUnderConstruction);
        Assert.Equal(1, temple.Level);

        Begin(temple);
        Tap(temple);
        Press("AccelerateBuilding");
        Press("FinishNow");
        Press("button1");
        // The limit of 3 is far below the 60 that other tests grant this upgrade to run out, so it
        // is the gems that must end it.
        Until(() => temple.Level == 2, 3);
        Assert.Equal("", Errors());

        void Begin(Building building)
        {
            Tap(building);
            Press("Upgrade");
            Press("UpgradeNow");
            Until(() => building.IsUnderConstruction);
        }
    }

    [Fact]
    public void Work_that_ends_while_the_connection_is_down_ends_when_it_is_back()
    {
        Tap(Find(EBuildingType.Temple));
        Press("Upgrade");
        Press("UpgradeNow");
        Until(() => Find(EBuildingType.Temple).IsUnderConstruction);
        // Stops half a second before the end, so that the work runs out while the session is
        // closed and the client cannot hear of it.
        Runtime.Run(BuildManager.Instance.BuildQueues[0].Job!.GetRemainSeconds() - 0.5, 0.1);
        NetworkManager.Instance.CloseSession(EConnector.Social);
        // `Find` is asked only once the village is loaded, and anew each time, because the
        // reconnect loads the city again.
        Until(
            () => VillageManager.Instance.MyVillageInitialized && Find(EBuildingType.Temple) is { Level: 2, IsUnderConstruction: false },
            60
        );
        Assert.True(BuildManager.Instance.CanConstruct());
    }

    [Fact]
    public void A_new_building_without_a_builder_waits_in_its_place_until_one_is_hired()
    {
        // The temple's upgrade takes the only builder, which makes the first `ConfirmPlace` below
        // lead to `HireBuilder`.
        Tap(Find(EBuildingType.Temple));
        Press("Upgrade");
        Press("UpgradeNow");
        Until(() => !BuildManager.Instance.CanConstruct());
        Press("BuildMenu");
        Press("Build_Orchard");
        Press("ConfirmPlace");
        Press("HireBuilder");
        Press("button1");
        Until(() => BuildManager.Instance.CanConstruct());
        // Hiring alone does not start the orchard; its place has to be confirmed once more. The
        // count of 2 includes the orchard that the city already has.
        Press("BuildSomething");
        Press("ConfirmPlace");
        Until(() => Tiler.GetBuildings(EBuildingType.Orchard).Count() == 2);
        // The second builder's entry has pushed the story's card down. `HudRim`, which keeps other things clear of the card, knows the new
        // height.
        var foot =
            (Screen.Size.Y - Seen("MiddleLeft")!.FindBelow<UIHUDGuideMission>()!.Owner.MakeRect().OnScreen.Y)
            / UIManager.Instance.RootCanvas.Scale;
        Assert.InRange(HudRim.LeftColumnHeight, foot, foot + 20);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_city_whose_world_was_lost_takes_on_its_second_age_again()
    {
        // Notes the second age as already shown, although the city that is entered below has yet
        // to reach it. The note must not keep the change from being played.
        OrvekPlayerPrefs.SetIntGlobal(OrvekPlayerPrefsKey.LastPromoteRenderedAge, (int)EAge.AGE2);
        GameStarter.FlushGameState(FlushGameStateParam.Restart()).Forget();
        Until(() => SceneId != "DefaultScene");
        Enter();
        // Temple level 4 brings the second age. The level is read from the city before each cheat,
        // so a higher starting level needs fewer rounds.
        while (Find(EBuildingType.Temple).Level < 4)
            Cheat("BuildingUpgradeByType", "Temple");
        Until(() => Tiler.IsChangingAge);
    }

    [Fact]
    public void A_new_age_is_celebrated_once_nothing_is_open_that_the_player_uses()
    {
        // Stops one level short of the new age, so that the chat can be opened before the last
        // level is given.
        while (Find(EBuildingType.Temple).Level < 3)
            Cheat("BuildingUpgradeByType", "Temple");
        Runtime.Run(2, 0.1);
        ChatManager.OpenChatPopupByRoom(ChatManager.Instance.GetOrCreateChatRoom(EChatCategory.KingdomChat));
        Until(() => UIManager.Instance.HasOpened<UIChatPopupBase>());
        Cheat("BuildingUpgradeByType", "Temple");
        Until(() => VillageManager.MyVillageData.LatestAge.Value == EAge.AGE2);
        // The age has already changed in the data. Only its celebration has to wait, so the time
        // runs with the chat open and nothing may begin.
        Runtime.Run(12, 0.1);
        Assert.True(UIManager.Instance.HasOpened<UIChatPopupBase>());
        Assert.False(Tiler.IsChangingAge);
        UIManager.Instance.CloseAll();
        Until(() => Tiler.IsChangingAge);
        // The celebration must not bring back or open a window, and it must also come to an end by
        // itself.
        Assert.Null(UIManager.Instance.GetLastOpenedPopup());
        Until(() => !Tiler.IsChangingAge, 60);
    }

    [Fact]
    public void Whatever_is_refused_is_told()
    {
        Press("BuildMenu");
        Press("Build_GoldMining");
        Assert.Equal("Fail_BuildTempleLevelIsTooLow", Toast());
        Press("CloseMenu");

        Tap(Find(EBuildingType.InfantryTraining));
        Press("Upgrade");
        // The unmet need proves that the window has been filled, so the missing `UpgradeNow` is a
        // refusal and not a window that is still opening.
        Until(() => Seen("need1") is not null);
        Assert.Null(Seen("UpgradeNow"));
        Press("close");

        // Handed straight to the client without asking the realm, this leaves 3 wood, too little
        // for the temple.
        MyCharacterContextManager.Instance.UpdateRecourceInfo(
            new SC_CHANGE_CURRENCY_DATA { updated = [new CurrencyData { type = ECurrencyType.Wood, amount = 3 }] }
        );
        Tap(Find(EBuildingType.Temple));
        Press("Upgrade");
        Press("UpgradeNow");
        Assert.False(Find(EBuildingType.Temple).IsUnderConstruction);
        // Missing goods can be bought at once. The small window closes when they have arrived.
        Press("GetMore");
        Press("Buy_Reward_Wood_1000");
        Press("button1");
        Until(() => Owned(ECurrencyType.Wood) > 1000);
        Runtime.Run(1, 1 / 60.0);
        Press("close");
        // The upgrade window stayed open underneath. It must be on top again before its button can
        // be pressed a second time.
        Until(() => Told == "UIBuildingUpgradePopup");
        Press("UpgradeNow");
        Until(() => Find(EBuildingType.Temple).IsUnderConstruction);

        // Lets a second pass before reading, since a toast is not shown in the same moment as the
        // tap that causes it.
        string? Toast()
        {
            Runtime.Run(1, 1 / 60.0);
            return GameStarter.ExtraContextData.LastOpenedToastId;
        }
    }

    [Fact]
    public void Hourglasses_make_work_shorter_and_much_waste_is_asked_about()
    {
        var temple = Find(EBuildingType.Temple);
        Tap(temple);
        Press("Upgrade");
        Press("UpgradeNow");
        Until(() => temple.IsUnderConstruction);
        var owned = InventoryManager.Instance.GetItemHaveAmount("Accelerate_ALL_1M");
        Press("Builder1");
        // The five minutes are more than the work still needs, so a question comes up. `button2`
        // declines it, and the temple must still be under construction.
        Press("Use_Accelerate_Build_5M");
        Press("button2");
        Runtime.Run(1, 0.1);
        Assert.True(temple.IsUnderConstruction);
        // One minute wastes little and is used without a question. Exactly one hourglass may be
        // gone afterwards.
        Press("Use_Accelerate_ALL_1M");
        Until(() => temple.Level == 2, 3);
        Assert.Equal(owned - 1, InventoryManager.Instance.GetItemHaveAmount("Accelerate_ALL_1M"));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void What_an_idle_building_invites_to_opens_at_the_first_tap()
    {
        Press("Promote_BuildCenter");
        Until(() => Told == "UIBuildingCenterPopup");
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Soldiers_wait_over_their_barracks_until_a_tap_takes_them()
    {
        var barracks = Find(EBuildingType.InfantryTraining);
        var row = DataCenter.DataContext.Tables.Soldier.GetDataNode("Infantry_1")!;
        // The order goes out as a message, because the window would propose its own amount. Five
        // soldiers are ready within the 30 seconds allowed below.
        NetworkManager.Instance.SendToServer(
            new CS_SOLDIER_TRANINING
            {
                objectId = barracks.ObjectId,
                templateId = row.TemplateId,
                amount = 5,
            }
        );
        Until(() => barracks.Work == EBuildingWork.Busy);
        // While the training runs, the same spot leads to a window and collects nothing.
        Press("Promote_InfantryTraining");
        Press("close");
        Until(() => barracks.Work == EBuildingWork.Done, 30);
        // Trained soldiers can be collected during an upgrade, too.
        Cheat("BuildingUpgradeByType", "Temple");
        // The barracks may be upgraded only after the temple's new level has arrived, so the
        // refusal has to vanish first.
        Until(() => barracks.UpgradeRefusal is null);
        ConstructionManager.Instance.Upgrade(barracks, false);
        Until(() => barracks.IsUnderConstruction);
        Press("Collect_InfantryTraining");
        Until(() => barracks.Work == EBuildingWork.Idle, 3);
        // The balloon must go as well. Work that is idle under a visible balloon would invite a
        // tap for nothing.
        Until(() => BuildingBalloonManager.Instance.GetControl(barracks.ObjectId)!.State == BuildingBalloonControl.EState.Hide, 2);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void One_tap_collects_what_all_buildings_of_a_kind_have_given()
    {
        var food = Owned(ECurrencyType.Food);
        // Long enough for the orchards to have something to collect.
        Runtime.Run(400);
        Press("Collect_Orchard");
        Until(() => Owned(ECurrencyType.Food) > food);
        Until(() =>
            BuildingBalloonManager.Instance.GetControl(Find(EBuildingType.Orchard).ObjectId)!.State == BuildingBalloonControl.EState.Hide
        );
        Assert.Equal("", Errors());
    }

    [Fact]
    public void What_the_fields_have_ready_counts_before_anything_is_sold()
    {
        Runtime.Run(400);
        // Asks for 9 more than the player owns, for instance 509 with 500 in stock. The ripe
        // fields hold more than that, so `GetMore` must close the window without any purchase.
        ResupplyUtil.OpenForLack([(EStuffType.Currency, "Food", Owned(ECurrencyType.Food) + 9)]);
        Press("GetMore");
        Until(() => Told == "", 3);

        // Finished at once, an upgrade takes gems only for its time: the food is there.
        Runtime.Run(400);
        UIManager.Instance.CloseAll();
        var (gems, temple) = (Owned(ECurrencyType.Gem), Find(EBuildingType.Temple));
        var next = temple.GetNextLevelNode()!;
        // Taking away this surplus and 9 more leaves the food 9 short of the cost. With 500 owned
        // and a cost of 200, 309 are lost and 191 remain; the ripe fields must cover the rest.
        var surplus = Owned(ECurrencyType.Food) - next.BuildCostList.Single(static cost => cost.StuffId == "Food").StuffAmount;
        InRealm(player => Realm!.Wallet.Lose(player, [Realm.ToStuff(EStuffType.Currency, "Food", surplus + 9)!]));
        Tap(temple);
        Press("Upgrade");
        Press("FinishNow");
        Press("button1");
        Until(() => temple.Level == 2);
        // `next` was kept from before the upgrade, since the temple's next level is a different
        // one by now. Any gems charged for food would make the difference larger than this price.
        var price = DataCenter.InstantPacks.PriceOfTime(DataCenter.DataContext.Tables, StatManager.Instance.GetBuildTime(next));
        Assert.Equal(gems - price, Owned(ECurrencyType.Gem));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Two_quick_collections_both_count_and_each_good_is_fetched_once()
    {
        var (food, wood, answers) = (Owned(ECurrencyType.Food), Owned(ECurrencyType.Wood), 0);
        Runtime.Run(400);
        var waiting = BuildingBalloonManager.Instance;
        // Counts the answers and not the calls: three calls are made, but the second one for food
        // comes while the first is still open and must not lead to an answer of its own.
        using var counted = waiting.OnBuildingMaterialCollect.Subscribe(_ => answers++);
        waiting.CollectByType(ECurrencyType.Food).Forget();
        waiting.CollectByType(ECurrencyType.Food).Forget();
        waiting.CollectByType(ECurrencyType.Wood).Forget();
        Until(() => Owned(ECurrencyType.Food) > food && Owned(ECurrencyType.Wood) > wood, 3);
        // Goods for both kinds have arrived by now. The extra second lets a surplus third answer
        // show itself.
        Runtime.Run(1, 0.1);
        Assert.Equal(2, answers);
    }

    [Fact]
    public void An_upgrade_loses_no_harvest()
    {
        // Finished at once, the temple takes no builder, who is then free for the orchard.
        ConstructionManager.Instance.Upgrade(Find(EBuildingType.Temple), instant: true).Forget();
        Runtime.Run(400);
        var orchard = Find(EBuildingType.Orchard);
        ConstructionManager.Instance.Upgrade(orchard, instant: false).Forget();
        Until(() => orchard.IsUnderConstruction, 3);
        Assert.True(BuildingBalloonManager.Instance.GetControl(orchard.ObjectId)!.NeedToShowBalloon());
        // Read after the upgrade has begun, when its cost is already paid. Read earlier, the cost
        // could hide the harvest that is credited later.
        var food = Owned(ECurrencyType.Food);
        Until(() => orchard.Level == 2, 60);
        Assert.True(Owned(ECurrencyType.Food) > food);
    }

    [Fact]
    public void A_preview_is_picked_up_from_the_temple_and_given_up_on_the_way_to_the_map()
    {
        Press("BuildMenu");
        Press("Build_Orchard");
        Runtime.Run(1, 1 / 60.0);
        var (preview, temple) = (Tiler.SelectedVillageObject!, Find(EBuildingType.Temple));
        Assert.False(VillageManager.Instance.MyVillage!.Castle!.HasCottageOn(preview.GridPosition));
        // The finger takes the preview by its roof. The preview must not jump so that its ground lies under the finger.
        var (offered, grip) = (preview.GridPosition, new Vector3(0, 1, 0));
        // The first move only sets how the finger holds the preview: it touches one unit above the
        // position, and the offered place must stay the same.
        Tiler.OnMoving(preview, preview.Owner.Position + grip);
        Assert.Equal((offered.X, offered.Y), (preview.GetMoveGridPosition().X, preview.GetMoveGridPosition().Y));
        // Keeps the same grip while moving, so that the preview itself, and not the finger, comes
        // to lie on the temple.
        Tiler.OnMoving(preview, temple.Owner.Position + grip + new Vector3(0, 0.5f, 0));
        Tiler.OnMovingEnd(preview);
        Runtime.Step(3);
        var middle = preview.GetWorldPosition();
        // Both lie under this point. The temple has to be among the candidates, or the choice of
        // the preview would prove nothing; the preview must win, or it could not be picked up
        // again.
        var under = FieldObjectTouchManager.Instance.GetSelectCandidates(CameraManager.Instance.FieldToScreenPoint(new(middle, 0)), middle);
        Assert.Contains(temple.BuildingEvent, under);
        Assert.Same(preview.BuildingEvent, FieldObjectTouchManager.Instance.GetNextSelectionCandidate(under));

        // Leaving for the map must drop the unconfirmed preview without any press on
        // `CancelPlace`.
        CameraSettingResource.Instance.TryCameraAction(CameraActionTargetType.Field).Forget();
        Until(() => Tiler.ModelVillageObjects.Count == 0, 5);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Whoever_is_led_to_a_building_leaves_the_shop_and_what_was_being_placed()
    {
        Press("BuildMenu");
        Press("Build_Orchard");
        Until(() => Tiler.IsTemporaryConstructionMode);
        var (barracks, temple) = (Find(EBuildingType.InfantryTraining), Find(EBuildingType.Temple));
        ShortcutManager.Instance.StartShortcut("SelectDesignatedBuilding(Temple,Upgrade)");
        Until(() => temple.IsSelected, 5);
        // The shortcut must have cleared away the preview that was waiting for its confirmation.
        Assert.Empty(Tiler.ModelVillageObjects);

        _ = UISceneManager.Instance.OpenScene("PackageHubScene");
        // The shop has to be fully open before the next shortcut, which then must lead back to the
        // city's own scene and select the barracks there.
        Until(static () => UISceneManager.Instance is { IsSceneChanging: false, CurrentUIScene: UIPackageScene }, 10);
        ShortcutManager.Instance.StartShortcut("SelectDesignatedBuilding(InfantryTraining,Upgrade)");
        Until(() => barracks.IsSelected, 10);
        Assert.IsType<UIHUD>(UISceneManager.Instance.CurrentUIScene);

        // The answer to an earlier order must not end the placing of this building.
        Press("BuildMenu");
        Press("Build_Orchard");
        Until(() => Tiler.IsTemporaryConstructionMode);
        var construction = ConstructionManager.Instance;
        // `FinishConstruction` is false while an order is unanswered. The temple is chosen in just
        // that gap, and must still be selected when the answer has come and a few frames have
        // passed.
        construction.OnBuildConfirmBtnClicked();
        Assert.False(construction.FinishConstruction);
        temple.CosmeticReverseSelector();
        Until(() => construction.FinishConstruction);
        Runtime.Step(3);
        Assert.True(temple.IsSelected);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Yards_stay_out_of_sight_while_a_new_building_is_moved_behind_them()
    {
        Press("BuildMenu");
        Press("Build_Orchard");
        Runtime.Run(0.5, 1 / 60.0);
        var preview = Tiler.SelectedVillageObject!;
        var yards = VillageManager
            .Instance.MyVillage!.Castle!.Owner.FindAllBelow<Yards>()
            .Single()
            .Owner.FindAllBelow<WorldSprite>()
            .ToList();
        // Without any yard, the checks in the loop below would pass on an empty list.
        Assert.NotEmpty(yards);
        // Picks the preview up where it stands, so that the moves below follow from a settled
        // grip.
        Tiler.OnMoving(preview, preview.Owner.Position);
        foreach (var yard in yards.Take(6))
        {
            Tiler.OnMoving(preview, yard.Owner.Position + new Vector3(0, 0.5f, 0));
            Runtime.Run(0.1, 1 / 60.0);
            // All yards must stay invisible during the whole move, not only the one that the
            // preview stands behind.
            Assert.All(yards, static one => Assert.Equal(0, one.Alpha));
        }
    }

    [Fact]
    public void Yes_and_no_lie_before_the_ground_of_the_very_first_new_building()
    {
        Press("BuildMenu");
        Press("Build_Orchard");
        // The two buttons appear as soon as the camera is no longer locked, even if it stands still from then on.
        using (CameraManager.Instance.LockCamera("Test"))
            Runtime.Run(2, 1 / 60.0);
        Runtime.Run(0.2, 1 / 60.0);
        // The camera projects the building's position, so that both sides of the comparison are
        // screen coordinates.
        var ground = CameraManager.Instance.MainCamera!.ToScreen(Tiler.SelectedVillageObject!.Owner.Position);
        Assert.True(Seen("ConfirmPlace")!.MakeRect().OnScreen.Top < ground.Y);
    }

    [Fact]
    public void The_gardens_are_the_same_after_the_next_start()
    {
        Press("BuildMenu");
        Press("Build_Orchard");
        Press("ConfirmPlace");
        Until(() => Tiler.GetBuildings(EBuildingType.Orchard).Count() == 2);
        // Construction changes what stands in the city, so the gardens are noted only when no
        // orchard is being built any more, and two frames later.
        Until(() => !Tiler.GetBuildings(EBuildingType.Orchard).Any(static one => one.IsUnderConstruction), 60);
        Runtime.Step(2);
        var gardens = Gardens();
        // Two empty lists would be equal as well, so there must be gardens to compare.
        Assert.NotEmpty(gardens);

        GameStarter.FlushGameState(FlushGameStateParam.Restart()).Forget();
        Until(() => SceneId != "DefaultScene");
        Enter();
        Runtime.Step(2);
        Assert.Equal(gardens, Gardens());

        // Notes the name and place of each active sprite and sorts by both, so that the order in
        // which sprites were created does not matter.
        static List<(string, Vector3)> Gardens() =>
            VillageManager
                .Instance.MyVillage!.Castle!.Owner.FindAllBelow<Yards>()
                .Single()
                .Owner.FindAllBelow<WorldSprite>()
                .Where(static one => one.IsActive)
                .Select(static one => (one.Owner.Name, one.Owner.LocalPosition))
                .Order(Comparer<(string Name, Vector3 Place)>.Create(static (one, other) => $"{one}".CompareTo($"{other}")))
                .ToList();
    }

    [Fact]
    public void A_new_building_is_chosen_placed_and_put_up()
    {
        var power = GovernorManager.Instance.CharacterInfo.GodPower;
        Press("BuildMenu");
        // The menu's own button is hidden while the menu is open, since the menu would cover only a part of it.
        var button = Seen("BuildMenu")!.Parent!.FindAbove<AlphaGroup>()!;
        Until(() => button.Alpha == 0);
        Press("Build_Orchard");
        Until(() => Tiler.IsTemporaryConstructionMode);
        Assert.Equal(1, button.Alpha);
        // Cancelling must leave no preview behind; the second attempt starts from an empty list of
        // models.
        Press("CancelPlace");
        Until(() => Tiler.ModelVillageObjects.Count == 0);

        Press("BuildMenu");
        Press("Build_Orchard");
        Press("ConfirmPlace");
        Until(() => Tiler.GetBuildings(EBuildingType.Orchard).Count() == 2);
        // Takes the last orchard in the tiler's order as the new one.
        var orchard = Tiler.GetBuildings(EBuildingType.Orchard).ToArray()[^1];
        Until(() => orchard.IsUnderConstruction);
        // A building that is only begun gives no power yet; it comes with the end of the work.
        Assert.Equal(power, GovernorManager.Instance.CharacterInfo.GodPower);
        Until(() => !orchard.IsUnderConstruction, 60);
        Until(() => GovernorManager.Instance.CharacterInfo.GodPower > power, 3);
        Assert.False(Tiler.IsTemporaryConstructionMode);
        // Two orchards are as many as this city may have, so a third must be refused.
        Assert.False(ConstructionManager.Instance.CanBuildBuildingOfType(EBuildingType.Orchard));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void What_the_temple_opens_is_marked_until_the_menu_was_seen()
    {
        var temple = Find(EBuildingType.Temple);
        Tap(temple);
        Press("Upgrade");
        Press("UpgradeNow");
        Until(() => temple.IsUnderConstruction);
        Runtime.Run(0.5, 1 / 60.0);
        Until(() => temple.Level == 2, 60);
        Press("BuildMenu");
        Runtime.Run(0.5, 1 / 60.0);
        // The temple's new level marks three tabs. Opening the menu alone clears none of them.
        Assert.Equal("Decoration Economy Military", Badges("tabs"));
        Press("Decoration");
        Assert.Equal("Build_Bench Build_Road_Earth Build_Tree_Apple", Badges("list"));
        Press("CloseMenu");
        Press("BuildMenu");
        Runtime.Run(0.5, 1 / 60.0);
        // Only the tab that was looked at has lost its mark; the two others keep theirs through
        // closing and reopening.
        Assert.Equal("Economy Military", Badges("tabs"));
        Assert.Equal("", Errors());

        // A mark sits inside the control that it belongs to, so the parent's name is what counts.
        // Sorting makes the text independent of the layout, and hidden marks are skipped.
        string Badges(string below) =>
            string.Join(
                ' ',
                Seen(below)!
                    .FindAllBelow<Reddot>()
                    .Where(static badge => badge.IsActive)
                    .Select(static badge => badge.Owner.Parent!.Name)
                    .Order()
            );
    }

    [Fact]
    public void An_answer_that_never_comes_leaves_nothing_locked()
    {
        // The realm never answers these three requests.
        Realm!.Requests.Catch = static (_, request) => request is CS_BUILDING_CREATE or CS_BUILDING_UPGRADE or CS_MATERIAL_COLLECT;
        // The second round shows that the first left no lock behind, since the same order must be
        // possible again.
        for (var i = 0; i < 2; i++)
        {
            Press("BuildMenu");
            Press("Build_Orchard");
            Press("ConfirmPlace");
            // The order must first be seen to go out. Otherwise the next wait could be met by the
            // state from before it.
            Until(() => !ConstructionManager.Instance.FinishConstruction, 3);
            Until(() => ConstructionManager.Instance.FinishConstruction && Tiler.ModelVillageObjects.Count == 0, 10);
        }
        Runtime.Run(400);
        Press("Collect_Orchard");
        // The display of food is held back while a collection is on its way, and must be released
        // even though no goods arrive.
        Until(() => !TrailEffectManager.Instance.IsCurrencyHeld(nameof(ECurrencyType.Food)), 10);
        var temple = Find(EBuildingType.Temple);
        Tap(temple);
        Press("Upgrade");
        Press("UpgradeNow");
        // Gives the unanswered upgrade time to lapse, after which the window must close and the
        // temple must accept a tap again.
        Runtime.Run(10, 0.1);
        Press("close");
        Tap(temple);
        Until(() => temple.IsSelected, 2);
    }
}
