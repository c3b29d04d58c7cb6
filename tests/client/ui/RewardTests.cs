/*
 * Checks in which order rewards are listed, how one is chosen out of a box, and how several are
 * written into one toast. The constructor loads the data tables and the two settings that the
 * reward code reads.
 */
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

public class RewardTests : UITest
{
    public RewardTests()
    {
        DataTables.Load(Path.Combine(Game.ContentFolder, "data"));
        Settings<UIRewardSystem>();
        Settings<CurrencyResource>();
    }

    private static StuffData Item(int id, long amount = 1) => StuffData.Of(EStuffType.Item, id, amount);

    [Fact]
    public void Points_come_first_then_items_in_the_order_of_the_inventory_then_currencies()
    {
        StuffData gold = new() { type = EStuffType.Currency, templateId = (int)ECurrencyType.Gold },
            point = new() { type = EStuffType.Point, templateId = (int)EPointType.ActionPoint };
        // The comparison looks at type and id alone, so the amounts play no part.
        Assert.Equal(
            [point, Item(1001), Item(1043), gold],
            UIRewardPopup.Sorted([gold, Item(1043), point, Item(1001)]),
            (a, b) => (a.type, a.templateId) == (b.type, b.templateId)
        );
    }

    [Fact]
    public void One_thing_out_of_a_box_can_be_chosen()
    {
        UIRewardPopup? popup = null;
        Manager
            .OpenPopupAsync<UIRewardPopup>(
                "NormalRewardPopup",
                one => one.SetDataWithSelectMode([Item(1043, 2), Item(1001, 5)], useCount: 3)
            )
            .Then(opened => popup = opened);
        Runtime.RunUntil(() => popup is { State: UIBase.EState.Opened }, 5);
        // Amounts are multiplied by the three boxes used: 2 × 3 = 6 for the first item and 5 × 3 =
        // 15 for the second. The choices keep the order in which they were passed, with 1043
        // before 1001.
        Assert.Equal((0, 6), (popup!.SelectedItemIndex, popup.SelectedItem!.Amount));
        Fingers.Tap(popup.FindAllBelow<UIStuffIcon>()[1].Owner);
        Runtime.Step(3);
        Assert.Equal((1, 15), (popup.SelectedItemIndex, popup.SelectedItem!.Amount));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Several_rewards_are_one_line()
    {
        // The format is set here, so the expected text does not depend on the game's content.
        UIRewardSystem.Instance.MessageToastFormat = "{name} +{amount}";
        UIRewardSystem.Instance.ShowMessageToast([Item(1001, 2), Item(1001, 1200)]);
        Runtime.Run(0.5, 1 / 60.0);
        var name = StuffUtil.GetName(EStuffType.Item, 1001);
        // The parts are joined by a space, and 1200 gets a thousands separator.
        Assert.Equal($"{name} +2 {name} +1,200", Manager.GetOpenedUI<UIToastMessage>()!.FindBelow<Label>()!.Text);
    }
}
