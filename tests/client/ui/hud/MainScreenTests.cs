/*
 * Plays the main screen in a fully started game, from its groups of panels to counters, badges,
 * buttons and drawing speed. The constructor brings the player into the realm before each test.
 * Tests then press buttons, call managers or hand over server messages, move the clock with
 * Runtime.Run or Until, and compare what is seen. Much of the state sits in singletons such as
 * UIManager and UISceneManager, so the steps within a test build on one another.
 */
using System.Numerics;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests the main screen in the running game.</summary>
public class MainScreenTests : BootTest
{
    /// <summary>
    /// Hidden lists the groups in this order, so the expected strings must keep to it. Each name
    /// must be a direct child of the HUD.
    /// </summary>
    private static readonly string[] Groups =
    [
        "TopLeft",
        "TopCenter",
        "TopRight",
        "TopRightResource",
        "MiddleLeft",
        "Center",
        "MiddleRight",
        "BottomLeft",
        "BottomCenter",
        "BottomRight",
    ];

    /// <summary>
    /// The order matters: the game must run before the realm starts, and the player enters last.
    /// Checking for errors here keeps a failed start from looking like a failure of the test
    /// itself.
    /// </summary>
    public MainScreenTests()
    {
        StartGame();
        StartRealm();
        Enter();
        Assert.Equal("", Errors());
    }

    /// <summary>
    /// Looked up anew at each use, because a change of scene replaces the HUD. The cast fails while
    /// a scene of another kind is open.
    /// </summary>
    private static UIHUD Hud => (UIHUD)UISceneManager.Instance.CurrentUIScene!;
    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;
    private static TrailEffectManager Trails => TrailEffectManager.Instance;

    /// <summary>
    /// An empty string means that all groups are shown.
    /// </summary>
    private static string Hidden => string.Join(' ', Groups.Where(group => !Hud.Owner.Child(group)!.Active));

    /// <summary>
    /// Single also checks the screen: it throws if no slot, or more than one, shows this currency.
    /// </summary>
    private static UIResourceSlot Slot(string id) => Hud.Owner.FindAllBelow<UIResourceSlot>().Single(slot => slot.StuffId == id);

    /// <summary>
    /// Hands over the message that the server would send. The amount is the new total and not the
    /// difference.
    /// </summary>
    private static void Tell(ECurrencyType type, long amount) =>
        Me.UpdateRecourceInfo(new SC_CHANGE_CURRENCY_DATA { updated = [new CurrencyData { type = type, amount = amount }] });

    [Fact]
    public void Each_moment_has_its_own_arrangement()
    {
        // Every group except TopCenter; each Replace below takes out one more that stays visible.
        // The space is part of the pattern: " Center" doesn't match inside "BottomCenter", and
        // removing it keeps single spaces between names.
        const string allBut = "TopLeft TopRight TopRightResource MiddleLeft Center MiddleRight BottomLeft BottomCenter BottomRight";
        (Action Happens, string Hidden)[] moments =
        [
            (() => { }, ""),
            (() => Hud.OnTeleportMode(true), allBut.Replace(" MiddleRight", "")),
            (() => Hud.OnTeleportMode(false), ""),
            (() => UISceneManager.Instance.ChangeHudStateInAgeChangingTime(true), allBut.Replace(" Center", "")),
            (() => UISceneManager.Instance.ChangeHudStateInAgeChangingTime(false), ""),
            (UIManager.Instance.TutorialDefaultUI, "MiddleLeft Center MiddleRight BottomLeft BottomCenter BottomRight"),
            // While a tutorial decides what is shown, a new age changes nothing.
            (
                () => UISceneManager.Instance.ChangeHudStateInAgeChangingTime(true),
                "MiddleLeft Center MiddleRight BottomLeft BottomCenter BottomRight"
            ),
            (() => UIManager.Instance.TutorialToggleHUDUIAnchor("TopRight", false), allBut.Replace("TopLeft ", "")),
            (() => UIManager.Instance.TutorialToggleHUDUIAnchor("center", true), allBut.Replace("TopLeft ", "")),
            (UIManager.Instance.TutorialHideAllUI, allBut),
            (UIManager.Instance.TutorialEnd, ""),
        ];
        // The moments run one after another on the same HUD, so each starts from what the last one
        // left. Switching "TopRight" off also hides TopRightResource, while "center" in lower case
        // changes nothing. TutorialEnd must bring everything back, although the age change begun
        // during the tutorial was not ended.
        foreach (var (happens, hidden) in moments)
        {
            happens();
            Assert.Equal(hidden, Hidden);
        }
    }

