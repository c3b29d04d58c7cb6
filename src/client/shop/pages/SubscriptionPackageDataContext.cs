/*
 * Combines a package's purchase data with two server records, the term and the last daily claim,
 * into the one state that the card and the badge use. Each update replaces its whole record and
 * then raises the signal. The state is computed on each call and also changes as time passes, for
 * which no signal is raised, so whoever shows it must ask again.
 */
using DataCenter;
using PagePackageRow = DataCenter.PagePackage.PackageNode;

namespace Verdanth;

/// <summary>A subscription. Opening the package's box gives a number of days, with a reward to claim on each.</summary>
public sealed class SubscriptionPackageDataContext(PackageData package, PagePackageRow node) : ShopPackageDataContext(package, node)
{
    public enum ESubscriptionState
    {
        Purchasable,
        Unlockable,
        Obtainable,
        Renewable,
    }

    /// <summary>
    /// Null until the server has sent a term. `GetSubscriptionState` tells that apart from a term
    /// that has ended.
    /// </summary>
    private PackageSubscribeData? _subscribeData;
    private SubscribePackageDailyRewardData? _dailyRewardData;

    public Signal OnSubscriptionUpdated { get; } = new();

    public string SubscriptionId => Subscription?.Id ?? "";
    public int AddDay => Subscription?.AddDay ?? 0;

    private DataCenter.PackageSubscription.DataNode? Subscription =>
        DataContext.Tables.PackageSubscription.GetDataNode(PackageNode.SubscriptionNode?.SubscriptionId ?? "");

    public void UpdateSubscriptionData(PackageSubscribeData record)
    {
        _subscribeData = record;
        OnSubscriptionUpdated.Raise();
    }

    public void UpdateDailyRewardData(SubscribePackageDailyRewardData record)
    {
        _dailyRewardData = record;
        OnSubscriptionUpdated.Raise();
    }

    /// <summary>
    /// Without a record the end is now, so the time left comes out at about zero.
    /// </summary>
    public DateTime GetExpireDate() => _subscribeData?.endDate.Date ?? TimeUtil.Now;

    // Compares only the end's day, since each term ends at midnight. The realm asks `SubscriptionFeature.IsRunning`.
    public bool IsBeforeDueDate() => _subscribeData?.endDate.Date > TimeUtil.Now;

    /// <summary>
    /// The last claim counts until the next gift after it falls due. Without a record nothing has
    /// been claimed.
    /// </summary>
    public bool HasObtainedDailyReward() => _dailyRewardData is { } last && PackageRules.NextGift(last.lastRewardedTime) > TimeUtil.Now;

    /// <summary>
    /// The order of the tests matters. An unopened box comes before the term, so the state is
    /// `Unlockable` even while a running term has a reward to claim.
    /// </summary>
    public ESubscriptionState GetSubscriptionState()
    {
        if (PackageData.PurchaseAmount == 0)
            return ESubscriptionState.Purchasable;
        if (PackageData.OwnedBox is not null)
            return ESubscriptionState.Unlockable;
        if (IsBeforeDueDate())
            return HasObtainedDailyReward() ? ESubscriptionState.Renewable : ESubscriptionState.Obtainable;
        // Reached when no term is running, since a missing record also compares as false. An end
        // at 15:00 today counts as 0:00 today, so that term is already over and the package can be
        // bought again.
        return _subscribeData is null ? ESubscriptionState.Obtainable : ESubscriptionState.Purchasable;
    }

    /// <summary>Returns the reward of each day: the first goods without a condition, or their contents if they are a box.</summary>
    public List<UIStuffIcon.DataParam> GetSubscriptionGoodsRewards()
    {
        if (Subscription?.GoodsList.FirstOrDefault(static one => one.ConditionType is null) is not { } goods)
            return [];
        return PackageRules.BoxOf(DataContext.Tables, goods.StuffId) is { } box
            ? PackageHelper.ToParams(box.BoxDataList.OrderBy(static one => one.Index))
            : PackageHelper.ToParams([goods]);
    }

    /// <summary>
    /// The badge also needs the page row's `ShowRedDot`, which `HasGift` ignores.
    /// </summary>
    public override int GetPackageReddot() => PagePackageNode.ShowRedDot && HasGift ? 1 : 0;

    public override bool HasGift => GetSubscriptionState() == ESubscriptionState.Obtainable;
}
