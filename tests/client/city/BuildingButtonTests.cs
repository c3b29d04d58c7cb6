/*
 * Drives a building's buttons and upgrade window by named presses, then reads the outcome from the
 * game's managers and visible labels. Actions finish over later frames, so the tests wait with
 * Until before checking a state that an action changes. BuildingButtons is static, so what a test
 * registers there belongs to a building type and not to one building object.
 */
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests the buttons around a selected building and their windows, by taps, beside a realm.</summary>
public sealed class BuildingButtonTests : CityTest
{
    private const EBuildingType Barracks = EBuildingType.InfantryTraining;

    protected override bool Grown => true;

    [Fact]
    public void Work_in_a_building_dims_its_upgrade_which_says_why()
    {
        Open(Barracks, "InfantryTraining");
        Press("Tier1");
        Press("Train");
        // The upgrade is dimmed only while work is running, so the training must have begun before
        // the upgrade is opened.
        Until(() => TrainingManager.Instance.IsTraining(Find(Barracks)) && Told == "");
        Open(Barracks, "Upgrade");
        Assert.Contains(Seen("Upgrade")!.FindAllBelow<Label>(), static one => one.Text == StringTable.GetUIString("Upgrade_AfterTraining"));
        Read(StringTable.GetUIToastTextString("Fail_UpgradeWhileAtWork")!);
        Assert.Equal("", Told);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_feature_gives_a_building_a_button_of_its_own()
    {
        var pressed = new List<Building>();
        BuildingButtons.Add(EBuildingType.Storehouse, new BuildingButton("icons/items", "CollectWork", pressed.Add));
        // Each new start of the game adds the same button again. It must appear only once.
        BuildingButtons.Add(EBuildingType.Storehouse, new BuildingButton("icons/items", "CollectWork", pressed.Add));
        Open(EBuildingType.Storehouse, "CollectWork");
        // Comparing the whole list proves that one press calls the callback once, and hands it the
        // storehouse itself.
        Assert.Equal([Find(EBuildingType.Storehouse)], pressed);
        Visit(EBuildingType.Hospital);
        Assert.DoesNotContain(BuildingButtons.AddedTo(Find(EBuildingType.Hospital)), static one => one.TextId == "CollectWork");
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Gems_buy_one_level_after_another_in_the_same_window()
    {
        Options.DoNotNoticeGemUse = true;
        Cheat("CurrencyCreate", "Gem 1000000");
        // Picks a building whose next level has no unmet prerequisites, so that gems alone can
        // finish it.
        var store = ConstructionManager
            .Instance.Tiler!.GetVillageObjects<Building>()
            .First(static one => one.OffersUpgrade && BuildingUtils.GetUnmetPrerequisites(one.GetNextLevelNode()!).Count == 0)!;
        var level = store.Level;
        UIManager.Instance.OpenPopupAsync<UIBuildingUpgradePopup>("UIBuildingUpgradePopup", popup => popup.SetData(store));
        Press("FinishNow");
        Until(() => store.Level == level + 1);
        // The popup must still be the window on show after the level has risen by one.
        Assert.Equal("UIBuildingUpgradePopup", Told);
        Assert.Equal("", Errors());
    }
}
