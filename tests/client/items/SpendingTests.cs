/*
 * Checks that shortages are made good at the right price and that nothing is spent twice or
 * unasked. `ResupplyUtil` and `GemButton` open the windows directly, the tests tap their way
 * through, and the realm's replies change the stock that is compared in the end. Amounts are
 * mostly taken as differences from a value read beforehand, so it matters whether that reading
 * comes before or after a gift.
 */
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests the windows in which items or gems fill up goods, points and experience, by taps, beside a realm.</summary>
public sealed class SpendingTests : ItemTest
{
    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    [Fact]
    public void A_lack_leads_through_the_packs_back_to_where_it_was()
    {
        Give("Reward_Food_1000", 9);
        var need = Owned(ECurrencyType.Food) + 3500;
        // The need equals what is owned, so there is no lack and no window opens.
        Assert.False(ResupplyUtil.OpenForLack([(EStuffType.Currency, "Food", need - 3500)]));
        Assert.True(ResupplyUtil.OpenForLack([(EStuffType.Currency, "Food", need), (EStuffType.Currency, "Wood", 1)]));
        Press("GetMore");
        Press("Use_Reward_Food_1000");
        TakeOffer();
        Until(() => Owned(ECurrencyType.Food) >= need);
        // A lack of 3500 takes four packs of 1000, the first by the button and the others by the
        // offer, which leaves 5 of 9.
        Assert.Equal(5, Held("Reward_Food_1000"));
        // The window may have closed by itself once the lack was gone.
        if (Told == "UIResupplyMainPopup")
            Press("close");
        Until(() => Told == "");
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Who_lacks_more_than_is_in_the_packs_is_led_to_a_field_or_to_the_building_that_makes_it()
    {
        ResupplyUtil.OpenForLack([(EStuffType.Currency, "Wood", Owned(ECurrencyType.Wood) + 5_000_000)]);
        Press("GetMore");
        Press("ToSource");
        Until(() => FieldObjectManager.Instance.LatestFieldSearchInfo.FieldSearchType == EFieldSearchType.Woodland);
        Until(() => !CameraManager.Instance.IsCurrentViewCityMine);
        Runtime.Run(3);

        // The search for wood has led out of the city, so seeing the city again proves that gold
        // leads to a building.
        ResupplyUtil.OpenForLack([(EStuffType.Currency, "Gold", Owned(ECurrencyType.Gold) + 5_000_000)]);
        Press("GetMore");
        Press("ToSource");
        Until(() => CameraManager.Instance.IsCurrentViewCityMine);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Only_what_is_still_missing_of_an_item_is_bought()
    {
        const string Key = "Material_SilverKey";
        var (gems, need) = (Gems, Held(Key) + 3);
        ResupplyUtil.OpenForLack([(EStuffType.Item, Key, need)]);
        Until(() => Told == "UIResupplyPrePopup");
        // Two keys arrive while the window still shows a lack of three. One is left to buy, so the
        // stock must end at exactly `need` and the price of a single key be paid, despite the
        // double tap.
        Give(Key, 2);
        Press("buy");
        Until(() => Told == "UIStuffUseNoticePopup");
        PressTwice("button1");
        Until(() => Told == "");
        Assert.Equal((need, gems - DataContext.Tables.StoreNormal.GetDataNode(Key)!.CostNode.StuffAmount), (Held(Key), Gems));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Gems_are_asked_about_until_the_box_is_ticked_and_a_lack_of_them_has_its_window()
    {
        var spent = 0;
        // One gem more than there is: the action must not run, and the window for lacking gems
        // opens instead.
        GemButton.Spend(Gems + 1, () => spent++);
        Until(() => Told == "UIResupplyGemPopup");
        Press("close");

        GemButton.Spend(10, () => spent++);
        PressTwice("button1");
        Assert.Equal(1, spent);

        // The box is ticked but the purchase is called off. The tick holds all the same, so the
        // next call spends at once without a window.
        GemButton.Spend(10, () => spent++);
        Press("ask");
        Press("close");
        Until(() => Told == "");
        Assert.Equal(1, spent);
        GemButton.Spend(10, () => spent++);
        Assert.Equal((2, ""), (spent, Errors()));
    }

    [Fact]
    public void Action_points_are_free_once_and_dearer_with_each_purchase()
    {
        var (free, paid) = (new ActionPointOffer(IsFreeCharge: true), new ActionPointOffer(IsFreeCharge: false));
        // Takes points away first, so that the free charge can be seen in the amount.
        InRealm(player => Realm!.Wallet.Pay(player, [Realm.ToStuff(EStuffType.Point, "ActionPoint", 100)!]));
        Assert.True(UIItemUsePopupHelper.OpenCurrencyChargePopup("ActionPoint", 10));
        Press("Claim");
        // This question depends on how many points the player has, so it may or may not appear.
        if (Told == "UIActionPointOverPossess")
            Press("button1");
        Until(() => !free.IsAvailable);
        // The price is kept as a number because `paid.Price` rises with the purchase.
        var (points, gems, price) = (Me.GetResourceAmount(EPointType.ActionPoint), Gems, paid.Price);
        Assert.InRange(points, 10, 101);

        Press("buy");
        Press("button1");
        Until(() => Gems == gems - price);
        // Points also grow with time, so one more than was bought is allowed.
        Assert.InRange(Me.GetResourceAmount(EPointType.ActionPoint) - points - paid.AddCount, 0, 1);
        Assert.True(price > 0 && paid.Price > price);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void An_icon_can_be_pressed_only_where_that_leads_somewhere()
    {
        var icon = Assets.Make("StuffIcon")!.Find<UIStuffIcon>()!;
        var button = icon.FindBelow<UIORVEKButton>()!;
        icon.SetData(EStuffType.Point, "ActionPoint", 5).Apply();
        Assert.False(button.CanInteraction);
        // Setting the handler takes effect at once, without another `Apply`.
        icon.OnClickedEvent = static _ => { };
        Assert.True(button.CanInteraction);
        // Without a handler again, it is the tooltip alone that makes the icon pressable.
        icon.OnClickedEvent = null;
        icon.SetData(EStuffType.Point, "ActionPoint", 5, UIStuffIconContextParams.ShowTooltipOnly).Apply();
        Assert.True(button.CanInteraction);
    }

    [Fact]
    public void Medals_raise_the_VIP_level()
    {
        Give("Material_VIP_5000", 1);
        UIVipBuyPopup.Open();
        Until(() => Told == "UIVipBuyPopup");
        Press("Use_Material_VIP_5000");
        Until(() => Told == "UIVipPopupLevelUp");
        Assert.Equal(5000, Me.Vip.VipPoint);
        Assert.True(Me.Vip.VipLevel > 1);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Medals_that_would_be_wasted_beyond_the_last_VIP_level_are_asked_about()
    {
        Give("Material_VIP_5000", 1);
        // Puts the player one point short of the last level. A medal of 5000 would then waste
        // 4,999, the number read below.
        Me.Vip.UpdatePointByItem(EResultCS.Success, VipInfo.Levels[^2].RequirePoint - 1);
        OpenBagAt("Material_VIP_5000");
        Press("Use");
        Until(() => Told == "UIVipOverPoint");
        Read("4,999 points");
        Press("button2");
        Assert.Equal((1, ""), (Held("Material_VIP_5000"), Errors()));
    }

    [Fact]
    public void Each_tap_on_a_book_counts_however_fast_and_the_chosen_number_for_one_tap()
    {
        Give("Material_EXP_100", 200);
        var (commander, books) = (CommanderManager.Instance.CommanderList[0], Held("Material_EXP_100"));
        UICommanderExpUpPopup.Open(commander);
        PressTwice("Use_Material_EXP_100");
        // Each book gives 100, so both taps must count even though no reply came between them.
        Until(() => commander.AccumulatedExp == 200);

        Press("More");
        Press("More");
        PressTwice("Use_Material_EXP_100");
        // Two presses of "More" raise the number from 1 to 3. The first tap uses 3 books and the
        // second, back at one, a single book: 200 + 300 + 100 = 600.
        Until(() => commander.AccumulatedExp == 600);

        // Books are used only up to the highest level of the commander's grade.
        Press("Most");
        Press("Use_Material_EXP_100");
        Until(() => commander.AccumulatedExp > 600);
        // Less than one book's worth may be missing, as a further book would go beyond the highest
        // level.
        Assert.InRange(commander.GetRequiredExpToReachMaxLevelInGrade(), 0, 99);
        Assert.Equal(books - commander.AccumulatedExp / 100, Held("Material_EXP_100"));

        // A part of the next book would be wasted. The game asks about that once, even after two taps.
        PressTwice("Use_Material_EXP_100");
        Until(() => Told == "UIPopupEXPWasteNotice");
        Press("close");
        // Leaves time for a second notice to appear, if the other tap had caused one.
        Runtime.Run(1, 1 / 30.0);
        Assert.Equal(("UICommanderExpUpPopup", ""), (Told, Errors()));
    }

    [Fact]
    public void Books_and_common_statues_go_to_a_commander()
    {
        // The rarest commanders take no common statues.
        var commander = CommanderManager.Instance.CommanderList.First(static one => one.GetCommonStatueItem() is not null)!;
        UICommanderExpUpPopup.Open(commander);
        Press("Use_Material_EXP_100");
        Until(() => commander.AccumulatedExp == 100);
        UIManager.Instance.CloseAll();

        var (common, own) = (commander.GetCommonStatueItem()!.Id, commander.GetSkillLevelUpItem()!.Id);
        Give(common, 1);
        // Read after the gift, so that the exchange shows as exactly one common statue less.
        var (commons, owns) = (Held(common), Held(own));
        UIStatueExchangePopup.Open(commander);
        Until(() => Told == "UICommanderStatueExchangePopup");
        Runtime.Run(0.5, 1 / 60.0);
        Fingers.Tap(Window<UIStatueExchangePopup>().Owner.FindBelow<UIStatueExchangeOffer>()!.Button.Owner);
        Until(() => Held(own) > owns);
        Assert.Equal((commons - 1, ""), (Held(common), Errors()));
    }
}
