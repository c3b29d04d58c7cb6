/*
 * Plays the bag as a player would: items are given through the realm, buttons are tapped, and the
 * stock, the currencies and the open window are compared. The game learns of changes by messages,
 * so the tests wait with `Until` for a result, or run for a fixed time where nothing is supposed
 * to change. Many of them end by checking that the log holds no errors.
 */
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests the bag by taps, beside a realm.</summary>
public sealed class BagTests : ItemTest
{
    private const string Food = "Reward_Food_1000";
    private const string Wood = "Reward_Wood_1000";

    /// <summary>
    /// Works while the bag is the window opened last, because `Window` casts whatever is on top.
    /// </summary>
    private static string? Chosen => Window<UIInventoryPopup>().SelectedItem?.Id;

    [Fact]
    public void The_chosen_stack_stays_chosen_and_a_double_tap_never_uses_the_next()
    {
        Give(Food, 1);
        Give(Wood, 3);
        var (food, wood) = (Owned(ECurrencyType.Food), Owned(ECurrencyType.Wood));
        Press("items");
        Press(Wood);
        // Remembers where the stack is on the screen, since the new stack of stone must neither
        // move it nor take over the choice.
        var place = Seen(Wood)!.Rect!.OnScreen;
        Give("Reward_Stone_750", 1);
        Runtime.Run(0.5, 0.1);
        Assert.Equal((Wood, place), (Chosen, Seen(Wood)!.Rect!.OnScreen));
        Window<UIInventoryPopup>().Owner.FindBelow<UIItemUseControl>()!.SetAmount(2);
        Press("Use");
        // Two of three sacks at 1000 each are used, so one remains and keeps the stack chosen.
        Until(() => Owned(ECurrencyType.Wood) == wood + 2000);
        Assert.Equal((Wood, 1), (Chosen, Held(Wood)));

        Press(Food);
        // The first tap uses up the last sack of food, whereupon another stack may become the
        // chosen one. The second tap must not reach it, so wood and stone both stay at 1.
        PressTwice("Use");
        Assert.Equal((food + 1000, 0), (Owned(ECurrencyType.Food), Held(Food)));
        Assert.Equal((1, 1, "UIInventory"), (Held(Wood), Held("Reward_Stone_750"), Told));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_bag_stays_where_the_player_has_scrolled_when_something_comes_in()
    {
        // Food is left out so that giving it later adds a new stack instead of raising the amount
        // of an old one.
        var sacks = DataContext.Tables.ItemNormal.DataList.Where(static row => row.Id.StartsWith("Reward_") && row.Id != Food);
        InRealm(player => Realm!.Wallet.Give(player, [.. sacks.Select(row => Realm.ToStuff(EStuffType.Item, row.Id, 1)!)]));
        Until(() => Held(Wood) > 0);
        Press("items");
        Until(() => Told == "UIInventory");
        var (grid, chosen) = (Window<UIInventoryPopup>().Owner.FindBelow<UIGridListView>()!, Chosen);
        grid.Place = default;
        Runtime.Run(0.5, 1 / 30.0);
        var first = grid.VisibleRows[0].Index;
        Give(Food, 1);
        Runtime.Run(0.5, 1 / 30.0);
        // Were row 0 still the first, the grid would not have been scrolled and the comparison
        // below would prove little.
        Assert.InRange(first, 1, 9);
        Assert.Equal((chosen, first), (Chosen, grid.VisibleRows[0].Index));
    }

    [Fact]
    public void The_stacks_are_there_each_time_that_the_bag_opens()
    {
        Give(Food, 1);
        Give(Wood, 1);
        // Later rounds meet whatever the earlier opening and closing left behind.
        for (var i = 0; i < 3; i++)
        {
            Press("items");
            Press(Wood);
            Assert.Equal(Wood, Chosen);
            Press(Food);
            Assert.Equal(Food, Chosen);
            Press("close");
            Until(() => Told == "");
            Runtime.Run(1, 0.1);
        }
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Ten_pieces_of_a_star_become_one()
    {
        const string Piece = "Material_Moon_Legend";
        const string Star = "Material_Star_Legend";
        var stars = Held(Star);
        for (var i = 0; i < 2; i++)
            InRealm(player => Realm!.Wallet.Give(player, [Realm.ToStuff(EStuffType.Item, Piece, 12)!]));
        // Twice 12 pieces are 24: the first dozen makes a star and leaves 2, the second brings
        // these to 14, which makes another star and leaves 4.
        Until(() => Held(Star) == stars + 2);
        Assert.Equal(4, Held(Piece));
    }

    [Fact]
    public void A_typed_amount_stays_within_the_stack()
    {
        Give(Food, 12);
        OpenBagAt(Food);
        var control = Window<UIInventoryPopup>().Owner.FindBelow<UIItemUseControl>()!;
        // The order matters, since text that is no number keeps the previous amount: 7 after the
        // empty text and after "many". Numbers are held between 1 and the 12 in the stack. The
        // last one is too large for a 64-bit integer and leaves the 1 that came before it.
        foreach (
            var (typed, amount) in new[] { ("7", 7), ("", 7), ("many", 7), ("13", 12), ("0", 1), ("-5", 1), ("99999999999999999999", 1) }
        )
        {
            control.OnInput(typed);
            Assert.Equal((typed, amount), (typed, control.Amount));
        }
    }

    [Fact]
    public void New_stacks_are_counted_until_their_tab_has_been_seen()
    {
        Assert.Equal(0, New());
        Give(Food, 1);
        Give(Wood, 1);
        Assert.Equal(2, New());
        Press("items");
        // Tapping a stack marks that one as seen; the other counts as new until the player changes
        // to another tab.
        Press(Wood);
        Assert.Equal(1, New());
        Press("Buff");
        Assert.Equal(0, New());

        static int New() => InventoryManager.Instance.HasReddotFromCategory(EItemInventoryCategory.Resource);
    }

    [Theory]
    [InlineData("Box_Welcome")]
    [InlineData("Gacha_Lucky")]
    public void What_came_out_of_a_box_or_a_draw_is_shown(string id)
    {
        // The test ends with none left after a single use, so it must start with exactly one.
        if (Held(id) == 0)
            Give(id, 1);
        OpenBagAt(id);
        Press("Use");
        Until(() => UIManager.Instance.GetLastOpenedPopup() is UIRewardPopup);
        Assert.Equal((0, ""), (Held(id), Errors()));
    }

    [Fact]
    public void A_crate_gives_what_was_chosen_and_nothing_when_it_is_closed()
    {
        // The second reward is taken, so that a crate which ignores the choice and gives its first
        // one is noticed.
        var second = InventoryManager.Instance.GetItemListById("Select_Goods")[0].RewardsList[1];
        var before = StuffUtil.GetAmount(second.type, StuffUtil.ToParam(second).Id);
        OpenBagAt("Select_Goods");
        Press("Use");
        Until(() => Told == "UIItemSelectPopup");
        Press("close");
        Until(() => Told == "UIInventory");
        Assert.Equal(1, Held("Select_Goods"));

        Press("Use");
        Until(() => Told == "UIItemSelectPopup");
        Runtime.Run(0.5, 1 / 60.0);
        // The selection window reports itself as "UIItemSelectPopup" but is a `UIRewardPopup`,
        // hence the different names.
        Fingers.Tap(Window<UIRewardPopup>().Owner.FindAllBelow<UIStuffIcon>().First(icon => icon.TemplateId == second.templateId)!.Owner);
        Runtime.Run(0.5, 1 / 60.0);
        Window<UIRewardPopup>().OnButton1Clicked();
        Until(() => Held("Select_Goods") == 0);
        Assert.Equal(before + second.amount, StuffUtil.GetAmount(second.type, StuffUtil.ToParam(second).Id));
        Assert.Equal("", Errors());
    }

    [Theory]
    [InlineData("Food")]
    [InlineData("Wood")]
    [InlineData("Stone")]
    [InlineData("Gold")]
    public void What_runs_short_is_taken_out_of_a_crate_as_promised(string currency)
    {
        // `Single` throws unless exactly one of the offered items is a crate with a choice of
        // rewards.
        var crate = InventoryManager.Instance.GetResupplyItemsByString(currency).Single(static item => item.SelectRewardTarget is not null);
        var before = StuffUtil.GetAmount(EStuffType.Currency, currency);
        var use = InventoryManager.Instance.UsePack(crate, 1);
        // The result is read below, after the use has completed; the game has to keep running
        // until then.
        Until(() => use.IsCompleted);
        var promised = crate.Content.RewardTypeInfoNode!.StuffAmount;
        Until(() => StuffUtil.GetAmount(EStuffType.Currency, currency) == before + promised);
        Assert.Equal((true, 0, ""), (use.Result, Held("Select_Goods"), Errors()));
    }

    [Fact]
    public void A_potion_asks_before_it_replaces_a_running_buff()
    {
        const string Potion = "Buff_TroopsUp_01";
        Give(Potion, 1);
        var held = Held(Potion);
        Cheat("BuffAdd", "TroopsUp_02");
        OpenBagAt(Potion);
        Press("Use");
        Until(() => Told == "BuffDuplicateNotice");
        Press("button2");
        // A potion used by mistake would show up late, after the realm's reply, so the test gives
        // it a second before it counts.
        Runtime.Run(1, 0.1);
        Assert.Equal(held, Held(Potion));
        Press("Use");
        Press("button1");
        Until(() => Held(Potion) == held - 1);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_horn_closes_the_bag_and_the_camera_goes_to_what_was_called()
    {
        Give("Material_OgreHorn", 1);
        OpenBagAt("Material_OgreHorn");
        Press("Use");
        Until(() => Held("Material_OgreHorn") == 0 && Told == "");
        // Gives the camera time to arrive. Below, an ogre has to be within 5 units of the point
        // that it looks at.
        Runtime.Run(4, 1 / 30.0);
        Assert.Contains(
            FieldObjectManager.Instance.GetFieldObjects<FieldObjectBase>(),
            view =>
                view.FieldObjectData is FieldObjectRallyNpc ogre
                && System.Numerics.Vector2.Distance(ogre.Position, CameraManager.Instance.ViewPointOnField) < 5
        );
        Assert.Equal("", Errors());
    }

    [Fact]
    public void An_item_that_no_table_knows_costs_only_its_cell()
    {
        Give(Food, 1);
        // Sends the message straight to the game, past the realm's own stock, with a template id
        // that is missing from the tables.
        InRealm(player =>
            player.Send(
                new SC_CHANGE_ITEM_DATA
                {
                    added =
                    [
                        new ItemData
                        {
                            itemObjectId = new ObjectIdType(987_654),
                            templateId = 987_654,
                            amount = 1,
                        },
                    ],
                }
            )
        );
        // The error is expected here. Reading the log also empties it, as the check at the end
        // expects no errors any more.
        Assert.Contains("987654", Errors());
        Press("items");
        Press(Food);
        Assert.Equal("", Errors());
    }
}