    private sealed class OtherCity : Component, IViewedCity
    {
        public bool IsMine => false;
        /// <summary>
        /// The tag in the name checks that a player's name is shown as typed and not read as
        /// markup.
        /// </summary>
        public string OwnerName => "Miru<b>";
    }

    /// <summary>The main screen must also come back when the camera goes straight home.</summary>
    [Fact]
    public void Another_players_city_leaves_the_screen_free()
    {
        var camera = CameraManager.Instance;
        var home = camera.ViewPointOnField;
        var city = new SceneObject("Other");
        // Placed 300 away from home, with a circle of radius 20 that carries the tag and layer of
        // the camera's city areas. Looking at its centre therefore means looking at this city.
        city.Position = new Vector3(home + new Vector2(300, 0), 0);
        city.Add<OtherCity>();
        var circle = new SceneObject("Circle", city)
        {
            Tag = CameraManager.InnerTag,
            Layer = Layers.Named(CameraManager.CityCameraLayer),
        }.Add<AreaCircle>();
        circle.Radius = 20;
        camera.SetViewPointOnField(home + new Vector2(300, 0), teleport: true);
        Runtime.Step(5);
        // TopCenter, which holds the owner's name, and BottomLeft are the two groups that stay.
        Assert.Equal("TopLeft TopRight TopRightResource MiddleLeft Center MiddleRight BottomCenter BottomRight", Hidden);
        Assert.Equal(["Miru<b>'s city"], Hud.Owner.ChildAt("TopCenter/otherCity/otherCityName")!.Find<Label>()!.ShownLines);
        camera.SetViewPointOnField(home, teleport: true);
        Runtime.Step(5);
        Assert.True(camera.IsCurrentViewCityMine);
        Assert.Equal("", Hidden);
    }

