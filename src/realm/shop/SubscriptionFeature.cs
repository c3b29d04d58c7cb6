/*
 * Turns opened packages that carry a subscription into a term of days and hands out its goods once
 * a day. `Lengthen` runs on the package feature's `Opened` event and moves the end date in
 * `Purchases.Subscriptions`. `Claim` checks that date and the last claim in
 * `Purchases.LastSubscriptionRewards`, which has the same keys. `NewDay` reads both tables to mail
 * what was left unclaimed.
 */
using DataCenter;
using PackageRow = DataCenter.Package.DataNode;

namespace Realm;

/// <summary>Subscriptions: each opened package adds days, and on each day the player can claim the subscription's goods once.</summary>
internal sealed class SubscriptionFeature : Feature
{
    private DateTime Now => Realm.Now.UtcDateTime;

    protected override void Begin()
    {
        On<CS_SUBSCRIBE_PACKAGE_DAILY_REWARD_DATA>((player, _) => TellClaims(player));
        On<CS_RECIEVE_SUBSCRIBE_PACKAGE_DAILY_REWARD>((player, message) => player.Send(Claim(player, message.packageTemplateId)));
        Realm.Feature<PackageFeature>().Opened += Lengthen;
    }

    /// <summary>Mails yesterday's goods if the player had a subscription and didn't claim them.</summary>
    public override void NewDay(Player player)
    {
        // A term ends at midnight, so yesterday was covered if the end lies after yesterday's
        // midnight. A term ending on the 11th at 00:00 is still mailed on the 11th, but not on the
        // 12th. A missing claim reads as the earliest date and so counts as unclaimed.
        var yesterday = Now.Date.AddDays(-1);
        var purchases = player.Part<Purchases>();
        foreach (var (templateId, subscription) in purchases.Subscriptions)
            if (subscription.endDate > yesterday && purchases.LastSubscriptionRewards.GetValueOrDefault(templateId).Date < yesterday)
                Realm.Wallet.MailUnclaimed(player, GoodsOf(templateId));
    }

    /// <summary>
    /// A running term grows from its present end; a missing or expired one begins at today's
    /// midnight, so today is its first day. With `AddDay` 30, a package opened on the 1st at 15:00
    /// lasts until the 31st at 00:00.
    /// </summary>
    private void Lengthen(Player player, PackageRow package)
    {
        if (package.SubscriptionNode?.RefNodeBy_SubscriptionId() is not { } row)
            return;
        var subscriptions = player.Part<Purchases>().Subscriptions;
        if (!IsRunning(player, package.TemplateId))
            subscriptions[package.TemplateId] = new PackageSubscribeData
            {
                templateId = package.TemplateId,
                startDate = Now,
                endDate = Now.Date,
            };
        var record = subscriptions[package.TemplateId];
        record.endDate = record.endDate.AddDays(row.AddDay);
        player.Send(new SC_SUBSCRIBE_PACKAGE_DATA { packageSubscribeData = [record] });
    }

    private SC_RECIEVE_SUBSCRIBE_PACKAGE_DAILY_REWARD Claim(Player player, int templateId)
    {
        var claims = player.Part<Purchases>().LastSubscriptionRewards;
        // An unknown template id has no record, and comparing its null end date gives false, so it
        // is refused here too.
        if (!IsRunning(player, templateId))
            return new() { result = EResultCS.FailedPurchasePackage };
        if (PackageRules.NextGift(claims.GetValueOrDefault(templateId)) > Now)
            return new() { result = EResultCS.FailedAlreadyDailyRewarded };
        // Set before the goods are given, so that a repeated request finds today's claim used.
        claims[templateId] = Now;
        return new() { result = EResultCS.Success, rewards = Realm.Wallet.Reward(player, GoodsOf(templateId)) };
    }

    // Returns the goods that the subscription gives on each day.
    private IEnumerable<IStuff> GoodsOf(int templateId) =>
        (Realm.Tables.Package.GetDataNodeByIndex(templateId)?.SubscriptionNode?.RefNodeBy_SubscriptionId()?.GoodsList ?? []).SelectMany<
            IStuff,
            IStuff
        >(one => PackageRules.BoxOf(Realm.Tables, one.StuffId) is { } box ? box.BoxDataList : [one]);

    private static void TellClaims(Player player)
    {
        var claims = player.Part<Purchases>().LastSubscriptionRewards;
        player.Send(
            new SC_SUBSCRIBE_PACKAGE_DAILY_REWARD_DATA
            {
                data =
                [
                    .. claims.Select(static claim => new SubscribePackageDailyRewardData
                    {
                        pakcageTemplateId = claim.Key,
                        lastRewardedTime = claim.Value,
                    }),
                ],
            }
        );
    }

    // The client asks `SubscriptionPackageDataContext.IsBeforeDueDate`, which counts on each term ending at midnight.
    private bool IsRunning(Player player, int templateId) =>
        player.Part<Purchases>().Subscriptions.GetValueOrDefault(templateId)?.endDate > Now;
}
