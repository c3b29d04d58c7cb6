/*
 * Runs the mailbox of the whole game against its realm and checks what the player sees, what is
 * paid and what is asked for. Mails come from cheats, from the realm's own features through
 * InRealm, or from a list message handed straight to MailManager when a test needs exact ids or
 * bad contents. The client catches up over later frames, so a test waits with Until before it
 * compares. Some tests set Realm.Requests.Catch, which meets a request before the realm handles
 * it: true means that it is dealt with, false lets it go on as usual.
 */
using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;
using static NetworkMessage.EMailCategory;
using Kind = NetworkMessage.EMailContentsType;

namespace Verdanth.Tests;

public sealed class MailboxTests : MailTest
{
    private static long Food => MyCharacterContextManager.Instance.GetResourceAmount(ECurrencyType.Food);

    [Fact]
    public void Every_kind_of_mail_has_its_texts_and_opens()
    {
        Cheat("MailSamples");
        Read(Report, Kind.BattleReport);
        // The list is copied first, since selecting a group marks mails and may change the
        // collections that the loop would walk through.
        var groups = Enum.GetValues<EMailCategory>().SelectMany(Groups).ToList();
        // A failed document ends the wait as well, so the loop below can name the kind that lacks
        // it.
        Until(() => groups.TrueForAll(static group => group.RawMails[0].DetailState != EMailDetailState.Loading));
        foreach (var group in groups)
        {
            var mail = group.RawMails[0];
            UIManager.Instance.GetOpenedUI<UIMailPopupBase>()!.Select(group);
            Runtime.Step(2);
            Assert.False(mail.DetailState == EMailDetailState.Failed, $"{mail.ContentsType} lacks its document");
            Assert.False(TextOf(mail, EMailCommonPropertyID.FirstTitle) == "", $"{mail.ContentsType} has no headline");
            Assert.False(TextOf(mail, EMailCommonPropertyID.SecondTitle) == "", $"{mail.ContentsType} has no title");
            // Stacks and battle reports are excused from having a body text; each other kind must
            // have one.
            var hasText = !group.IsStackable && mail.ContentsType != Kind.BattleReport;
            Assert.False(hasText && TextOf(mail, EMailCommonPropertyID.Body) == "", $"{mail.ContentsType} has no text");
        }
        // Enum.GetValues sorts by value, so this leaves out only the kind with the highest one. It
        // also covers kinds of which no sample was sent.
        Assert.All(Enum.GetValues<Kind>()[..^1], static kind => Assert.NotNull(MailResource.Instance.GetDisplayData(kind, false)));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_reward_survives_delete_and_the_star_and_is_paid_once()
    {
        var mail = Read(Reward, Kind.GotReward);
        var food = Food;
        // The reward is unclaimed, so this press must not remove the mail; the star that follows
        // still finds it and moves it to the favourites.
        Press("delete");
        Press("favorite");
        Until(() => Groups(Favorites).Count == 1);
        Assert.True(mail is { IsRead: true, CanReceiveReward: true });
        // The mail is read already, so the one that still counts here is due to its open reward.
        Assert.Equal(1, new HasMailReddotForCategory { MailCategory = Favorites }.Internal_Evaluate());

        Press("Favorites");
        Press("claim");
        Until(() => Seen("claim") is null);
        // Exactly 1000 more than before all the presses: neither deleting nor starring paid
        // anything.
        Assert.Equal(food + 1000, Food);
        // With the reward claimed, the same button now leads to a question, which button1
        // confirms.
        Press("delete");
        Press("button1");
        Until(() => Groups(Favorites).Count == 0 && Seen("empty") is not null);
        // Looks in the realm too, because an empty list in the client would not prove that the
        // mail is gone there.
        InRealm(player => Assert.Null(global::Realm.MailFeature.Find(player, mail.MailId)));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_mail_is_read_when_it_is_left_and_read_all_claims_all_rewards()
    {
        var letter = Read(Personal, Kind.PersonalUserMessage);
        Assert.False(letter.IsRead);
        // Going to another category is what marks the letter as read; opening it was not enough.
        Press("Reward");
        Assert.True(letter.IsRead);

        var food = Food;
        Press("readAll");
        Until(() => UIManager.Instance.HasOpened<UIRewardPopup>());
        Assert.Equal(food + 1000, Food);
        Assert.Equal(0, new HasMailReddotForCategory { MailCategory = Reward }.Internal_Evaluate());
    }

    [Fact]
    public void A_gift_that_comes_right_behind_the_claim_of_all_can_still_be_claimed()
    {
        Read(Reward, Kind.GotReward);
        Realm!.Requests.Catch = (player, request) =>
        {
            if (request is not CS_MAIL_GET_REWARD_ALL)
                return false;
            // The hook is taken off before the request is handled, so it acts once and the call to
            // Handle cannot end up in it again.
            Realm.Requests.Catch = null;
            Realm.Requests.Handle(player, request);
            // The gift is sent directly after the claim was handled, so the client gets it before
            // it has finished with the answer. It must not be taken for one of the claimed mails.
            Realm.Mail.SendNotice(
                player,
                new("", ""),
                new("", ""),
                new("", ""),
                Realm.Feature<global::Realm.GiftMailFeature>().Supplies(2)
            );
            // The request has been handled above; false would have it handled a second time.
            return true;
        };
        Press("readAll");
        Until(() => UIManager.Instance.HasOpened<UIRewardPopup>());
        Assert.Single(Mails.GetMailsOfCategory(Reward).VisibleMails, static mail => mail.CanReceiveReward);
    }

    [Theory]
    [InlineData("claim")]
    [InlineData("readAll")]
    public void A_letter_that_grows_as_it_is_claimed_is_paid_whole(string button)
    {
        // The first debt creates the mail that the player opens.
        InRealm(Owe);
        Read(Reward, Kind.GotOnTimeReward);
        Realm!.Requests.Catch = (player, request) =>
        {
            // The second debt grows that mail after the player pressed but before the realm
            // handles the claim. False then lets the claim go on normally.
            if (request is CS_MAIL_GET_REWARD or CS_MAIL_GET_REWARD_ALL)
                Owe(player);
            return false;
        };
        Press(button);
        // Two debts must end as one mail with an amount of 2, paid in full. Single would throw if
        // the second debt had made a mail of its own.
        Until(() => GroupOf(Reward, Kind.GotOnTimeReward)!.RawMails.Single() is { CanReceiveReward: false, MailRewards: [{ amount: 2 }] });

        void Owe(global::Realm.Player player) =>
            Realm!.Wallet.MailUnclaimed(player, Realm.Tables.DailyLoginTimeReward.DailyRewardList[0].RewardGroupList[0].RewardList);
    }

    [Fact]
    public void The_ends_of_the_list_and_of_a_stack_bring_older_mails_and_a_stack_is_deleted_whole()
    {
        Cheat("MailFlood", "30");
        // The flood brings 30 single mails, each a group of its own, and 30 gather reports that
        // share one stack: 30 + 1 = 31.
        Until(() => Groups(Report).Count == 31);
        var reports = Mails.GetMailsOfCategory(Report);
        // Only the client forgets these mails. The realm still has them, and its login sends the
        // first page again.
        reports.RemoveMailsOfContentsType(Kind.GatherReport);
        reports.RemoveMailsOfContentsType(Kind.ActionPointReturn);
        InRealm(Realm!.Mail.Login);
        Read(Report, Kind.GatherReport);
        Runtime.Step(5);
        // The first page holds 20 of each sort: 20 single groups and one stack make 21, and the
        // stack counts 20 of its 30 reports.
        Assert.Equal((21, 20), (Groups(Report).Count, GroupOf(Report, Kind.GatherReport)!.Count));

        // Zero puts the view at the end of the opened stack, which asks for the 10 reports still
        // missing.
        Seen("reader")!.Find<ScrollView>()!.Place = Vector2.Zero;
        Until(() => GroupOf(Report, Kind.GatherReport)!.Count == 30);
        // The end of the list brings the other 10 single mails: 20 + 10 + 1 = 31.
        Seen("mails")!.Find<ScrollView>()!.Place = Vector2.Zero;
        Until(() => Groups(Report).Count == 31);
        Press("delete");
        Until(() => GroupOf(Report, Kind.GatherReport) is null);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Older_mails_that_the_server_refuses_are_asked_for_once_until_the_mailbox_opens_again()
    {
        var asked = 0;
        // Counts the requests for older single mails and refuses each of them; everything else
        // goes on to the realm.
        Realm!.Requests.Catch = (player, message) =>
        {
            if (message is not CS_MAIL_LOAD_MORE_NONSTACK)
                return false;
            asked++;
            player.Send(new SC_MAIL_LOAD_MORE { result = EResultCS.FailedUnknownReason, mails = [] });
            return true;
        };
        Cheat("MailSamples");
        AskThreeTimes();
        Assert.Equal(1, asked);
        // Clears the memory of the refusal, so the next three calls send one more request and the
        // count goes from 1 to 2.
        Mails.ForgetRefusedRequests();
        AskThreeTimes();
        Assert.Equal(2, asked);
        Errors();

        void AskThreeTimes()
        {
            for (var i = 0; i < 3; i++)
            {
                var request = Mails.RequestForMoreMails(Report);
                // Each call must end before the next begins. Otherwise a request still running,
                // not the remembered refusal, could be what holds back the others.
                Until(() => request.IsCompleted);
            }
        }
    }

    [Fact]
    public void Who_deletes_until_the_list_fits_its_view_still_comes_to_the_older_mails()
    {
        Cheat("MailFlood", "30");
        Until(() => Groups(Report).Count == 31);
        Mails.GetMailsOfCategory(Report).RemoveMailsOfContentsType(Kind.ActionPointReturn);
        InRealm(Realm!.Mail.Login);
        Read(Report, Kind.GatherReport);
        var newest = Groups(Report).FindAll(static group => !group.IsStackable);
        Assert.Equal(20, newest.Count);
        // Two single mails and the stack remain, too few to scroll, so reaching the end by hand
        // cannot load the rest.
        foreach (var group in newest[..18])
        {
            var deletion = Mails.DeleteMail(Report, group.LatestMailId, showToastMessage: false);
            Until(() => deletion.IsCompleted);
        }
        Runtime.Run(3, 0.05);
        // The 10 older mails have come without scrolling: 2 + 10 + 1 = 13.
        Assert.Equal(13, Groups(Report).Count);
    }

    [Fact]
    public void What_has_been_announced_is_not_announced_at_the_next_login()
    {
        // A message still showing from the start of the game would be mistaken for the
        // announcement of mail 901.
        Until(static () => !UIManager.Instance.HasOpened<UIToastMessage>());
        Tell(901);
        Until(UIManager.Instance.HasOpened<UIToastMessage>);
        Until(static () => !UIManager.Instance.HasOpened<UIToastMessage>());
        Tell(902);
        Until(UIManager.Instance.HasOpened<UIToastMessage>);
        Until(static () => !UIManager.Instance.HasOpened<UIToastMessage>());
        // Both ids come again in one list, as at a login. Each was announced separately, so
        // remembering only the latest would not do.
        Tell(901, 902);
        // That nothing appears cannot be waited for, so a fixed second must pass.
        Runtime.Run(1, 0.05);
        Assert.False(UIManager.Instance.HasOpened<UIToastMessage>());

        // Hands the list to the client directly; the realm knows nothing of these ids.
        static void Tell(params long[] ids) =>
            Mails.OnSC_MAIL_LIST(
                new SC_MAIL_LIST
                {
                    loadedMails =
                    [
                        .. ids.Select(static id => new MailData
                        {
                            mailId = id,
                            category = Report,
                            contentsType = Kind.FailReportScout,
                            contents = "{}",
                            sendTime = TimeUtil.Now,
                        }),
                    ],
                }
            );
    }

    [Fact]
    public void A_lost_document_says_so_and_can_be_tried_again()
    {
        global::Realm.MailPapers papers = new();
        var summary = new PersonalMailSchema { title = "Late", detailUrl = $"{papers.FolderAddress()}/late.json" };
        // The JSON breaks off in the middle, so the document is found but cannot be read.
        papers.Documents["late.json"] = "{ half a";
        InRealm(player => Realm!.Mail.Send(player, Alliance, Kind.AllianceMessage, summary, papers: papers));
        var mail = Read(Alliance, Kind.AllianceMessage);
        Until(() => Seen("failed") is not null);

        // Puts a whole document under the same name, so the unchanged address in the mail leads to
        // it on the next try.
        InRealm(_ => papers.Add("late.json", new PersonalMailDetailSchema { mainText = "Here at last" }));
        Press("retry");
        Until(() => Seen("MailTextBody")!.FindAllBelow<Label>().Exists(static label => label.Text == "Here at last"));
        // `mail` was taken before the retry: the same object must recover, not a new one in its
        // place.
        Assert.Equal(EMailDetailState.Loaded, mail.DetailState);
    }

    /// <summary>
    /// A local file, a host outside and an empty address: each request must complete as failed and
    /// not hang or throw.
    /// </summary>
    [Theory]
    [InlineData("file:///etc/hostname")]
    [InlineData("http://example.invalid/letter.json")]
    [InlineData("")]
    public void Documents_come_only_over_private_roads(string address)
    {
        var request = AzureBlobManager.Instance.RequestData(address);
        Until(() => request.IsCompleted);
        Assert.Equal(EAzureRequestResult.EFailed, request.Result);
    }

    [Fact]
    public void A_bad_or_repeated_mail_spoils_no_other_and_an_old_one_goes()
    {
        MailData Record(long id, Kind kind, string contents, int daysOld = 0) =>
            new()
            {
                mailId = id,
                category = Report,
                contentsType = kind,
                contents = contents,
                sendTime = TimeUtil.Now.AddDays(-daysOld),
            };
        // One list mixes contents that are no JSON, an unknown kind, a mail 8 days old, null
        // fields and an id that comes twice, so that one bad record could spoil its neighbours.
        Mails.OnSC_MAIL_LIST(
            new SC_MAIL_LIST
            {
                loadedMails =
                [
                    Record(901, Kind.BattleReport, "no JSON"),
                    Record(902, (Kind)999, "{}"),
                    Record(903, Kind.FailReportAttack, "{}", daysOld: 8),
                    Record(904, Kind.PersonalUserMessage, """{"receivers":[null],"title":null}"""),
                    Record(905, Kind.FailReportScout, "{}"),
                    Record(905, Kind.FailReportScout, """{"targetName":"<color=#f00>{0}"}"""),
                ],
            }
        );
        // Only the unknown kind, 902, is dropped, and 905 appears once. The order follows the ids
        // and not the time of sending, as 903 is the oldest yet stands before 901.
        Assert.Equal([905, 904, 903, 901], Groups(Report).ConvertAll(static group => group.LatestMailId));
        // The name comes from the second record of 905, so the later one wins. Its markup and
        // braces must show as plain text.
        Assert.StartsWith(Markup.Literal("<color=#f00>{0}"), TextOf(Groups(Report)[0].RawMails[0], EMailCommonPropertyID.SecondTitle));
        // The old mail 903 is listed at first and removed a little later, which leaves three
        // groups.
        Until(() => Groups(Report).Count == 3);
        // The mails with unreadable or null contents must still open.
        Read(Report, Kind.BattleReport);
        Read(Report, Kind.PersonalUserMessage);
    }

    [Fact]
    public void A_fight_and_a_gathering_each_bring_their_report()
    {
        var monster = Nearest<FieldObjectNpcTroop>(static one => one.GetLevel() == 1);
        // Noted before the fight, as the number of soldiers falls with it. Twice as many are sent
        // so that the player wins.
        var strength = monster.CurSoldierAmount;
        Send(monster, 2 * strength);
        Await(() => GroupOf(Report, Kind.BattleReport) is not null);
        var fight = ((BattleReportMailData)Read(Report, Kind.BattleReport)).DetailData!.localSummaryLogs.Single();
        var me = fight.me;
        Assert.Equal((EBattleResult.Win, strength, 0), (me.result, fight.opponent.dead, fight.opponent.end));
        // The player's losses must add up: those at the start and the healed, less the dead and
        // both sorts of wounded, are those at the end.
        Assert.Equal(me.end, me.start + me.heal - me.dead - me.heavyDamaged - me.slightDamaged);
        Assert.NotEmpty(BattleEngagement.GetName(fight.opponent)!);
        Assert.NotNull(BattleEngagement.GetPortrait(fight.opponent));
        Until(() => Seen("exp") is not null && Seen("MailIcon") is not null);
        Press("troops");
        Until(() => Seen("MailTroopLine") is not null);

        UIManager.Instance.ClosePopupAll();
        Send(Nearest<FieldObjectGatherable>(static one => one is { CanGather: true, GatherObjectType: EGatherObjectType.Plantation }), 5);
        Await(() => GroupOf(Report, Kind.GatherReport) is not null);
        Assert.True(((GatherReportMailData)Read(Report, Kind.GatherReport)).SummaryData!.amount > 0);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_discovery_lifts_its_fog_and_a_memorial_is_used_up()
    {
        Cheat("MailSamples");
        Press("openMail");
        Until(() => Seen("MailPopup") is not null);
        Read(Report, Kind.Memorial);
        Press("find");
        // Finding the place uses up the memorial's mail and closes the mailbox, so that the map
        // can be seen.
        Until(() => GroupOf(Report, Kind.Memorial) is null && Seen("MailPopup") is null);

        // Kept before the press, since the check of the fog needs the place that the mail names.
        var found = ((FindOccupiedMailData)Read(Report, Kind.FindOccupied)).SummaryData!;
        // Until the camera has reached the memorial, touches do nothing.
        Until(() => !UIManager.Instance.InputBlockReasons.Any());
        Press("find");
        Until(() => !UIDiscoverOccupiedBuildingItemBase.HasFogAround(found));
        Until(() => !UIManager.Instance.InputBlockReasons.Any());
        Assert.Equal("", Errors());
    }

    [Fact]
    public void An_invitation_is_declined_or_joins_the_alliance()
    {
        // The player has to be without an alliance before an invitation can be accepted. The mail
        // about the exclusion shows that the client has heard of it.
        InRealm(player =>
            Realm!
                .Feature<global::Realm.AllianceFeature>()
                .Leave(
                    Realm.Feature<global::Realm.AllianceFeature>().Of(player)!,
                    player.CharacterId,
                    new(player.CharacterId, EAllianceKickReason.AllianceKickReason1)
                )
        );
        Until(() => GroupOf(Alliance, Kind.AllianceKick) is not null);
        Cheat("MailInvite");
        var first = Read(Alliance, Kind.InviteAlliance);
        Press("decline");
        Until(() => first.InteractState == InteractedState.Reject && Seen("accept") is null);

        Cheat("MailInvite");
        // The declined invitation may still be the group's latest. Without this wait, Read could
        // open it again, where there is nothing left to accept.
        Until(() => GroupOf(Alliance, Kind.InviteAlliance)!.LatestMailId != first.MailId);
        Read(Alliance, Kind.InviteAlliance);
        Press("accept");
        Until(() => AllianceManager.Instance.IsJoined && Groups(Alliance)[0].MailContentsType == Kind.AllianceJoin);
    }
}
