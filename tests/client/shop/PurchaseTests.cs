/*
 * Buys packages while something goes wrong and checks that the goods still come exactly once. A
 * purchase runs from the Buy button through the store's question to a request that carries a
 * proof, and the store keeps it as unfinished until the goods are delivered. Tests either go that
 * whole way and break it with hooks in the realm, or call HandIn, which sends a proof directly and
 * returns the realm's verdict. Hooks are set through InRealm or on Realm.Requests and are taken
 * off again before the purchase is meant to succeed.
 */
using System.Text.Json;
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests that a purchase which is interrupted at any step brings its goods exactly once, and leaves nothing locked.</summary>
public sealed class PurchaseTests : ShopTest
{
    /// <summary>
    /// The gems that one Gems_1 package brings. A double delivery would show as 400.
    /// </summary>
    private const long Handful = 200;

    /// <summary>
    /// The step at which the purchase breaks, which decides whether the realm has already given the
    /// goods when the client tries again.
    /// </summary>
    public enum Break
    {
        /// <summary>
        /// The realm never handles the request, so nothing has been given yet.
        /// </summary>
        RequestLost,
        /// <summary>
        /// The realm handles the request, but its answer is dropped.
        /// </summary>
        ReplyLost,
        /// <summary>
        /// The connection is cut as the request comes in, and the request is still passed on to be
        /// handled.
        /// </summary>
        LineCut,
    }

    private static IStore Store => BWKelvarManager.Instance.Kelvar.Store;

    [Theory]
    [InlineData(Break.RequestLost, true)]
    [InlineData(Break.RequestLost, false)]
    [InlineData(Break.ReplyLost, true)]
    [InlineData(Break.ReplyLost, false)]
    [InlineData(Break.LineCut, true)]
    public void Goods_arrive_once_after_a_restart_or_a_second_tap(Break fault, bool restarts)
    {
        Begin();
        SkipFirstPurchase();
        // Noted after SkipFirstPurchase, so that nothing it changes is taken for delivered goods.
        var before = Gems;
        OpenShop("Page_Gem");
        Press("Gems_1", "Buy");
        // Set between the Buy button and the payment, since the request to be disturbed is sent
        // only once the player has paid.
        InRealm(player =>
        {
            Realm!.Requests.Catch = (_, request) =>
            {
                if (fault == Break.LineCut && request is CS_PACKAGE_STORE_PURCHASE)
                    Realm.CutConnections();
                return fault == Break.RequestLost && request is CS_PACKAGE_STORE_PURCHASE;
            };
            player.Twist = message => fault == Break.ReplyLost && message is SC_PACKAGE_STORE_PURCHASE ? null : message;
        });
        Pay();
        // The lock must be released even though no good answer came, or the player could not buy
        // again.
        Until(() => !Packages.HasRequestLock(ERequestLockReason.Purchase));
        InRealm(player => (Realm!.Requests.Catch, player.Twist) = (null, null));

        // Makes sure that the purchase was really interrupted.
        if (fault is Break.RequestLost or Break.ReplyLost)
            Assert.Single(Store.Unfinished);
        if (restarts)
            Restart();
        else
            Press("Gems_1", "Buy");
        Until(() => Store.Unfinished.Count == 0 && !Packages.HasRequestLock(ERequestLockReason.Purchase));
        // Leaves a second delivery time to arrive, which the exact sum below would show.
        Runtime.Run(1, 0.1);
        Assert.Equal(before + Handful, Gems);
        // The second tap has to finish the paid purchase and must not ask for payment again.
        Assert.NotEqual("UILocalStorePopup", Told);
    }

    [Fact]
    public void Who_has_paid_is_told_so_at_each_tap_that_the_server_refuses()
    {
        Begin();
        SkipFirstPurchase();
        var before = Gems;
        OpenShop("Page_Gem");
        // Answers in the realm's place with a failure and returns true, so the purchase itself is
        // never handled.
        Realm!.Requests.Catch = static (player, request) =>
        {
            if (request is not CS_PACKAGE_STORE_PURCHASE)
                return false;
            player.Send(new SC_PACKAGE_STORE_PURCHASE { result = EResultCS.FailedUnknownReason, purchaseData = new() });
            return true;
        };
        Press("Gems_1", "Buy");
        Pay();
        for (var tap = 1; tap <= 2; tap++)
        {
            Until(() => IsWritten("Your purchase is paid for. It will be delivered later."));
            // Waits for the message to go, so that the next round sees a new one and not the rest
            // of the old.
            Until(() => !IsWritten("Your purchase is paid for. It will be delivered later."));
            Press("Gems_1", "Buy");
        }
        Realm.Requests.Catch = null;
        Press("Gems_1", "Buy");
        Until(() => Gems == before + Handful);
        Errors();
    }

