/*
 * Starts shortcuts by their text in a running city and follows them to the window, place or button
 * where they end. Most tests call `Go`, let the game run with `Until`, and then compare `Told`,
 * the window that is open, with `Pointed`, the button that the guide marks. Both are empty when
 * there is none, so a test can check in one line that nothing is left open or marked. The later
 * tests cover the guide itself and contents that are still locked.
 */
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests where shortcuts lead in a new player's city, and which buttons they point at.</summary>
public sealed class ShortcutTests : ItemTest
{
    /// <summary>
    /// Turns null into an empty string, so that "no guide" can be compared like any other id.
    /// </summary>
    private static string Pointed => IndicatorManager.Instance.CurrentGuideEffectId ?? "";

    private static void Go(string shortcut) => ShortcutManager.Instance.StartShortcut(shortcut);

    /// <summary>
    /// The command's name is read without regard to case. "NULL" keeps its place as an empty
    /// parameter, while a place left blank is dropped: "Pack,,Food,Use" gives three parameters. A
    /// command that needs a parameter and gets none yields no shortcut, just like an unknown name
    /// or an empty text.
    /// </summary>
    [Fact]
    public void A_command_is_read_with_its_parameters_and_its_guide()
    {
        (string Text, string? Read)[] cases =
        [
            ("SelectDesignatedBuilding(Temple, Upgrade)", "SelectDesignatedBuilding Temple|Upgrade Upgrade"),
            ("selectdesignatedbuilding(Temple,NULL,Speed)", "SelectDesignatedBuilding Temple||Speed "),
            ("OpenPopup(Quest)", "OpenPopup Quest Quest"),
            ("UseInventoryItem(Pack,,Food,Use)", "UseInventoryItem Pack|Food|Use Use"),
            ("ChaosGemPopup", "ChaosGemPopup  "),
            ("OpenPopup()", null),
            ("Nothing(1)", null),
            ("", null),
        ];
        foreach (var (text, read) in cases)
        {
            var item = ShortcutManager.CreateShortcut(text, null);
            // Writes the result as command, parameters and guide, separated by spaces.
            // "ChaosGemPopup" has neither of the last two and therefore ends in two spaces.
            Assert.Equal(read, item is null ? null : $"{item.Command} {string.Join('|', item.Params)} {item.GuideTargetId}");
        }
    }

    [Fact]
    public void No_quest_has_a_way_that_leads_nowhere()
    {
        // A row counts as dead if its text yields no shortcut at all, or a command outside the
        // range between `None` and `All`.
        var dead = DataContext
            .Tables.Attainment.DataList.Where(static row => !string.IsNullOrEmpty(row.ShortcutCommand))
            .Where(static row =>
                ShortcutManager.CreateShortcut(row.ShortcutCommand!, null)?.Command
                    is null
                        or ShortcutManager.EShortcutCommand.None
                        or >= ShortcutManager.EShortcutCommand.All
            );
        // Compares ids and not a number, so a failure names the quests concerned.
        Assert.Empty(dead.Select(static row => row.Id));
    }

    [Fact]
    public void The_way_to_a_building_leads_home_from_the_map_and_points_at_its_button()
    {
        // Starts out on the map with the inventory open, so the shortcut has to close a window and
        // move the camera before it can point at the button.
        CameraSettingResource.Instance.TryCameraAction(CameraActionTargetType.Field).Forget();
        Runtime.Run(3, 1 / 30.0);
        Press("items");
        Until(() => Told == "UIInventory");
        Go("SelectDesignatedBuilding(Temple,Upgrade)");
        Until(() => Pointed == "Upgrade");
        Assert.Equal("", Told);
        Press("Upgrade");
        Until(() => Told == "UIBuildingUpgradePopup" && Pointed == "");

        Go("SelectDesignatedBuilding(Academy,Research)");
        Read(StringTable.GetBuildingNameString("Academy")!);
        // There is no academy to lead to, so the shortcut ends with a message and leaves no
        // window, guide or error.
        Assert.Equal(("", "", ""), (Told, Pointed, Errors()));
    }

