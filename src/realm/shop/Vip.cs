namespace Realm;

/// <summary>A player's VIP points, daily visits and purchases in the VIP store.</summary>
[Kept]
public sealed class Vip
{
    public long Points;
    public long CheckIns;
    public DateTime LastCheckIn;
    public DateTime LastDailyReward;

    /// <summary>The purchases in the VIP store, by the goods' template id.</summary>
    public readonly Dictionary<int, VipGoodsPurchaseData> Bought = [];
}
