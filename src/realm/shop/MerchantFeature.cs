/*
 * Starts a visit for each player who is due, and handles restocks and sales while it lasts.
 * `Arrive` sets the times, lets `Unpack` draw the stalls and sends them with `Tell`. The state is
 * in the player's `Merchants`, where a product is only a place in the merchant's list of goods and
 * a running number; `RowOf` looks up its price and contents at the sale. Nothing runs when a visit
 * ends: the stalls stay in place, and `AreThere` turns false, which blocks sales and restocks
 * until the next arrival.
 */
using MerchantRow = DataCenter.BuildingSpecialShop.DataNode;

namespace Realm;

/// <summary>The travelling merchants. They come when their tent is built, and then every few hours, while the player is online.</summary>
internal sealed class MerchantFeature : Feature
{
    private static readonly TimeSpan Pace = TimeSpan.FromSeconds(5);
    private static readonly TimeSpan BetweenVisits = TimeSpan.FromHours(3);
    private static readonly TimeSpan FirstInGrownCity = TimeSpan.FromMinutes(2);

    private DataCenter.BuildingSpecialShop.Root Table => Realm.Tables.BuildingSpecialShop;
    private DateTime Now => Realm.Now.UtcDateTime;

    protected override void Begin()
    {
        On<CS_SPECIAL_FULL_LIST_BY_RESET>((player, _) => Reset(player));
        On<CS_SPECIAL_SHOP_PURCHASE>((player, message) => player.Send(new SC_SPECIAL_SHOP_PURCHASE { result = Sell(player, message) }));
        Command("SpecialShopOpen", (Player player) => Arrive(player));
        // The due players are collected into a list before the first arrival changes anything.
        // `Arrive` moves `NextArrival` ahead, so the same player isn't due again at the next
        // check.
        Realm.Every(Pace, () => Realm.Players.Where(IsDue).ToList().ForEach(Arrive));
    }

    /// <summary>
    /// Replaces whatever arrival was planned. The visit itself still has to pass `IsDue`.
    /// </summary>
    public override void Grow(Player player) => player.Part<Merchants>().NextArrival = Now + FirstInGrownCity;

    // Restocks the merchants when a stall has goods that are no longer in the tables.
    public override void Return(Player player)
    {
        var stalls = player.Part<Merchants>().Stalls;
        // A merchant that has left the table counts as well, since `RowOf` then finds nothing.
        // `Unpack` alone renews the goods, so the visit keeps its times and its count of resets.
        if (stalls.Exists(stall => stall.specialShopGoods.Exists(one => RowOf(stall.templateId, one) is null)))
            Unpack(player);
    }

    public override void Login(Player player)
    {
        if (AreThere(player))
            Tell(player);
    }