    [Fact]
    public void Goods_that_are_paid_for_as_the_line_breaks_arrive_when_it_is_back()
    {
        Begin();
        SkipFirstPurchase();
        var before = Gems;
        // Starts the purchase without the shop page. After the cut there is no further tap and no
        // restart, so the goods have to come through the reconnect alone.
        Packages.PurchaseBattlePassPackage(Packages.GetPackageData("Gems_1")!, null);
        Until(() => Told == "UILocalStorePopup");
        Runtime.Run(0.5, 0.1);
        Realm!.CutAt(1);
        Fingers.Tap(Seen("button1")!);
        Until(() => Gems == before + Handful);
        Assert.Empty(Store.Unfinished);
    }

    [Fact]
    public void Goods_wait_for_the_city_that_has_paid()
    {
        Begin();
        SkipFirstPurchase();
        var before = Gems;
        var file = Path.Combine(Runtime.Options.DataFolder, $"purchases-{BWKelvarManager.Instance.BPSN}.json");
        StoreReceipt Receipt(long city) => new(DataContext.Tables.Package.GetDataNode("Gems_1")!.ProductId, ProofOf("Gems_1"), city);
        var city = MyCharacterContextManager.Instance.CharacterId;
        // Writes two unfinished purchases into the store's file, one for this city and one for
        // another city, and the restart makes the store read them.
        File.WriteAllText(file, JsonSerializer.Serialize<StoreReceipt[]>([Receipt(city), Receipt(city + 1)]));
        Restart();
        Until(() => Gems == before + Handful);
        Runtime.Run(3, 0.1);
        // Only one of the two is delivered. The other must still be in the file, waiting for its
        // own city.
        Assert.Equal((before + Handful, true), (Gems, File.ReadAllText(file).Contains($"{city + 1}")));
    }