    [Fact]
    public void The_name_of_a_place_goes_as_soon_as_the_player_leaves_it()
    {
        // From 600 away the name of the region appears, and from 150 the greeting of the player's
        // own city. Comparing the whole list shows that the former toast has gone and not merely
        // been covered.
        Assert.Equal(["Greenmead"], ReadFrom(600));
        Assert.Equal(["Home, sweet home."], ReadFrom(150));
        Assert.Equal(["Greenmead"], ReadFrom(600));

        // The clock runs when this is called, but the toasts are collected while the assertion
        // goes through the result.
        IEnumerable<string> ReadFrom(float distance)
        {
            CameraManager.Instance.DistanceFromViewPoint = distance;
            Runtime.Run(1, 1 / 60d);
            return UIManager.Instance.RootCanvas.Owner.FindAllBelow<UIToastMessage>().Select(toast => toast.Owner.FindBelow<Label>()!.Text);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_was_won_flies_over_a_window_only_if_it_was_won_there(bool isWonThere)
    {
        // The order of window and reward is the whole difference between the cases. A window
        // opened before the toast counts as the place of winning; one opened after it must not
        // lift the flight above itself.
        if (isWonThere)
            Open();
        UIRewardSystem.Instance.ShowToast([StuffData.Of(EStuffType.Item, 1001, 1)]);
        Until(() => Seen("RewardToast") is not null);
        if (!isWonThere)
            Open();
        // Looks while the pieces are in the air, since "Raised" tells whether they fly above the
        // window.
        Until(() => Trails.IsFlying);
        Assert.Equal(isWonThere, Seen("Raised") is not null);

        void Open()
        {
            UIManager.Instance.OpenPopupAsync("UIGameSettingPopup");
            Until(() => Seen("UIGameSettingPopup") is not null);
        }
    }

    [Fact]
    public void A_counter_waits_for_what_flies_there()
    {
        var wood = Slot("Wood");
        var before = wood.Amount;
        var building = VillageManager.Instance.GetMyBuilding(EBuildingType.LumberMill)!;
        // The lock covers the moment between the new amount and the start of the flight. It ends
        // before the clock runs, so from then on the flight alone holds the counter back.
        using (Trails.LockCurrencyAmountText(ECurrencyType.Wood))
        {
            Tell(ECurrencyType.Wood, before + 900);
            Trails.TrailOnCollect(building.ObjectId, 900);
        }
        Runtime.Run(0.5, 1 / 60.0);
        Assert.Equal(before, wood.Amount);
        Runtime.Run(0.5, 1 / 60.0);
        // Neither the old nor the new amount is allowed: one second in, the counter must be on its
        // way up.
        Assert.InRange(wood.Amount, before + 1, before + 899);
        Runtime.Run(1, 1 / 60.0);
        Assert.Equal(before + 900, wood.Amount);

        // If nothing flies or the answer never comes, the counter still shows the new amount soon.
        Trails.TrailOnCollect(building.ObjectId, 0);
        Tell(ECurrencyType.Wood, before);
        Runtime.Run(1.2, 1 / 60.0);
        Assert.Equal(before, wood.Amount);
        // This lock is deliberately left open. It still holds after 9 seconds and must have given
        // way by itself after 11.5.
        _ = Trails.LockCurrencyAmountText(ECurrencyType.Wood);
        Tell(ECurrencyType.Wood, 5);
        Runtime.Run(9, 0.1);
        Assert.Equal(before, wood.Amount);
        Runtime.Run(2.5, 0.1);
        Assert.Equal(5, wood.Amount);
    }

    [Fact]
    public void What_is_new_is_seen_until_the_player_has_been_there()
    {
        // Marks what the first row of the table opens as new, which puts dots on the menu.
        ContentsManager.Instance.SetHudReddot(DataCenter.DataContext.Tables.ContentsOpen.DataList[0].OpenContentsList);
        Runtime.Run(0.3, 1 / 60.0);
        // The commanders' button has a dot and a glint, since a new player can summon somebody.
        Assert.Equal("deploy heroes heroes items mail quests", Badged());
        Press("items");
        Until(() => Told == "UIInventory");
        Runtime.Run(0.3, 1 / 60.0);
        Assert.Equal("deploy heroes heroes mail quests", Badged());

        // Names the parent of each active badge, so a button with two badges appears twice.
        // Sorting makes the result independent of the order in the menu.
        static string Badged() =>
            string.Join(
                ' ',
                Hud.Owner.FindBelow<UIMainMenu>()!
                    .Owner.FindAllBelow<Reddot>()
                    .Where(badge => badge.IsActive)
                    .Select(badge => badge.Owner.Parent!.Name)
                    .Order()
            );
    }

    [Fact]
    public void Every_button_answers()
    {
        (string Button, string Popup)[] ways =
        [
            ("first", "UIResupplyMainPopup"),
            ("fifth", "UIResupplyGemPopup"),
            ("points", "MaxCurrencyNotice"),
            ("profile", "UIProfilePopup"),
            ("settings", "UIGameSettingPopup"),
            ("quests", "Quest"),
            ("heroes", "CommanderScene"),
            ("mail", "MailPopup"),
            ("alliance", "UIAllianceStartupPopup"),
        ];
        // A way leads either to a popup or to a scene. ClosePopupAll doesn't leave a scene, so the
        // loop opens the default one itself and waits until nothing is left before the next press.
        foreach (var (button, popup) in ways)
        {
            Press(button);
            Until(() => Told == popup || SceneId == popup, 5, $"{popup} after {button}");
            UIManager.Instance.ClosePopupAll();
            if (SceneId == popup)
                UISceneManager.Instance.OpenScene("DefaultScene");
            Until(() => Told == "" && SceneId == "DefaultScene");
            Runtime.Run(0.5, 1 / 60.0);
        }
    }

    /// <summary>A click on the old screen's buttons while the new screen opens does nothing.</summary>
    [Fact]
    public void A_tap_on_what_is_still_seen_of_the_old_screen_presses_nothing_of_the_next()
    {
        Fingers.Tap(Seen("heroes")!);
        Until(() => SceneId == "CommanderScene");
        // Makes sure that the old picture is still up, as otherwise the tap below would prove
        // nothing.
        Assert.True(Screen.KeepsPicture);
        Fingers.Tap(Seen("Back")!);
        Runtime.Run(1, 1 / 30.0);
        Assert.Equal("CommanderScene", SceneId);
        // The same button works once the new screen has settled, so the earlier tap was ignored
        // because of its timing.
        Press("Back");
        Until(() => SceneId == "DefaultScene");
    }

    [Fact]
    public void A_new_age_is_proclaimed()
    {
        var temple = VillageManager.Instance.GetMyBuilding(EBuildingType.Temple)!;
        // Upgrades until the age changes, so the test doesn't depend on the temple level that this
        // needs.
        while (Me.Age == EAge.AGE1)
            ConstructionManager.Instance.EndConstruction(temple.ObjectId, isUpgrade: true);
        Until(() => Seen("newAge") is not null);
        Assert.Equal(["Age of Roads"], Seen("newAge")!.ChildAt("banner/name")!.Find<Label>()!.ShownLines);
        Assert.NotEqual("", Hidden);
        Until(() => Seen("newAge") is null && Hidden == "");
    }

    /// <summary>Badly wounded soldiers don't count for the power, but soldiers on the map do.</summary>
    [Fact]
    public void All_that_makes_the_player_strong_is_counted()
    {
        var governor = GovernorManager.Instance;
        // Any kind of soldier worth 3 each will do, which keeps the sum below simple.
        var row = Array.Find(DataCenter.DataContext.Tables.Soldier.DataList, one => one.GodPower == 3)!;
        SoldierData Some(ESoldierState state, long amount) =>
            new()
            {
                templateId = row.TemplateId,
                state = state,
                amount = amount,
            };
        MySoldierContextManager.Instance.UpdateSoldierData(
            new SC_CHANGE_SOLDIER_DATA
            {
                updateReason = EUpdateReasonType.Battle,
                latest =
                [
                    Some(ESoldierState.Alive, 100),
                    Some(ESoldierState.SligntDamaged, 20),
                    Some(ESoldierState.HeavyDamaged, 30),
                    Some(ESoldierState.Upgrading, 5),
                ],
            }
        );
        governor.UpdateGodPower();
        var powers = governor.CharacterInfo.GodPowers;
        // 100 alive, 20 slightly wounded and 5 being upgraded make 125, times 3 is 375. The 30
        // badly wounded would have made it 465.
        Assert.Equal(375, powers[EGodPowerType.SoldierGodPower]);
        // The other parts must not be zero, or the sum below would hold even if they were left
        // out.
        Assert.All([EGodPowerType.BuildingGodPower, EGodPowerType.CommanderGodPower], part => Assert.NotEqual(0, powers[part]));
        Assert.Equal(powers.Values.Sum(), governor.CharacterInfo.GodPower);
    }

    [Fact]
    public void Absurd_counts_of_soldiers_can_still_be_summed()
    {
        var soldiers = MySoldierContextManager.Instance;
        var message = new SC_CHANGE_SOLDIER_DATA { updateReason = EUpdateReasonType.Init, latest = [] };
        // Two kinds with the largest long each: a plain sum would wrap round to -2, which the
        // checks for more than zero would catch.
        foreach (var kind in (int[])[11, 21])
            message.latest.Add(
                new SoldierData
                {
                    templateId = kind,
                    state = ESoldierState.HeavyDamaged,
                    amount = long.MaxValue,
                }
            );

        soldiers.UpdateSoldierData(message);

        Assert.True(soldiers.GetCitySoldierAmountByState(ESoldierState.HeavyDamaged) > 0);
        var everywhere = soldiers.StatisticSoldierInfos;
        everywhere.UpdateData(
            message.latest.ConvertAll(static one => new StatisticSoldierAmount { templateId = one.templateId, amount = one.amount })
        );
        Assert.True(everywhere.SoldierTotalAmount > 0);
    }

    /// <summary>
    /// The city is never simplified, as it has no troops. A map that has just come into view may be slow because it still loads.
    /// </summary>
    [Fact]
    public void Only_a_map_that_stays_slow_is_drawn_simply()
    {
        const double slow = 1 / 10d;
        // Thirty seconds in the city at ten frames a second, far longer than the map needs further
        // down.
        Runtime.Run(30, slow);
        Assert.False(Options.Simplification);
        Press("switch");
        Runtime.Run(1, slow);
        var monster = FieldObjectContextManager.Instance.FieldObjects.First(one => one.IsMonster);
        CameraManager.Instance.SetViewPointOnField(monster!.Position);
        // Nine slow seconds since the switch to the map are not yet enough, but fourteen are.
        Runtime.Run(8, slow);
        Assert.False(Options.Simplification);
        Runtime.Run(5, slow);
        Assert.True(Options.Simplification);

        // When the player has switched the simple drawing off, the game does not switch it on again.
        UIManager.Instance.OpenPopupAsync("UINormalSettingPopup");
        Press("simple");
        UIManager.Instance.ClosePopupAll();
        Assert.Null(Seen("simplified"));
        // Longer than it took the first time, so the simple drawing would have come back if the
        // player's choice were forgotten.
        Runtime.Run(20, slow);
        Assert.False(Options.Simplification);
    }

    [Fact]
    public void The_menu_stays_as_it_was_left()
    {
        Press("fold");
        Runtime.Run(0.5, 1 / 60.0);
        Press("fold");
        // Folds again without a wait after the press before it. Three presses in all must leave
        // the menu closed, even if the last comes while it is still moving.
        Press("fold");
        Runtime.Run(0.5, 1 / 60.0);
        Assert.Equal(false, UIManager.Instance.IsOpenedHudMainMenu);
        // Leaving for another scene and returning builds the menu anew, so its state must come
        // from what UIManager remembers.
        UISceneManager.Instance.OpenScene("LoginScene");
        Until(() => SceneId == "LoginScene");
        UISceneManager.Instance.OpenScene("DefaultScene");
        Until(() => SceneId == "DefaultScene");
        Assert.False(Hud.Owner.FindBelow<UIMainMenu>()!.OpenMenu);
    }
}
