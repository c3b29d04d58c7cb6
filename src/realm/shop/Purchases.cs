namespace Realm;

/// <summary>What a player has bought for money.</summary>
[Kept]
public sealed class Purchases
{
    /// <summary>The purchases by the package's template id. The subscriptions have the same keys.</summary>
    public readonly Dictionary<int, PackagePurchaseData> Records = [];
    public readonly Dictionary<int, PackageSubscribeData> Subscriptions = [];
    public readonly Dictionary<int, DateTime> LastSubscriptionRewards = [];

    /// <summary>The growth funds by the fund's template id, not the package's.</summary>
    public readonly Dictionary<int, GrowthFundQuestData> Funds = [];

    /// <summary>When each offer's goal was reached, by the offer's template id.</summary>
    public readonly Dictionary<int, DateTime> Offers = [];

    public bool HasFirstPurchaseGift;

    /// <summary>
    /// The `Order` of the god for whose reward mileage is exchanged: the one whose page the player saw last, or a later one on whose day a
    /// package brought mileage.
    /// </summary>
    public int God;
    public DateTime LastFreeGodReward;
}
