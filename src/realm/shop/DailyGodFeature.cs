using GodRow = DataCenter.PackageDailyGod.DataNode;

namespace Realm;

/// <summary>
/// The shop's page of the gods, where each day belongs to another god. It has a free daily gift, and packages give mileage, which is
/// exchanged for the god's reward.
/// </summary>
internal sealed class DailyGodFeature : Feature
{
    private DataCenter.PackageDailyGod.Root Table => Realm.Tables.PackageDailyGod;
    private DateTime Now => Realm.Now.UtcDateTime;
    private GodRow Today => Table.DataList[(Now.Date - Realm.Founded).Days % Table.DataList.Length];

    protected override void Begin()
    {
        On<CS_PACKAGE_DAILY_GOD_ENTER_PAGE>((player, _) => EnterPage(player));
        On<CS_PACKAGE_DAILY_GOD_DAILY_FREE_REWARD>((player, _) => GiveFreeReward(player));
        On<CS_PACKAGE_DAILY_GOD_MILEAGE_REWARD>(
            (player, _) =>
            {
                var result = Exchange(player) is null ? EResultCS.FailedGetDailyGodMileageReward : EResultCS.Success;
                player.Send(new SC_PACKAGE_DAILY_GOD_MILEAGE_REWARD { result = result });
            }
        );
        Realm.Feature<PackageFeature>().Opened += CountMileage;
    }

    public override void Login(Player player) =>
        player.Send(
            new SC_PACKAGE_DAILY_GOD_LAST_DAILY_FREE_REWARD_TIME { lastDailyFreeRewardTime = player.Part<Purchases>().LastFreeGodReward }
        );

    // After a package has brought mileage, makes today's god the one whose reward the player's mileage is exchanged for. An earlier god
    // stays if the player had enough for a reward before.
    private void CountMileage(Player player, DataCenter.Package.DataNode package)
    {
        var cost = Table.SettingNode.MileageRewardCostNode;
        var contents = Realm.Feature<PackageFeature>().ContentsOf(package);
        var brought = contents
            .Where(one => one.StuffType == cost.StuffType && one.StuffId == cost.StuffId)
            .Sum(static one => one.StuffAmount);
        if (brought > 0 && Realm.Wallet.Amount(player, Realm.Wallet.Price([cost])[0]) - brought < cost.StuffAmount)
            player.Part<Purchases>().God = Today.Order;
        // The client only redraws the gods' mileage when it gets the message that `Login` sends.
        Login(player);
    }

    // Opens the page. Mileage that was collected on an earlier god's day is exchanged for that god's reward first.
    private void EnterPage(Player player)
    {
        var purchases = player.Part<Purchases>();
        if (purchases.God != 0 && purchases.God != Today.Order && Exchange(player) is { } leftover)
            player.Send(leftover);
        purchases.God = Today.Order;
        player.Send(
            new SC_PACKAGE_DAILY_GOD_ENTER_PAGE { currentGodIndex = Today.Order, lastDailyFreeRewardTime = purchases.LastFreeGodReward }
        );
    }

    private void GiveFreeReward(Player player)
    {
        var purchases = player.Part<Purchases>();
        var isDue = DataCenter.PackageRules.NextGift(purchases.LastFreeGodReward) <= Now;
        if (isDue)
        {
            purchases.LastFreeGodReward = Now;
            Realm.Wallet.Reward(player, Table.SettingNode.DailyFreeRewardList);
        }
        player.Send(
            new SC_PACKAGE_DAILY_GOD_DAILY_FREE_REWARD
            {
                result = isDue ? EResultCS.Success : EResultCS.FailedGetDailyGodFreeReward,
                lastDailyFreeRewardTime = purchases.LastFreeGodReward,
            }
        );
    }

    // Exchanges as much mileage as possible, and returns the message about it. Null when there is too little.
    private SC_PACKAGE_DAILY_GOD_MILEAGE_REWARD_FORCE? Exchange(Player player)
    {
        var cost = Table.SettingNode.MileageRewardCostNode;
        var lots = Realm.Wallet.Amount(player, Realm.Wallet.Price([cost])[0]) / cost.StuffAmount;
        if (lots == 0)
            return null;
        var god = Table.DataList.FirstOrDefault(row => row.Order == player.Part<Purchases>().God) ?? Today;
        Realm.Wallet.Pay(player, Realm.Wallet.Price([cost], lots));
        return new() { spendPointAmount = cost.StuffAmount * lots, reward = Realm.Wallet.Reward(player, [god.MileageRewardNode], lots)[0] };
    }
}
