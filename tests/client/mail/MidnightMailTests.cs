/*
 * Runs a client against a realm, lets the realm's time pass, and checks which reward mails the
 * client then holds and what they pay. Each test calls Begin first, then sets up points, items or
 * deeds, either inside the realm through InRealm or by messages from the client. Most tests then
 * move time with Pass or PassMidnight, because the mails depend on a day, week or event coming to
 * its end. The results are read back through MailsOf, which gives a count, and Newest, which gives
 * one mail to look into.
 */
using DataCenter;
using NetworkMessage;
using Realm;
using Xunit;
using Kind = NetworkMessage.EMailContentsType;

namespace Verdanth.Tests;

/// <summary>Tests the mails that come at the end of a day, a week or an event.</summary>
public sealed class MidnightMailTests : CalendarTest
{
    protected override bool Grown => true;

    /// <summary>
    /// Takes the first mail of the last group of this kind. With no such group the index throws, so
    /// a missing mail fails the test here.
    /// </summary>
    private static MailDataBase Newest(Kind type) =>
        MailManager.Instance.GetMailsOfCategory(EMailCategory.Reward).FindMailGroupsOfContentType(type)[^1].RawMails[0];

    [Fact]
    public void Funding_is_rewarded_once_for_its_day_and_once_for_its_week()
    {
        Begin();
        InRealm(player =>
        {
            var alliance = Realm!.Alliances.Of(player)!;
            Realm.Feature<AllianceResearchFeature>().AddPoints(alliance, player.CharacterId, alliance.RecommendedResearch, 600);
        });
        PassMidnight();
        Assert.Equal(1, MailsOf(Kind.AllianceFundingRank));
        Assert.True(Newest(Kind.AllianceFundingRank).CanReceiveReward);
        // The 600 points were given only once, so the later days add no mail of their own. The
        // second mail is the one for the week: 1 + 1 = 2.
        Pass(TimeSpan.FromDays(7));
        PassMidnight();
        Assert.Equal(2, MailsOf(Kind.AllianceFundingRank));
    }

    [Fact]
    public void Only_a_vip_chest_that_was_not_opened_comes_by_mail()
    {
        Begin();
        NetworkManager.Instance.SendToServer(new CS_VIP_POINT_DAILY_REWARD());
        NetworkManager.Instance.SendToServer(new CS_VIP_DAILY_REWARD());
        Settle();
        // This midnight ends the day on which the chest was claimed, so no mail may come. The next
        // one ends a day without a claim, and that chest is mailed.
        PassMidnight();
        Assert.Equal(0, MailsOf(Kind.RewardVIPDailyChest));
        PassMidnight();
        Assert.True(Newest(Kind.RewardVIPDailyChest).CanReceiveReward);
    }

    [Fact]
    public void The_end_of_the_fair_swaps_golden_apples_and_pays_what_its_mail_shows()
    {
        Begin();
        Give("Token_GoldenApple", 3);
        Give("Token_Apple", 2);
        Pass(TimeSpan.FromDays(14));
        Assert.Equal((0, 2), (Items("Token_GoldenApple"), Items("Token_Apple")));
        var mail = Newest(Kind.ItemRemovalReward);
        // Counted before the claim, so that the difference is the mail's reward alone: three
        // golden apples become three items, while the two plain apples stay.
        var before = Items("Accelerate_ALL_10M");
        var claim = MailManager.Instance.ReceiveMailRewards(mail.Category, mail.MailId);
        Until(() => claim.IsCompleted);
        Assert.Equal((3, before + 3), (mail.MailRewards.Single().amount, Items("Accelerate_ALL_10M")));
    }

    [Fact]
    public void A_rankings_mail_lists_the_prizes_of_all_bands()
    {
        Begin();
        // Writes the score straight into the running event. It is enough for the first band, which
        // the last assertion relies on when it compares the mail's rewards with those of bands[0].
        InRealm(player => player.Part<EventRuns>().BySchedule[Running("LuckyFinds").ScheduleTId].Points[0] = 1_000_000);
        Pass(TimeSpan.FromDays(13));
        var mail = Newest(Kind.EventProbabilityDropRankingReward);
        // The list of bands is read only once the mail has its detail.
        Until(() => mail.HasDetail);
        var bands = mail.MailViewModel.GetValue<List<RankRewardItemParam>>(EMailCommonPropertyID.RankRewardInfo)!;
        Assert.Equal([1, 2, 3, 10, 50, 100], bands.ConvertAll(static band => band.MinRank));
        Assert.Equal(bands[0].Rewards, mail.MailRewards);
    }

    [Fact]
    public void An_ogres_horn_comes_by_mail()
    {
        Begin();
        for (var i = 0; i < 40; i++)
            Do(DeedKind.Beaten, 1, "Barbarian");
        // The count is exact, so a third mail from the forty deeds would fail the test as much as
        // a missing one.
        Assert.Equal(2, MailsOf(Kind.EventProbabilityDropReward));
        var title = Newest(Kind.EventProbabilityDropReward).MailViewModel.GetValue(EMailCommonPropertyID.SecondTitle, "");
        Assert.EndsWith(StringTable.GetItemNameString("Material_OgreHorn"), title);
    }
}
