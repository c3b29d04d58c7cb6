/*
 * Checks VIP points and boxes, the VIP and item stores, the merchants and the pass, by taps in the
 * grown city. The helpers of `ShopTest` start the game, wait for windows and pay, and amounts read
 * before a step are compared with those after it. Balloons hang above buildings, so `LookAt` has
 * to bring the building into view before a balloon is pressed.
 */
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests the VIP level, the stores of the two shop buildings, and the pass.</summary>
public sealed class VipAndMerchantTests : ShopTest
{
    private static BattlePassManager Pass => BattlePassManager.Instance;

    [Fact]
    public void The_daily_points_count_although_the_window_closes_and_a_new_level_has_a_new_box()
    {
        Begin();
        var gems = Gems;
        Press("HudVip");
        Press("UIVipPopup", "Claim");
        Press("PointBox");
        Press("close");
        // The window was closed right after the taps, so the points have to arrive without it.
        Until(() => Vip.VipPoint == 30);
        Assert.Equal((gems + 5, false, false), (Gems, Vip.ExistDailyReward, Vip.ExistPointReward));

        InventoryManager.Instance.UseItem(InventoryManager.Instance.GetItemListById("Material_VIP_500")[0], 1).Forget();
        Until(() => Told == "UIVipPopupLevelUp");
        Dismiss();
        Assert.True(StatManager.Instance.GetVipStatValue("SpeedUp_Building") > 0);
        SkipFirstPurchase();
        Press("HudVip");
        Press("UIVipPopup", "Claim");
        // The first claim gave 5 gems and the second gives 5 plus the new level: at level 1, for
        // example, that would be 6.
        Assert.Equal(gems + 5 + 5 + Vip.VipLevel, Gems);
        Buy("UIVipPopup");
        Within("UIVipPopup", "done");
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_VIP_store_offers_the_rest_of_the_week_and_its_balloon_is_back_the_next_day()
    {
        const string Glass = "Accelerate_ALL_60M";
        Begin(secondsToMidnight: 60);
        Options.DoNotNoticeGemUse = true;
        var before = Held(Glass);
        LookAt(EBuildingType.Shop);
        // The balloon can be tapped because the camera has just been moved to the shop.
        Press("VipStoreBalloon");
        Press(Glass, "Pay");
        Press("ToolTipBuyMore", "use");
        // One purchase takes the ten that the week still offers, after which the item is marked as
        // gone.
        Assert.Equal(before + 10, Held(Glass));
        Within(Glass, "gone");
        Press("close");
        Assert.Null(Seen("VipStoreBalloon"));
        PassMidnight();
        Press("VipStoreBalloon");
        // The game began on a Monday, so one midnight brings a new day but no new week. The
        // balloon returns, yet this item stays gone.
        Within(Glass, "gone");

        Dismiss();
        UIManager.Instance.OpenPopupAsync("UIShopPopup");
        var food = Held("Reward_Food_10000");
        Press("UIShopPopup", "Reward_Food_10000");
        Press("More");
        Press("UIShopPopup", "Pay");
        // `More` raises the amount from one to two before paying.
        Assert.Equal(food + 2, Held("Reward_Food_10000"));

        // At the highest VIP level, the player also has all builders for good. These items are then useless, and cannot be bought.
        Vip.UpdatePointByItem(EResultCS.Success, VipInfo.GetMaxRequireVipPoint());
        var counter = Seen("UIShopPopup")!.FindBelow<UIItemPurchaseAmountControl>()!;
        foreach (var useless in new[] { "Material_BuildCenter", "Material_VIP_100" })
        {
            var held = Held(useless);
            // Puts the item into the counter directly, so that the test need not find its row in
            // the store. `Pay` must then leave the amount as it was.
            counter.SetData(DataCenter.DataContext.Tables.StoreNormal.GetDataNode(useless)!);
            Press("UIShopPopup", "Pay");
            Assert.Equal(held, Held(useless));
        }
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_merchants_sell_once_change_their_goods_and_leave_on_time()
    {
        Begin();
        Cheat("SpecialShopOpen");
        LookAt(EBuildingType.SpecialShop);
        Press("MerchantsBalloon");
        Press("MerchantProduct", "Pay");
        Press("button1");
        Read("Sold out");
        var gems = Gems;
        Press("FreeReset");
        Assert.Equal(gems, Gems);
        // Most of the merchants' stay is skipped by moving their arrival back 3580 seconds. Enough
        // is left for the paid reset, and they leave during the wait after it.
        InRealm(player => player.Part<global::Realm.Merchants>().Arrival -= TimeSpan.FromSeconds(3580));
        Press("PaidReset");
        Press("button1");
        Until(() => Gems == gems - 20);
        Until(() => Told == "" && Seen("MerchantsBalloon") is null);
        UISpecialShopPopup.Open();
        Until(() => Told == "UISpecialShopClosePopup");
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Missions_gems_and_the_golden_pass_raise_the_pass_whose_rewards_go_in_order()
    {
        Begin(secondsToMidnight: 70);
        SkipFirstPurchase();
        // Three buildings are raised as one deed in the realm, which makes the first mission ready
        // to claim.
        InRealm(player => Realm!.Raise(player, global::Realm.DeedKind.Built, 3));
        Press("HudPass");
        Press("Missions");
        Press("Mission_1", "Claim");
        Read("20 / 100");
        var gems = Gems;
        Press("BuyLevel");
        Press("button1");
        Until(() => Pass.GetPlayerLevel() == 2);
        // The price of 80 gems equals the 80 points still lacking at 20 / 100.
        Assert.Equal(gems - 80, Gems);

        Press("Rewards");
        Press("Level_2", "Free");
        Read("The reward of level 1 first");
        Press("Level_1", "Free");
        Within("Level_1", "taken");
        Buy("PassScene");
        Press("PassScene", "Unlock");
        Until(() => Pass.GetPlayerLevel() == 7);
        // At level 7 there are seven free and seven premium rewards. The free one of level 1 is
        // taken, so 6 + 7 = 13 wait.
        Assert.Equal(6 + 7, Pass.GetRewardReddotCount());
        Press("TakeAll");
        Until(() => Pass.GetRewardReddotCount() == 0);

        PassMidnight();
        Press("Missions");
        // After midnight the mission has to be done again: it offers `Go`, which leads to the
        // city, in place of `Claim`.
        Press("Mission_1", "Go");
        Until(() => SceneId == "DefaultScene");
        Assert.Equal("", Errors());
    }

    private void LookAt(EBuildingType type)
    {
        CameraManager.Instance.FocusTo(VillageManager.Instance.GetMyBuilding(type)!).Forget();
        // The camera's move is not awaited, so the game runs until it has arrived.
        Runtime.Run(1.5, 0.1);
    }
}