    [Fact]
    public void An_hourglass_finds_its_work_or_says_that_there_is_none()
    {
        const string Hourglass = "Accelerate_Build_5M";
        OpenBagAt(Hourglass);
        // Nothing is being built yet, so using the item ends in a message and not in the window
        // for choosing an amount.
        Press("Use");
        Read(StringTable.GetUIToastTextString("Fail_UseAccelerateItem_Build")!);

        Go("OpenBuildingLayerPopup(Orchard)");
        Until(() => Pointed == "NewBuilding");

        Go("SelectDesignatedBuilding(InfantryTraining,InfantryTraining)");
        Until(() => Pointed == "InfantryTraining");
        Open(EBuildingType.InfantryTraining, "InfantryTraining");
        Press("Train");
        Until(() => TrainingManager.Instance.JobAt(Find(EBuildingType.InfantryTraining)) is not null);
        Give("Accelerate_Training_60M", 2);
        OpenBagAt("Accelerate_Training_60M");
        Press("Use");
        Until(() => Told == "UIItemUsePopup");
        // The work at hand is a training, so the hourglass for buildings must not be offered.
        Assert.Null(Seen($"Use_{Hourglass}"));
        Press("Use_Accelerate_Training_60M");
        Until(() => Told == "UIPopupWarningExceedAccelerationTime");
        Press("button1");
        // One of the two hourglasses is used after the warning has been confirmed, which leaves 1.
        Until(() => Told == "" && Held("Accelerate_Training_60M") == 1);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_way_to_a_new_building_leads_to_its_site_while_the_last_one_is_going_up()
    {
        Press("BuildMenu");
        Press("Build_Orchard");
        Press("ConfirmPlace");
        Until(() => ConstructionManager.Instance.FindBuildings(EBuildingType.Orchard).Any(static one => one.IsUnderConstruction));
        // `Single` also checks that the order was carried out once.
        var site = ConstructionManager.Instance.FindBuildings(EBuildingType.Orchard).Single(static one => one.IsUnderConstruction);
        Go("OpenBuildingLayerPopup(Orchard)");
        // While an orchard is under construction, the shortcut selects its site and does not point
        // at the menu for a new one.
        Until(() => site.IsSelected);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_way_to_a_place_leaves_a_screen_that_hides_the_map()
    {
        UISceneManager.Instance.OpenScene("PackageHubScene");
        // Waits until the change of scene has ended, so that the journey starts from a settled
        // screen.
        Until(() => SceneId == "PackageHubScene" && !UISceneManager.Instance.IsSceneChanging);
        var place = new System.Numerics.Vector2(4200, 3700);
        WorldTravel.GoTo(MyCharacterContextManager.Instance.ServerId, place, CameraActionTargetType.PositionInMail);
        Until(() => SceneId == "DefaultScene" && System.Numerics.Vector2.Distance(CameraManager.Instance.ViewPointOnField, place) < 1);
    }

    [Fact]
    public void The_way_to_monsters_opens_the_search_on_the_map()
    {
        Go("OpenFieldObjectSearchLayerPopup(Barbarian,1,Search)");
        Until(() => Pointed == "OpenFieldObjectSearch");
        // The guide alone would not prove that the camera has left the city, so its level of
        // detail is checked as well.
        Assert.False(LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_held_guide_lets_only_its_button_through()
    {
        var guide = Seen("items")!.Find<GuideEffect>()!;
        var clicks = 0;
        guide.Hold = true;
        guide.OnClickedGuideButton.Listen(_ => clicks++);
        ShortcutManager.Instance.HighlightGuide("inventory");
        Press("mail");
        Runtime.Run(1, 0.1);
        // While the guide is held, pressing another button opens no window and does not count as a
        // click on the guide. The second before this check gives a late window time to appear.
        Assert.Equal(("", 0), (Told, clicks));
        Press("items");
        Until(() => Told == "UIInventory");
        Press("close");
        Until(() => Told == "");
        // The click on the marked button ended the hold, since "close" worked afterwards. That
        // press is not counted, so the total stays 1.
        Assert.Equal((1, ""), (clicks, Errors()));
    }

    [Fact]
    public void A_second_element_with_a_guides_id_does_not_take_it_away()
    {
        var first = Seen("items")!.Find<GuideEffect>()!;
        var second = Seen("mail")!.Find<GuideEffect>()!;
        // The id is changed while the element is inactive, so it signs up with an id that is
        // already taken when it is switched on again.
        second.Owner.Active = false;
        second.GuideId = first.GuideId;
        second.Owner.Active = true;
        Assert.Same(first, Owner());

        // An element that takes over the id later gets the guide. When it is hidden, the first element has the guide again.
        second.ChangeGuideId(first.GuideId);
        Assert.Same(second, Owner());
        second.Owner.Active = false;
        Assert.Same(first, Owner());

        GuideEffect? Owner() => ShortcutManager.Instance.TryGetGuideEffect(first.GuideId, out var owner) ? owner : null;
    }

    [Fact]
    public void Locked_contents_are_hidden_or_say_when_they_open_and_are_revealed_with_their_dots()
    {
        var contents = ContentsManager.Instance;
        // The two locks look different: the alliance button disappears, while the adventure button
        // stays and answers a press with a message.
        contents.LockContents(EContentsType.Alliance);
        contents.LockContents(EContentsType.Adventure);
        Assert.Null(Seen("alliance"));
        Press("adventure");
        Read(StringTable.GetOpenContentsNameString("Adventure")!);
        Assert.Equal(("DefaultScene", ""), (SceneId, Told));

        contents.ClearLockContents();
        Assert.NotNull(Seen("alliance"));
        UINewContentsOpenPopup.Open(3);
        // Neither the close button nor the way back may end the window before "continue" has
        // appeared, or the player could miss what was opened.
        Press("close");
        Window<UINewContentsOpenPopup>().NavigationBack();
        Assert.Equal("UINewContentsOpenPopup", Told);
        Assert.True(contents.CheckHudReddot(EContentsType.Deploy));
        Until(() => Seen("continue") is not null);
        Assert.Equal(2, Window<UINewContentsOpenPopup>().Owner.FindAllBelow<UINewContentsOpenListItem>().Count);
        Press("continue");
        Until(() => Told == "");

        // Four new contents are shown in two rows.
        UINewContentsOpenPopup.Open(2);
        Until(() => Opened().Count == 4 && Seen("continue") is not null);
        var (room, opened) = (Seen("opened")!.Rect!.OnScreen, Opened());
        Assert.All(opened, item => Assert.InRange(item.Owner.Rect!.OnScreen.Centre.X, room.X, room.Right));
        // An item at most half as wide as the room leaves space for two side by side, which puts
        // four into two rows.
        Assert.All(opened, item => Assert.InRange(item.Owner.Rect!.OnScreen.Size.X, 1, room.Size.X / 2));
        Press("continue");
        Until(() => Told == "");

        // When the window opens by itself later, it lists what this level of the temple has opened.
        LatentPopupOpenManager.Instance.RegisterLatentPopup(
            LatentPopupOpenManager.ELatentPopupPriority.WeekAttendance,
            new NewContentsLatentPopupData(3)
        );
        Read(StringTable.GetBuildingNameString(nameof(EBuildingType.ArcheryTraining))!);
        Press("continue");
        Until(() => Told == "");

        // For a level that opens nothing, the window can be closed at once.
        UINewContentsOpenPopup.Open(99);
        Press("close");
        Assert.Equal(("", ""), (Told, Errors()));

        // Gives an empty list while the window is not there yet, so that `Until` can ask from the
        // first frame on. Inactive items are left out, as they are not on screen.
        List<UINewContentsOpenListItem> Opened() =>
            [.. Seen("opened")?.FindAllBelow<UINewContentsOpenListItem>().Where(static item => item.Owner.ActiveInTree) ?? []];
    }
}