    [Fact]
    public void Declining_or_quitting_at_the_question_changes_nothing()
    {
        Begin();
        var before = Gems;
        OpenShop("Page_Gem");
        Press("Gems_1", "Buy");
        // Declines at the store's question, which has to release the lock. The second attempt
        // below leaves by a restart while the question is still open.
        Press("button2");
        Until(() => !Packages.HasRequestLock(ERequestLockReason.Purchase));
        Press("Gems_1", "Buy");
        Until(() => Told == "UILocalStorePopup");
        Restart();
        Assert.Equal((before, 0), (Gems, Store.Unfinished.Count));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_proof_holds_once_for_its_own_product_and_the_realm_repeats_the_rules()
    {
        Begin();
        SkipFirstPurchase();
        var proof = ProofOf("Gems_1");
        Assert.Equal(EResultCS.FailedTransactionSystem, HandIn("Gems_1", "made.up"));
        // The proof is real but belongs to another product. The attempt must not use it up, since
        // the next line succeeds with it.
        Assert.Equal(EResultCS.FailedTransactionSystem, HandIn("Gems_6", proof));
        Assert.Equal(EResultCS.Success, HandIn("Gems_1", proof));
        Assert.Equal(EResultCS.FailedTransactionSystem, HandIn("Gems_1", proof));
        // The second step is refused before the first is bought. The proof is made for this very
        // package, so it is the package's own rule that refuses.
        Assert.Equal(EResultCS.FailedPurchasePackageWrongStepUp, HandIn("Starter_2", ProofOf("Starter_2")));
        Assert.Equal(EResultCS.FailedPurchasePackage, HandIn("Vip_5", ProofOf("Vip_5")));
        Assert.Equal(EResultCS.FailedPurchasePackage, HandIn("Offer_Hero", ProofOf("Offer_Hero")));
        Assert.Equal(EResultCS.Success, HandIn("Starter_1", ProofOf("Starter_1")));
        // The limit is reached, so the answer is sold out and not a failed transaction.
        Assert.Equal(EResultCS.FailedPurchasePackageSoldOut, HandIn("Starter_1", ProofOf("Starter_1")));
    }

    [Fact]
    public void Every_package_has_a_price_and_a_box_and_every_page_a_number_of_its_own()
    {
        Begin();
        var tables = DataContext.Tables;
        Assert.All(tables.Package.DataList, row => Assert.NotNull(Packages.GetPackageData(row.Id)!.StorePrice.Value));
        Assert.All(tables.Package.DataList, row => Assert.NotNull(PackageRules.BoxOf(tables, row.GoodsList[0].StuffId)));
        // The ids of these four tables are checked as one list, because a number used in two of
        // them would stand for two pages. A first purchase has no id of its own here and takes
        // that of its package.
        Assert.Distinct(
            tables
                .PackageHub.DataList.Select(row => row.TemplateId)
                .Concat(tables.SequenceQuest.SequenceList.Select(row => row.TemplateId))
                .Concat(tables.GrowthFundQuest.DataList.Select(row => row.TemplateId))
                .Concat(tables.PackageFirstPurchase.DataList.Select(row => tables.Package.GetDataNode(row.PackageId)!.TemplateId))
        );
    }

    /// <summary>
    /// Dates count, not the time passed: one minute over midnight resets a daily limit, while 1
    /// March to 31 March 23:59 does not reset a monthly one. December to January does, although the
    /// month's number falls from 12 to 1. A clock that goes back resets nothing, and a limit per
    /// character stays even after six years.
    /// </summary>
    [Theory]
    [InlineData(EPackagePurchaseLimitType.PerDay, "2026-01-31 23:59", "2026-02-01", true)]
    [InlineData(EPackagePurchaseLimitType.PerDay, "2026-02-01", "2026-01-31 23:59", false)]
    [InlineData(EPackagePurchaseLimitType.PerMonth, "2026-03-01", "2026-03-31 23:59", false)]
    [InlineData(EPackagePurchaseLimitType.PerMonth, "2025-12-31", "2026-01-01", true)]
    [InlineData(EPackagePurchaseLimitType.PerCharacter, "2020-01-01", "2026-01-01", false)]
    public void Limits_begin_anew_by_whole_dates(EPackagePurchaseLimitType limit, string then, string now, bool hasReset) =>
        Assert.Equal(hasReset, PackageRules.HasReset(limit, DateTime.Parse(then), DateTime.Parse(now)));

    [Fact]
    public void A_package_brings_the_alliance_a_gift_in_its_buyers_name_and_without_one_the_buyer_gets_it()
    {
        Begin();
        SkipFirstPurchase();
        // Without an alliance the contents of the gift must reach the buyer, which the sum of held
        // items shows by rising by exactly 3.
        InRealm(player => Realm!.Alliances.Leave(Realm.Alliances.Of(player)!, player.CharacterId));
        var inGift = DataContext.Tables.GachaPouch.GetDataNode("Gift_Friend_1")!.GachaPouchDataList;
        var before = inGift.Sum(static one => Held(one.StuffId));
        Assert.Equal(EResultCS.Success, HandIn("Bazaar_Marshal", ProofOf("Bazaar_Marshal")));
        Until(() => inGift.Sum(static one => Held(one.StuffId)) == before + 3);

        InRealm(player => Realm!.Alliances.Join(Realm.Alliances.All[0], player.CharacterId));
        Assert.Equal(EResultCS.Success, HandIn("Bazaar_Scholar", ProofOf("Bazaar_Scholar")));
        var package = DataContext.Tables.Package.GetDataNode("Bazaar_Scholar")!;
        var gifts = AllianceManager.Instance.Gift.GiftLists.Gifts(EAllianceGiftType.Rare);
        // Exactly one gift may come from this package, so a gift given twice fails here.
        var gift = Assert.Single(gifts, one => one.Data.packageTemplateId == package.TemplateId);
        Assert.Equal(AllianceManager.Instance.MyData!.name, gift.PackageSender);
    }

    private static string ProofOf(string id) =>
        LocalProof.Make(BWKelvarManager.Instance.BPSN, DataContext.Tables.Package.GetDataNode(id)!.ProductId);

    /// <summary>
    /// Asks the realm directly, past the shop and the store, so rules that the client would enforce
    /// first are tested on the realm alone. The product id is always that of the named package, so
    /// a proof for another one can be tried. The result is null if no reply came.
    /// </summary>
    private EResultCS? HandIn(string id, string proof)
    {
        var row = DataContext.Tables.Package.GetDataNode(id)!;
        var request = new CS_PACKAGE_STORE_PURCHASE
        {
            templateId = row.TemplateId,
            productId = row.ProductId,
            stampToken = proof,
            eventId = "",
        };
        var reply = NetworkManager.Instance.Send<SC_PACKAGE_STORE_PURCHASE>(request, handlesErrors: true);
        Until(() => reply.IsCompleted);
        return reply.Result?.result;
    }

    /// <summary>
    /// The flush is not awaited, so the wait for the shop's scene to be gone keeps Enter from
    /// acting on the old one.
    /// </summary>
    private void Restart()
    {
        GameStarter.FlushGameState(FlushGameStateParam.Restart()).Forget();
        Until(() => SceneId != "PackageHubScene");
        Enter();
    }
}
