/*
 * Walks through the shop, the VIP windows, the battle pass and the offers of a grown game, once in
 * each language, and saves a picture at each stop. `Begin` must come first, since it sets the
 * language and clears the popups. `SeePages` and `SeePass` go back to the main screen before they
 * return, and `SeeVip` closes its popups, because the next part begins with a button there.
 */
using Engine;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>The shop's screens in the window, with a picture of each.</summary>
public sealed class ShopPlayTests() : GameTest(grown: true)
{
    private string _language = "";

    [Theory]
    [InlineData("en")]
    [InlineData("ko")]
    public void Every_screen_of_the_shop_is_seen(string language)
    {
        Begin(language);
        SeePages();
        SeeVip();
        SeePass();
        Cheat("OfferOpen", "101");
        See("offer");
        UIManager.Instance.ClosePopupAll();
        Cheat("SpecialShopOpen");
        CameraManager.Instance.FocusTo(VillageManager.Instance.GetMyBuilding(NetworkMessage.EBuildingType.SpecialShop)!).Forget();
        See("city", after: 1.5);
        Press("MerchantsBalloon");
        See("merchants");
        UIManager.Instance.ClosePopupAll();
        UIManager.Instance.OpenPopupAsync("UIShopPopup");
        See("market");
    }

    private void SeePages()
    {
        Press("HudShop");
        Until(() => Scene is UIPackageScene);
        See("first");
        foreach (var page in new[] { "Starter", "Bazaar", "Subscription", "Page_Gem", "Page_DailyGod", "GrowthFund" })
        {
            Press($"Tab_{page}");
            See(page);
            // Only the starter page is also dragged, 500 to the left, to show what lies further
            // along its row.
            if (page != "Starter")
                continue;
            Drag("Warpath_2", new(-500, 0));
            See("scrolled", after: 1);
        }
        Press("Buy");
        See("store");
        Press(Key.Escape);
        // Half a second in five steps of 0.1 gives the closed window time to go before `back` is
        // pressed.
        Runtime.Run(0.5, 0.1);
        Press("back");
        Until(() => Scene is UIHUD);
        Runtime.Run(0.5, 0.1);
    }

    private void SeeVip()
    {
        Press("HudVip");
        Runtime.Run(0.5, 0.1);
        Press("PackageBox");
        See("welcome");
        UIManager.Instance.CloseAll<UIPackageFirstPurchaseEvent>();
        Runtime.Run(0.5, 0.1);
        Press("PointBox");
        See("points", after: 2);
        Press(Key.Escape);
        // Goes up six levels, with 0.4 s before each press.
        for (var level = 0; level < 6; level++)
        {
            Runtime.Run(0.4, 0.1);
            Press("Higher");
        }
        See("vip");
        UIManager.Instance.ClosePopupAll();
        UIVipPopupStoreVip.Open().Forget();
        See("vip-store");
        UIManager.Instance.ClosePopupAll();
        Runtime.Run(0.5, 0.1);
    }

    private void SeePass()
    {
        Press("HudPass");
        Until(() => Scene is UIEventBattlePass);
        See("pass");
        Press("Missions");
        See("missions");
        Press("back");
        Until(() => Scene is UIHUD);
    }

    private void Begin(string language)
    {
        _language = language;
        AwaitMainScreen(language);
        // Five seconds in 20 steps let popups of the start appear, so that the next line can close
        // them.
        Runtime.Run(5, 0.25);
        UIManager.Instance.ClosePopupAll();
        Runtime.Run(0.5, 0.25);
    }

    private void See(string name, double after = 0.6)
    {
        // By default this is six steps of 0.1 s, so that a screen has time to settle before its
        // picture.
        Runtime.Run(after, 0.1);
        // The language in the name keeps the second run from writing over the first.
        Picture($"shop/{_language}-{name}");
    }
}
