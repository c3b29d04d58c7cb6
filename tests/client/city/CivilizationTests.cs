/*
 * Plays a change of civilization through the game's windows, once carried out and once refused.
 * OpenChoice opens the scene and waits for it, then the tests press their way to the confirmation.
 * At the end they compare the civilization with what was paid, so a wrong charge fails as well as
 * a wrong look.
 */
using DataCenter;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests how a city changes its civilization.</summary>
public sealed class CivilizationTests : ItemTest
{
    private const string Scroll = "Material_ChangeCivilization";

    private static ECivilizationType Civilization => MyCharacterContextManager.Instance.CurrentCivilizationType;

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_change_takes_the_item_or_else_gems_and_comes_back_with_the_new_look(bool hasItem)
    {
        Cheat("CurrencyCreate", "Gem 100000");
        var price = hasItem ? 0 : DataContext.Tables.StoreNormal.GetDataNode(Scroll)!.CostNode.StuffAmount;
        // Read after the cheat, so that the gems it gave are not taken for a change in the
        // balance.
        var gems = Gems;
        var first = Civilization;
        if (hasItem)
            Give(Scroll, 1);
        OpenChoice();
        // The first of the three that is seen would be the result, so null means that none is
        // shown before a civilization is chosen.
        Assert.Null(Seen("pay") ?? Seen("useItem") ?? Seen("proposed"));
        Press("Egypt");
        Assert.Null(Seen(hasItem ? "pay" : "useItem"));
        Press(hasItem ? "useItem" : "pay");
        Press("confirm");
        if (!hasItem)
            Press("button1");
        // The change leads back to the starting scene, so the test has to enter the city again
        // before it can look at it.
        Until(() => SceneId == "DefaultScene" && Civilization == ECivilizationType.Egypt);
        Enter();
        Assert.Equal(ECivilizationType.Egypt, VillageManager.MyVillageData.LatestCivilType.Value);
        // Rewards for a people stay those of the first.
        Assert.Equal(first, MyCharacterContextManager.Instance.OriginalCivilizationType);
        Assert.Equal((gems - price, 0, ""), (Gems, Held(Scroll), Errors()));
    }

    [Fact]
    public void While_soldiers_train_the_change_is_refused_and_costs_nothing()
    {
        var before = Civilization;
        Give(Scroll, 1);
        Open(EBuildingType.InfantryTraining, "InfantryTraining");
        Press("Train");
        OpenChoice();
        Press("Egypt");
        Press("useItem");
        Press("confirm");
        Read(StringTable.GetUIToastTextString("ServerError_FailedCivilizationChangeSoldierTraining")!);
        Assert.Equal((before, 1, "UICivilizationChangeInfoPopup"), (Civilization, Held(Scroll), Told));
    }

    private void OpenChoice()
    {
        UISceneManager.Instance.OpenScene("CivilizationChangeScene");
        Until(() => SceneId == "CivilizationChangeScene");
    }
}
