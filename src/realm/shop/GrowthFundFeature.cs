/*
 * Keeps the growth funds up to date from three sides: the player's claims, opened packages and
 * changed attainments. What was claimed and whether the premium rewards are unlocked is stored in
 * one record per fund in the player's `Purchases`, reached through `RecordOf`. Progress isn't
 * stored here, but asked from the attainments whenever a claim or a message needs it. A login
 * sends the records and the progress in full, and later messages carry one changed record or the
 * news that `ToldQuests` picks out.
 */
using FundRow = DataCenter.GrowthFundQuest.DataNode;
using PackageRow = DataCenter.Package.DataNode;

namespace Realm;

/// <summary>
/// Growth funds. Each of their steps that the player reaches has a free reward, and a premium one for players who have opened the fund's
/// box. Rewards are claimed in the order of the steps.
/// </summary>
internal sealed class GrowthFundFeature : Feature
{
    private AttainmentFeature Attainments => Realm.Feature<AttainmentFeature>();
    private IEnumerable<FundRow> Funds => Realm.Tables.GrowthFundQuest.DataList;

    protected override void Begin()
    {
        On<CS_RECEIVE_GROWTH_FUND_REWARD>(
            (player, message) => player.Send(new SC_RECEIVE_GROWTH_FUND_REWARD { result = Claim(player, message) })
        );
        Realm.Feature<PackageFeature>().Opened += Unlock;
        Attainments.Changed += player =>
        {
            if (player.Part<ToldQuests>().News(Steps(player), KeyOf) is { Count: > 0 } news)
                player.Send(new SC_CHANGE_GROWTH_FUND_QUEST_ATTAIN { updateAttainData = news });
        };
    }

    public override void Login(Player player)
    {
        player.Send(new SC_INIT_GROWTH_FUND_DATA { initData = [.. Funds.Select(fund => RecordOf(player, fund))] });
        player.Send(new SC_INIT_GROWTH_FUND_QUEST_ATTAIN { initAttainData = player.Part<ToldQuests>().All(Steps(player), KeyOf) });
    }

    /// <summary>
    /// `Opened` is raised for packages of other kinds too, and for those no fund matches and
    /// nothing happens. The flag is set before the record is sent, so the client sees the unlocked
    /// fund.
    /// </summary>
    private void Unlock(Player player, PackageRow package)
    {
        foreach (var fund in Funds.Where(fund => fund.PackageId == package.Id))
        {
            var record = RecordOf(player, fund);
            record.premiumRegister = true;
            // The mail needs a summary, but shows nothing of it, so any empty one will do.
            Realm.Mail.Send(player, EMailCategory.System, EMailContentsType.GrowthFundUnlock, new KelvarAnswerMailSchema());
            player.Send(new SC_UPDATE_GROWTH_FUND_DATA { data = record });
        }
    }

    /// <summary>
    /// Nothing is changed until all checks have passed, so a refused claim leaves the record as it
    /// was.
    /// </summary>
    private EResultCS Claim(Player player, CS_RECEIVE_GROWTH_FUND_REWARD message)
    {
        var fund = Realm.Tables.GrowthFundQuest.GetDataNodeByIndex(message.packageTId);
        if (fund?.GetQuestNodeByIndex(message.questTId) is not { } step)
            return EResultCS.FailedQuestNotExist;
        var record = RecordOf(player, fund);
        var isFree = message.rewardType == EGrowthFundQuestRewardType.Free;
        if (!isFree && !record.premiumRegister)
            return EResultCS.FailedGrowthFundUnlockInfo;
        // `last` is a reference to the record's own field, so the assignment further down is
        // stored. Free and premium claims advance separately: a player who unlocks the fund late
        // still starts at the first premium reward.
        ref var last = ref isFree ? ref record.lastFreeRewardTId : ref record.lastPremiumRewardTId;
        // As long as `last` matches no step, the level counts as 0, so a step needs a `UiLevel` of
        // at least 1 to be claimed.
        var lastLevel = fund.GetQuestNodeByIndex(last)?.UiLevel ?? 0;
        if (step.UiLevel <= lastLevel || ProgressOf(player, step) < step.GoalAmount)
            return EResultCS.FailedQuestNotReceivableState;
        // Refuses to skip a step. With levels 1, 2 and 3 and level 1 claimed, a claim of 3 fails
        // because 2 lies between, while 2 passes. Gaps in the numbers do no harm, since only
        // existing steps are compared.
        if (fund.QuestList.Any(other => lastLevel < other.UiLevel && other.UiLevel < step.UiLevel))
            return isFree ? EResultCS.FailedFreeGrowthFundRewardCount : EResultCS.FailedPremiumGrowthFundRewardCount;
        last = step.TemplateId;
        Realm.Wallet.Reward(player, isFree ? step.FreeRewardList : step.PremiumRewardList);
        player.Send(new SC_UPDATE_GROWTH_FUND_DATA { data = record });
        return EResultCS.Success;
    }

    // Returns the progress of all steps. None is marked as rewarded, since the client would show it as not reached.
    private IEnumerable<GrowthFundQuestAttainData> Steps(Player player) =>
        from fund in Funds
        from step in fund.QuestList
        select new GrowthFundQuestAttainData
        {
            packageTemplateId = fund.TemplateId,
            questTemplateId = step.TemplateId,
            attainValue = ProgressOf(player, step),
        };

    /// <summary>
    /// The `QuestState` is a throwaway, since this class keeps no state per step.
    /// </summary>
    private long ProgressOf(Player player, DataCenter.GrowthFundQuest.QuestNode step) =>
        Attainments.Progress(player, new QuestState(), step.AttainmentId, step.GoalAmount);

    /// <summary>
    /// Packs both ids into one number: fund 3 and step 5 give 3 * 65536 + 5 = 196613. Keys stay
    /// distinct only while both ids fit in 16 bits.
    /// </summary>
    private static int KeyOf(GrowthFundQuestAttainData step) => step.packageTemplateId << 16 | step.questTemplateId;

    /// <summary>
    /// Returns the stored object and not a copy, so what `Unlock` and `Claim` write to it lasts.
    /// `TryAdd` leaves an existing record alone.
    /// </summary>
    private static GrowthFundQuestData RecordOf(Player player, FundRow fund)
    {
        var funds = player.Part<Purchases>().Funds;
        funds.TryAdd(fund.TemplateId, new GrowthFundQuestData { packageTemplateId = fund.TemplateId });
        return funds[fund.TemplateId];
    }
}