    /// <summary>
    /// An unset `NextArrival` is the earliest possible time, so a newly built tent is visited at
    /// the next check. A time that passes while the player is offline stays due, and brings one
    /// visit after the return, however many were missed.
    /// </summary>
    private bool IsDue(Player player) =>
        player.IsOnline
        && player.Part<Merchants>().NextArrival <= Now
        && Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.SpecialShop) > 0;

    /// <summary>
    /// The duration is in milliseconds, so 3600000 would mean one hour. Before the first visit
    /// `Arrival` is unset, and the result is false.
    /// </summary>
    private bool AreThere(Player player) =>
        Now
        < player
            .Part<Merchants>()
            .Arrival.AddMilliseconds(Realm.Tables.CustomLoaders.GeneralSettingCustomLoader.GetValue(EGeneralSetting.SpecialShopDuration));

    private void Arrive(Player player)
    {
        var visit = player.Part<Merchants>();
        visit.Arrival = Now;
        // Counted from the arrival and not from the end of the visit: merchants who come at 12:00
        // are due again at 15:00.
        visit.NextArrival = Now + BetweenVisits;
        visit.Resets = 0;
        Unpack(player);
        Tell(player);
    }

    /// <summary>
    /// Draws new stalls and drops the old ones with their sold-out marks. If one `Order` has rows
    /// for temple levels 5 and 10, a temple of level 7 gets the first and one of level 12 the
    /// second.
    /// </summary>
    private void Unpack(Player player)
    {
        var visit = player.Part<Merchants>();
        var temple = Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.Temple);
        var vip = Realm.Feature<VipFeature>().LevelOf(player).Level;
        visit.Stalls.Clear();
        // Of the merchants with the same `Order`, only the one for the highest temple level comes.
        var merchants = Table
            .DataList.Where(row => row.AppearTempleLevel <= temple && row.AppearVip <= vip)
            .GroupBy(static row => row.Order)
            .Select(static same => same.MaxBy(static row => row.AppearTempleLevel)!);
        foreach (var merchant in merchants)
        {
            var places = GoodsOf(merchant).Select(static row => row.Index).ToArray();
            Realm.Random.Shuffle(places);
            var stall = new SpecialShopData { templateId = merchant.TemplateId };
            // Taking from the shuffled places means that no place is drawn twice. A merchant with
            // fewer goods than `GoodsCount` offers them all.
            foreach (var place in places.Take(merchant.GoodsCount))
            {
                // The number is not restarted by a restock or a new visit. A purchase message for
                // goods that are gone therefore finds no product, instead of buying what now has
                // the same place.
                visit.LastProduct++;
                stall.specialShopGoods.Add(new SpecialShopGoods { goodsIndex = place, indexId = visit.LastProduct });
            }
            visit.Stalls.Add(stall);
        }
    }

    // Restocks the merchants for a price. The reply has no result, so after a refusal it lists the same goods as before.
    private void Reset(Player player)
    {
        var visit = player.Part<Merchants>();
        // The first reset looks for the row with `ResetCount` 1, the second for 2. When the table
        // has no such row, the visit has no resets left.
        var price = Table.ResetInfoList.FirstOrDefault(row => row.ResetCount == visit.Resets + 1);
        // The payment comes last in the condition, so nothing is charged when the merchants are
        // gone or no reset is left.
        if (AreThere(player) && price is not null && Realm.Wallet.Pay(player, Realm.Wallet.Price([price])) == EResultCS.Success)
        {
            visit.Resets++;
            Unpack(player);
        }
        Tell(player);
    }

    private EResultCS Sell(Player player, CS_SPECIAL_SHOP_PURCHASE message)
    {
        var stall = player.Part<Merchants>().Stalls.Find(one => one.templateId == message.templateId);
        var product = stall?.specialShopGoods.Find(one => one.indexId == message.indexId);
        if (!AreThere(player) || product is not { isSoldout: false })
            return EResultCS.FailedPurchasePackageSoldOut;
        var row = RowOf(message.templateId, product);
        // Also catches a missing row, since null differs from any index. From here on `row` is
        // known to exist.
        if (row?.Index != message.goodsIndex)
            return EResultCS.FailedPurchasePackage;
        var result = Realm.Wallet.Pay(player, [Realm.ToStuff(row.CostType, row.CostId, row.CostAmount)!]);
        if (result != EResultCS.Success)
            return result;
        // Marked only after the payment, so a product the player couldn't pay for stays on offer.
        product.isSoldout = true;
        Realm.Wallet.Give(player, [Realm.ToStuff(row.StuffType, row.StuffId, row.StuffAmount)!]);
        Realm.Raise(player, DeedKind.Bought, 1, nameof(EBuildingType.SpecialShop));
        return result;
    }

    /// <summary>
    /// Places count from 1 and the array from 0, so place 1 is element 0. A place outside the list
    /// gives null.
    /// </summary>
    private DataCenter.BuildingSpecialShop.GoodsNode? RowOf(int merchantId, SpecialShopGoods product) =>
        GoodsOf(Table.GetDataNodeByIndex(merchantId)).ElementAtOrDefault(product.goodsIndex - 1);

    private DataCenter.BuildingSpecialShop.GoodsNode[] GoodsOf(MerchantRow? merchant) => merchant?.RefNodeBy_GoodsId()?.GoodsList ?? [];

    private static void Tell(Player player)
    {
        var visit = player.Part<Merchants>();
        player.Send(
            new SC_SPECIAL_SHOP_FULL_LIST
            {
                specialShopDatas = [.. visit.Stalls],
                resetCount = visit.Resets,
                startTime = visit.Arrival,
            }
        );
    }
}
