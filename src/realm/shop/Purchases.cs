using NetworkMessage;

namespace Realm;

/// <summary>What a player has bought for money, and what has come of it.</summary>
[Kept]
public sealed class Purchases
{
    /// <summary>By the package's template id, as are the subscriptions.</summary>
    public readonly Dictionary<int, PackagePurchaseData> Records = [];
    public readonly Dictionary<int, PackageSubscribeData> Subscriptions = [];
    public readonly Dictionary<int, DateTime> LastSubscriptionRewards = [];

    /// <summary>By the fund's own template id.</summary>
    public readonly Dictionary<int, GrowthFundQuestData> Funds = [];

    /// <summary>When each offer's goal was reached, by the offer's template id.</summary>
    public readonly Dictionary<int, DateTime> Offers = [];

    public bool HasFirstPurchaseGift;

    /// <summary>The `Order` of the god whose page was seen last: mileage is exchanged for that god's reward.</summary>
    public int God;
    public DateTime LastFreeGodReward;
}
