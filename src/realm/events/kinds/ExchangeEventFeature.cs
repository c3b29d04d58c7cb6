/*
 * Lets players trade items for others while an event runs, and clears out leftover event items
 * when it ends. A trade is checked against the offer's limit, then paid, then counted and
 * rewarded. `run.Counts` holds the trades made for each offer's index, and both the limit check
 * and the report to the client read it.
 */
namespace Realm;

/// <summary>Events that exchange items for others. Each offer can be used a limited number of times.</summary>
internal sealed class ExchangeEventFeature() : EventFeature(EScheduleContentsType.EventItemExchange)
{
    protected override void Begin() => On<CS_EVENT_ITEM_EXCHANGE_REWARD>((player, message) => player.Send(Exchange(player, message)));

    protected override void Report(Player player)
    {
        var counts =
            from one in RunsOf(player)
            from count in one.Run.Counts
            select new EventItemExchangeData
            {
                scheduleTId = one.Schedule.templateId,
                idx = count.Key,
                exchangeCount = count.Value,
            };
        player.Send(new SC_INIT_EVENT_ITEM_EXCHANGE_DATA { data = [.. counts] });
    }

    /// <summary>Takes the items that can't be kept until the next run, and sends what they are worth by mail.</summary>
    protected override void End(Player player, ScheduleData schedule, EventRun run)
    {
        if (Realm.Tables.EventItemExchange.GetDataNodeByIndex(schedule.contentsTemplateId) is not { } exchange)
            return;
        // `First` throws if no event row refers to this exchange, so the tables must hold one for
        // each exchange that ends.
        var occasion = Realm.Tables.Event.DataList.First(row => row.ContentsId == exchange.Id);
        foreach (var removal in exchange.RemovalStuffInfoList)
        {
            // The stuff is made with amount 0 just to name the item, and then gets the amount that
            // the player holds.
            var left = Realm.ToStuff(removal.StuffType, removal.StuffId, 0)!;
            left.amount = Realm.Wallet.Amount(player, left);
            // An item that the player lacks, or that can't be taken, is passed over without mail,
            // and the loop goes on with the next.
            if (left.amount == 0 || Realm.Wallet.Pay(player, [left]) != EResultCS.Success)
                continue;
            var summary = new EventItemRemovalMailSchema
            {
                eventTemplateId = occasion.TemplateId,
                itemTemplateId = left.templateId,
                amount = left.amount,
            };
            var worth = Realm.Wallet.Resolve(player, removal.RewardStuffInfoList, left.amount);
            Realm.Mail.Send(player, EMailCategory.Reward, EMailContentsType.ItemRemovalReward, summary, rewards: worth);
        }
    }

    private SC_EVENT_ITEM_EXCHANGE_REWARD Exchange(Player player, CS_EVENT_ITEM_EXCHANGE_REWARD message)
    {
        if (Find(player, message.scheduleTId) is not var (schedule, run))
            return new() { result = EResultCS.FailedNotRunningEvent };
        var offer = Realm.Tables.EventItemExchange.GetDataNodeByIndex(schedule.contentsTemplateId)?.GetExchangeInfoNode(message.index);
        var made = run.Counts.GetValueOrDefault(message.index);
        // With a limit of 5 and 3 trades made, an amount of 2 passes and 3 is refused. An offer
        // without an `ExchangeNumber` has a limit of 0, so it refuses every amount. Subtracting
        // `made` from the limit, rather than adding it to the client's amount, keeps a huge amount
        // from overflowing.
        if (offer is null || message.amount < 1 || message.amount > (offer.ExchangeNumber ?? 0) - made)
            return new() { result = EResultCS.FailedInvalidEvent };
        // Payment comes before the count and the reward, so a failed payment uses up none of the
        // limit and gives nothing.
        var result = Realm.Wallet.Pay(player, Realm.Wallet.Price(offer.ExchangeStuffList, message.amount));
        if (result != EResultCS.Success)
            return new() { result = result };
        run.Counts[message.index] = made + message.amount;
        Realm.Wallet.Reward(player, offer.ExchangeRewardList, message.amount);
        return new()
        {
            data = new()
            {
                scheduleTId = schedule.templateId,
                idx = message.index,
                exchangeCount = made + message.amount,
            },
        };
    }
}
