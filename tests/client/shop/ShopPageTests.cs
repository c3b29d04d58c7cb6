/*
 * Plays through the shop's pages in the grown city, beside a realm that answers purchases, and
 * compares the player's goods before and after. A test calls `Begin` first, which sets the clock,
 * starts game and realm and closes popups; `SkipFirstPurchase` needs the running realm and so
 * comes after it. Taps then go through `Press` and `Buy`, and `Read`, `Within` and `Until` wait
 * for the outcome. Tests about daily things begin 60 seconds before midnight, so their first part
 * must take less game time than that before `PassMidnight`.
 */
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests the shop's pages and offers, by taps, beside a realm.</summary>
public sealed class ShopPageTests : ShopTest
{
    // After this many seconds, an offer that may open by itself has opened.
    private const double LongPauseSeconds = 40;

    [Fact]
    public void Steps_follow_one_another_and_a_daily_package_is_back_the_next_day()
    {
        Begin(secondsToMidnight: 60);
        SkipFirstPurchase();
        // Later amounts are compared with this value, so nothing depends on how many gems the
        // grown city starts with.
        var before = Gems;
        OpenShop("Starter");
        Buy("Starter_1");
        Read("Settler's Pack is yours.");
        // The card of a step goes away once it is bought, and `Starter_2` can then be bought in
        // turn.
        Assert.Null(Seen("Starter_1"));
        Buy("Starter_2");
        Assert.Equal(before + 1400, Gems);

        Press("Tab_Bazaar");
        Buy("Bazaar_Builder");
        // `Buy` would go on to wait for the store's question. The second attempt on the same day
        // never gets there, so only the button is pressed and the refusal is read.
        Press("Bazaar_Builder", "Buy");
        Read("You have bought that already.");
        PassMidnight();
        Buy("Bazaar_Builder");
        // The two starter steps gave 1400, so the two daily packages, one on each side of
        // midnight, give the other 1000.
        Assert.Equal(before + 2400, Gems);

        Press("Bazaar_Hero", "Buy");
        Until(() => Told == "UIPopupWarningVIPLevel");
        Press("button1");
        Until(() => Told == "UIVipPopup" && SceneId == "DefaultScene");
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_card_that_is_scrolled_into_view_shows_its_goods()
    {
        Begin();
        OpenShop("Starter");
        // Lets the page build its list before the list is looked up.
        Runtime.Run(0.5, 0.1);
        var list = Seen("StarterPage")!.FindBelow<UIScrollListView>()!;
        list.ScrollTo(5, 0.5);
        Runtime.Run(1, 1 / 30.0);
        var card = Seen("Warpath_3")!;
        // An icon counts only if it is active and overlaps the card on the screen. Goods that
        // exist but were laid out elsewhere would leave the count below six.
        Assert.Equal(
            6,
            card.FindAllBelow<UIStuffIcon>().Count(icon => icon.IsActive && card.Rect!.OnScreen.Overlaps(icon.Owner.Rect!.OnScreen))
        );
    }

    [Fact]
    public void A_subscription_is_bought_unlocked_and_claimed_each_day()
    {
        Begin(secondsToMidnight: 60);
        SkipFirstPurchase();
        OpenShop("Subscription");
        Buy("MonthlyBread");
        Press("MonthlyBread", "Unlock");
        Dismiss();
        // Read after the unlocking and its reward window, so the 600 gems at the end come from the
        // two daily claims alone.
        var before = Gems;
        Press("MonthlyBread", "Claim");
        // `Renew` within the card shows that the claim went through, before the clock is moved to
        // the next day.
        Within("MonthlyBread", "Renew");
        PassMidnight();
        Within("MonthlyBread", "dot");
        Press("MonthlyBread", "Claim");
        Assert.Equal(before + 600, Gems);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_first_purchase_brings_a_commander_and_makes_way_for_the_gem_quest()
    {
        Begin();
        var statues = Held("Statue_Nefira");
        OpenShop("FirstPurchase");
        Buy("FirstPurchasePage");
        Press("FirstPurchasePage", "Open");
        Until(() => Told == "UIInventory");
        Press("Use");
        // Opening the package leads to the inventory, and using the item there gives both the
        // commander and some statues. The replies come later, so both are waited for together.
        Until(() => CommanderManager.Instance.IsExistCommander("Nefira") && Held("Statue_Nefira") > statues);
        Until(UIManager.Instance.HasOpened<UIPubCommanderScene>);
        // The commander's scene opens by itself after the gift and is closed here, so that the
        // following steps go to the shop again.
        UIManager.Instance.CloseAll<UIPubCommanderScene>();
        Dismiss();
        Assert.Single(
            MailManager.Instance.GetMailsOfCategory(NetworkMessage.EMailCategory.System).VisibleMails.OfType<PackageFirstPurchaseMailData>()
        );

        OpenShop("GemQuest");
        // Once the first purchase is made, its tab is gone and the gem quest can be played: buying
        // `Gems_2` fulfils the step that is then obtained.
        Assert.Null(Seen("Tab_FirstPurchase"));
        Press("Charge");
        Buy("Gems_2");
        Press("Tab_GemQuest");
        Press("Obtain");
        Read("Heavy Pockets");
        Assert.Equal("", Errors());
    }

    [Fact]
    public void One_tap_takes_all_that_waits_in_the_fund_and_its_premium_once_it_is_unlocked()
    {
        Begin();
        SkipFirstPurchase();
        OpenShop("GrowthFund");
        var before = Gems;
        // One tap on the third reward also takes those before and after it, which the next two
        // lines check at `Temple_2` and `Temple_10`.
        Press("Temple_3", "Free");
        Within("Temple_2", "taken");
        Within("Temple_10", "taken");
        Press("Temple_2", "Premium");
        Read("Comes with the growth fund");
        Buy("GrowthFundPage");
        Press("GrowthFundPage", "Unlock");
        Dismiss();
        Press("Temple_2", "Premium");
        // `before` was read ahead of the free rewards, the purchase and the premium rewards, so
        // the sum of 18,745 gems spans all three.
        Until(() => Gems == before + 245 + 500 + 18_000);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_god_gives_once_a_day_and_takes_mileage_also_when_another_has_come()
    {
        Begin(secondsToMidnight: 60);
        SkipFirstPurchase();
        OpenShop("Page_DailyGod");
        var (glasses, statues) = (Held("Accelerate_ALL_5M"), Held("Statue_Nefira"));
        // The text beside the chest can be tapped, too.
        Press("next");
        Press("FreeBox");
        Read("Free again in");
        Assert.Equal(glasses + 2, Held("Accelerate_ALL_5M"));
        // Eight points from the cheat are enough for the text to read 10 / 10 after the purchase,
        // and the exchange can then be tapped.
        Cheat("PointCreate", "DailyGodMileage 8");
        Buy("God_Feast_1");
        Read("10 / 10");
        Press("lack");
        // Counted from before the chest was opened, as is the 31 below. The second exchange
        // therefore brings 20 more statues.
        Until(() => Held("Statue_Nefira") == statues + 11);

        Cheat("PointCreate", "DailyGodMileage 23");
        // Midnight was at most 60 seconds away at the start, so a wait of 70 seconds reaches past
        // it. The points that are left are then exchanged without a tap, and another god's offers
        // are on the page.
        Until(() => Told == "MileageChangePopup", seconds: 70);
        Assert.Equal(statues + 31, Held("Statue_Nefira"));
        Assert.NotNull(Seen("God_Forge_1"));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Mileage_among_rewards_leads_to_the_god()
    {
        Begin();
        SkipFirstPurchase();
        Cheat("PointCreate", "DailyGodMileage 5");
        Cheat("ItemCreate", "Package_MonthlyBread 1");
        // Opens the box directly instead of buying the package, since only the way from the reward
        // window to the god's page matters here.
        Packages.GetPackageData("MonthlyBread")!.UseOwnedBox().Forget();
        Press("MileageExchange");
        Until(() => Seen("DailyGodPage") is not null);
    }

    [Fact]
    public void An_offer_that_is_asked_for_opens_at_once_and_not_again_by_itself()
    {
        Begin();
        SkipFirstPurchase();
        // The fifteenth level of research, raised in the realm, is what brings the scholar's offer
        // to the screen.
        InRealm(player => Realm!.Raise(player, global::Realm.DeedKind.Researched, 15));
        Press("ScholarOffer");
        // The limit of one second tells an opening by the tap from one that the game makes by
        // itself after a pause.
        Until(() => Told == "UICRMPackagePopup", seconds: 1);
        Press("close");
        Runtime.Run(LongPauseSeconds, 0.1);
        // An empty `Told` after the long pause means that no window has opened since the offer was
        // closed.
        Assert.Equal(("", ""), (Told, Errors()));
    }

    // Sends a troop to the farthest monster that the client knows, so that the march takes a while.
    private FieldObjectTroop SendAgainstMonster()
    {
        var home = MyCharacterContextManager.Instance.CityPosition;
        var monster = FieldObjectContextManager
            .Instance.FieldObjects.OfType<FieldObjectNpcTroop>()
            .MaxBy(one => System.Numerics.Vector2.Distance(one.Position, home))!;
        var leader = CommanderManager.Instance.CommanderList[0].TemplateId;
        List<SoldierData> soldiers = [new() { templateId = 11, amount = 10 }];
        FieldObjectPathUtil
            .RequestTroopMake(leader, 0, soldiers, monster.Position, monster.ObjectId, returnOnNPCBattleEnd: true, null)
            .Forget();
        // The request is not awaited, so the troop is there only after the realm has answered.
        // `Single` then demands that the player has no other march.
        Until(() => TroopManager.Instance.GetPlayerUserTroops().Any());
        return TroopManager.Instance.GetPlayerUserTroops().Single();
    }

    [Fact]
    public void An_offer_opens_once_by_itself_and_goes_when_it_is_bought_or_over()
    {
        Begin();
        SkipFirstPurchase();
        InRealm(player => Realm!.Raise(player, global::Realm.DeedKind.Researched, 15));
        // The offer does not interrupt the player, and does not open while the city is attacked or the player attacks somebody. Otherwise
        // it opens after another window has closed.
        UIManager.Instance.OpenPopupAsync("UIGameSettingPopup");
        Press("close");
        var city = new EarlyWarningReport.TargetOwner(1, EFieldObjectType.City, 0);
        var raider = new EarlyWarningReport.ActionOwner(2, EFieldObjectType.UserTroop, "", "Rurik");
        // The warning is put straight into the client's manager. No troop is on its way, so the
        // city stays unharmed while the offer is held back.
        EarlyWarningManager.Instance.UpdateEarlyWarningList([new(EEarlyWarningCategory.Attack, raider, city)]);
        Runtime.Run(LongPauseSeconds, 0.1);
        Assert.Equal("", Told);
        // Without the warning, the march that follows is the only thing that can hold the offer
        // back.
        EarlyWarningManager.Instance.UpdateEarlyWarningList([]);
        var march = SendAgainstMonster();
        Runtime.Run(LongPauseSeconds, 0.1);
        // The silence proves something only if the troop was under way all the time, hence the
        // check that it is still moving.
        Assert.Equal((true, ""), (march.IsMovingState, Told));
        march.RequestMoveToHome();
        Until(() => Told == "UICRMPackagePopup", LongPauseSeconds);
        Press("close");
        Press("ScholarOffer");
        Buy("UICRMPackagePopup");
        Until(() => Told == "" && Seen("ScholarOffer") is null);

        // Dates another offer back by 119.5 minutes, so that its end falls shortly after the game
        // has been entered again.
        InRealm(player => player.Part<global::Realm.Purchases>().Offers[101] = Realm!.Now.UtcDateTime.AddMinutes(-119.5));
        GameStarter.FlushGameState(FlushGameStateParam.Restart()).Forget();
        // The restart is not awaited. Without this wait, `Enter` could meet the scene that is
        // about to go.
        Until(() => SceneId != "DefaultScene");
        Enter();
        Until(() => Seen("BuilderOffer") is not null);
        // The bought offer must stay away after the restart, while the other one is shown until
        // its time is up.
        Assert.Null(Seen("ScholarOffer"));
        Until(() => Seen("BuilderOffer") is null && Seen("UICRMPackagePopup") is null, seconds: 40);
        Assert.Equal("", Errors());
    }
}
