/*
 * Raises buildings by a cheat while a window that depends on them is open, and waits for the
 * window to follow. No test opens its window a second time, so a window that reads the level just
 * when it opens would fail. The waits with a limit of 2 keep the change prompt.
 */
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests that an open window takes in the new level of a building that it depends on.</summary>
public sealed class NewLevelTests : ArmyTest
{
    /// <summary>
    /// Starts with a city that is not grown, so that the temple still has levels to gain.
    /// </summary>
    protected override bool Grown => false;

    [Fact]
    public void The_march_list_and_the_formation_have_room_for_what_a_new_temple_allows()
    {
        Raise(EBuildingType.Temple);
        Form(LookAtWood());
        March();
        var monster = LookAtMonster();
        monster.RequestMarch();
        Until(() => Rows == 1);
        Raise(EBuildingType.Temple);
        Until(() => Rows == 2, 2);
        var formation = Form(monster);
        var before = formation.Capacity;
        Raise(EBuildingType.Temple);
        Until(() => formation.Capacity > before, 2);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_menu_of_buildings_opens_what_a_new_temple_brings()
    {
        Press("BuildMenu");
        Until(() => Seen("Build_Academy") is not null);
        Assert.Equal(EUIButtonState.Dimmed, Academy.State);
        Raise(EBuildingType.Temple);
        Until(() => Academy.State == EUIButtonState.Normal, 2);
    }

    [Fact]
    public void A_wall_is_whole_when_it_has_a_new_level()
    {
        UIManager.Instance.OpenPopupAsync("UIBuildingWallPopup");
        Until(() => Told == "UIBuildingWallPopup");
        Raise(EBuildingType.Wall);
        // Runs for a fixed time instead of waiting for Normal, which could already hold before the
        // new level has reached the window.
        Runtime.Run(2, 1 / 30.0);
        Assert.Equal(EWallStatus.Normal, UIManager.Instance.GetOpenedUI<UIBuildingWallPopup>()!.Status);
    }

    [Fact]
    public void The_news_of_a_temple_names_the_pass_when_its_button_comes_and_knows_the_way_to_it()
    {
        for (var level = 2; level <= 6; level++)
        {
            // Checked before each raise, so the button must be missing up to level 5 and come with
            // level 6.
            Assert.Null(Seen("HudPass"));
            Raise(EBuildingType.Temple);
        }
        Until(() => Seen("HudPass") is not null);
        Assert.Contains(TempleNews.Of(6), static one => one.Name == StringTable.GetOpenContentsNameString("SpeedPass"));
        Assert.True(ShortcutManager.Instance.TryGetGuideEffect("SpeedPass", out _));
    }

    /// <summary>
    /// Counts active rows, and gives 0 while the list is not on the screen.
    /// </summary>
    private int Rows =>
        Seen("UITroopProcessionLayerPopup")?.FindAllBelow<UITroopProcessionListItem>().Count(static row => row.IsActive) ?? 0;

    private UIORVEKButton Academy => Seen("Build_Academy")!.Find<UIBuildingButtonData>()!.Button;

    private void Raise(EBuildingType type) => Cheat("BuildingUpgradeByType", $"{type}");
}
