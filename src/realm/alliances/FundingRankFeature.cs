/*
 * Settles the funding rankings when a new day begins. For each alliance NewDay first rewards and
 * then clears the day's points, and does the same for the week's points once the last funding lies
 * before the current week. The points come from AllianceResearchFeature, which adds each funding
 * to both sums, so the two can be cleared independently.
 */
using DataCenter;
using Wording = Realm.MailFeature.Wording;

namespace Realm;

/// <summary>At the end of each day and each week, the members who gave most to their alliance's research get a prize by mail.</summary>
internal sealed class FundingRankFeature : Feature
{
    private static readonly Wording Headline = new("Donation ranking", "기부 순위");
    private static readonly Wording Day = new("day", "일간");
    private static readonly Wording Week = new("week", "주간");

    protected override void Begin() { }

    public override void NewDay()
    {
        var rules = Realm.Tables.AllianceResearch.CommonNode;
        var (daily, weekly) = (rules.DailyFundingRankingNode, rules.WeeklyFundingRankingNode);
        foreach (var alliance in Realm.Alliances.All)
        {
            // Must come before the reset below, since the prizes are worked out from these sums.
            Reward(alliance, static member => member.FundedToday, daily.MinimumFundingValue, daily.RankingRewardId, Day);
            alliance.Members.ForEach(static member => member.FundedToday = 0);
            // A funding in the current week means that the weekly sums are still growing, so they
            // are left alone. In a week without funding this passes again each day, but the sums
            // are then already 0.
            if (alliance.LastFunded >= PackageRules.WeekOf(Realm.Now.UtcDateTime))
                continue;
            Reward(alliance, static member => member.FundedThisWeek, weekly.MinimumFundingValue, weekly.RankingRewardId, Week);
            alliance.Members.ForEach(static member => member.FundedThisWeek = 0);
        }
    }

    // Sends the members their prizes. Members with equal points share a rank.
    private void Reward(Alliance alliance, Func<AllianceMember, long> pointsOf, int least, string rewardId, Wording term)
    {
        foreach (var member in alliance.Members.Where(one => pointsOf(one) >= least))
        {
            var points = pointsOf(member);
            // Counts only members with strictly more points, so 500, 300, 300 and 100 give places
            // 1, 2, 2 and 4.
            var rank = 1 + alliance.Members.Count(other => pointsOf(other) > points);
            // Members who are not players get no mail, yet they still hold their place in the
            // count above. Places without a prize are skipped too.
            if (
                Realm.People.PlayerOf(member.CharacterId) is not { } player
                || new Scoreboards(Realm).PrizeOf(rewardId, rank) is not { } prize
            )
                continue;
            Realm.Mail.SendNotice(
                player,
                Headline,
                new($"Place {rank} of the {term.English}", $"{term.Korean} 순위 {rank}위"),
                new(
                    $"You gave {points:n0} points to your alliance's research. The alliance thanks you.",
                    $"동맹 연구에 {points:n0}점을 기부했습니다. 동맹이 감사를 전합니다."
                ),
                Realm.Wallet.Resolve(player, prize.StuffRewardList),
                EMailContentsType.AllianceFundingRank
            );
        }
    }
}
