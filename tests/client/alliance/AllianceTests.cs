/*
 * Checks how the client's alliance follows changes that the player did not make: removal, helping
 * neighbours, offers, expiring gifts and new goods. The constructor starts the game and a realm
 * and enters it, so a test begins as a member and leaves the alliance by a cheat where it needs
 * to. Changes are made on the server through cheats and `InRealm`, then frames run, and the test
 * reads `AllianceManager` and `Told`, which names the open window. Two tests need no such change
 * and hand their data straight to the gift lists or the search.
 */
using Engine;
using NetworkMessage;
using Xunit;
using static Verdanth.AllianceGiftLists;

namespace Verdanth.Tests;

/// <summary>
/// Tests what happens to the player's alliance with time and through other members. `AlliancePlayTests` tests its windows.
/// </summary>
public sealed class AllianceTests : BootTest
{
    private static AllianceManager Alliance => AllianceManager.Instance;
    /// <summary>
    /// The setting is in milliseconds, so 90000 gives 90 seconds.
    /// </summary>
    private static int SecondsBetweenOffers => EAllianceSetting.AllianceRecommandTimer.GetNodeValue() / 1000;

    protected override bool Grown => true;

    /// <summary>
    /// The test framework makes a new instance for each test, so none inherits the alliance that
    /// another has changed.
    /// </summary>
    public AllianceTests()
    {
        StartGame();
        StartRealm();
        Enter();
    }

    [Fact]
    public void Removal_while_a_request_is_out_leaves_a_clean_main_screen_and_nothing_of_the_alliance()
    {
        Cheat("AllianceAskHelp", "2");
        Cheat("AllianceGift", "1 2");
        // Found before the removal, because afterwards no city would count as an ally any more.
        var ally = FieldObjectContextManager
            .Instance.FieldObjects.OfType<FieldObjectCity>()
            .First(static city => city.GetRelationship() == ERelationship.Ally)!;
        var recoloured = false;
        ally.OnRelationShipChanged.Listen(_ => recoloured = true);
        Press("alliance");
        Press("Research");
        Until(() => Told == "UIAllianceResearchTreePopup");
        // Removes the player at the moment the request arrives, so the answer meets a client that
        // is no longer in the alliance.
        Realm!.Requests.Catch = (player, message) =>
        {
            if (message is CS_ALLIANCE_CURRENCY_SYNC)
                Realm.Cheats.Run(player, "AllianceLeave", "");
            return false;
        };
        Press("Alliance_Hammers");
        Runtime.Run(1);

        Assert.Equal(("", false, true), (Told, Alliance.IsJoined, recoloured));
        Assert.NotEqual(ERelationship.Ally, ally.GetRelationship());
        // Neither count can be negative, so a sum of 0 means that both are gone.
        Assert.Equal(
            0,
            Alliance.SupportSystem.RegisteredSupportCount.Value + Alliance.Gift.GiftLists.ReceiveableGiftCount(EAllianceGiftType.Normal)
        );
        Assert.Equal(
            0,
            StatManager.Instance.GetStatIntValue("AllianceMemberLimit_Up")
                + StuffUtil.GetAmount(EStuffType.AllianceCurrency, "AllianceFood")
        );
        Assert.Empty(Alliance.MemberCities);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Neighbours_help_within_a_minute()
    {
        var academy = ResearchManager.Instance;
        academy.StartUpgrade(academy.GetFirstResearchable()!, instant: false).Forget();
        Until(() => academy.IsRunning);
        var job = academy.RunningTimeJob!;
        Assert.Equal(10, MyCharacterContextManager.Instance.GetResourceAmount(EPointType.CureSupportPoint));
        Alliance.SupportSystem.SupportRegister(job.JobId).Forget();
        Runtime.Run(45, 1);
        var share = job.Duration.Value * EAllianceSetting.AllySupport_SupportRate.GetNodeValue() / 100;
        // Each helper takes off a share of the duration, but no less than the minimum. With 1000
        // seconds, a rate of 1 and a minimum of 60, that is 60 and not 10.
        var each = Math.Max(share, EAllianceSetting.AllySupport_MinimumTime.GetNodeValue() / 1000);
        // The player does not help himself, so 5 members give 4 helps, and together they cannot
        // take off more than the whole duration.
        Assert.Equal(Math.Min(job.Duration.Value, each * (Alliance.Info.MemberCount - 1)), job.SupportTimeReduced);
    }

    [Fact]
    public void A_player_without_an_alliance_is_offered_three_different_ones_and_joins_from_an_offer()
    {
        Cheat("AllianceLeave");
        Cheat("MailInvite");
        var inviting = 0L;
        InRealm(player => inviting = player.Part<global::Realm.Mailbox>().Mails[^1].senderId);
        HashSet<long> offered = [];
        for (var offer = 0; offer < 3; offer++)
        {
            // `Add` returns false for an alliance that was offered before, so this also proves
            // that the three differ.
            Assert.True(offered.Add(AwaitOffer()));
            // Already true in the first round, so the alliance that sent the invitation must be
            // the first one offered.
            Assert.Contains(inviting, offered);
            Press("button3");
        }
        // After three refusals no further offer may come, even when more than the usual time goes
        // by.
        Runtime.Run(SecondsBetweenOffers + 100, 20);
        Assert.Equal("", Told);

        Alliance.ActiveAllianceRecommendSystem(EAllianceRecommendActiveReason.TempleLevelUp);
        var last = AwaitOffer();
        Press("button1");
        Until(() => Told == "UIAllianceMainPopup");
        Assert.Equal((last, true), (Alliance.Info.Id, offered.Add(last)));

        // Stops 20 seconds before the offer is due to show that it does not come early, then
        // crosses that moment in steps of one second.
        long AwaitOffer()
        {
            Runtime.Run(SecondsBetweenOffers - 20, 20);
            Assert.Equal("", Told);
            Runtime.Run(40, 1);
            Until(() => Told == "UIAllianceRecommendPopup");
            return UIManager.Instance.GetOpenedUI<UIAllianceRecommendPopup>()!.AllianceData!.allianceId;
        }
    }

    [Fact]
    public void Offers_begin_with_the_end_of_the_tutorial_and_a_refused_one_is_replaced_at_once()
    {
        var alliances = Realm!.Feature<global::Realm.AllianceFeature>();
        ForcedTutorialManager.Instance.Force = true;
        Cheat("AllianceLeave");
        Alliance.ActiveAllianceRecommendSystem(EAllianceRecommendActiveReason.TempleLevelUp);
        ForcedTutorialManager.Instance.Force = false;
        // Time for two offers passes, but what happened during the tutorial must not have started
        // them.
        Runtime.Run(2 * SecondsBetweenOffers + 100, 20);
        Assert.Equal("", Told);

        Alliance.ActiveAllianceRecommendSystem(EAllianceRecommendActiveReason.TutorialDone);
        Runtime.Run(SecondsBetweenOffers - 20, 20);
        Runtime.Run(40, 1);
        for (var offer = 0; offer < 4; offer++)
        {
            // Only the first offer waits for a quiet moment.
            Until(() => Told == "UIAllianceRecommendPopup", seconds: offer == 0 ? 30 : 5);
            var id = UIManager.Instance.GetOpenedUI<UIAllianceRecommendPopup>()!.AllianceData!.allianceId;
            // The first three alliances are disbanded while their offers are open, so joining
            // fails and another offer must follow. The fourth still exists and takes the player
            // in.
            if (offer < 3)
                InRealm(_ => alliances.Disband(alliances.Find(id)!));
            Press("button1");
        }
        Until(() => Told == "UIAllianceMainPopup");
        Errors();
    }

    [Fact]
    public void Who_is_accepted_while_founding_an_alliance_is_told_so()
    {
        Cheat("AllianceLeave");
        Until(() => !Alliance.IsJoined);
        UIAllianceSettingPopup.Open(UIAllianceSettingPopup.ESettingType.Create).Forget();
        Until(() => Told == "UIAllianceCreatePopup");
        UIAllianceChangePopup.Open(UIAllianceChangePopup.EType.Name, "", isPaid: false, static _ => { });
        Until(() => Told == "UIAllianceNameChangePopup");
        // The acceptance arrives while both windows for founding an alliance are open, and must
        // replace them.
        Cheat("AllianceJoin");
        Until(() => Told == "UIAllianceAcceptedPopup");
        Press("button1");
        Until(() => Told == "UIAllianceMainPopup");
        Press("close");
        // Nothing may be left of the founding windows underneath.
        Until(() => Told == "");
    }

    [Fact]
    public void Settings_leave_alone_what_somebody_else_has_changed_meanwhile()
    {
        Cheat("AllianceRank", "Leader");
        Until(static () => Alliance.May(EAllianceAuthority.AllianceProfileEdit));
        var entry = Alliance.Info.JoinType;
        UIAllianceSettingPopup.Open(UIAllianceSettingPopup.ESettingType.Setting).Forget();
        Until(() => Told == "UIAllianceSettingPopup");
        // Changed after the settings were opened, so the window still holds the old notice.
        // Applying must send only the entry rule that was changed in it.
        Alliance.RequestModifyNotice("Tea at five").Forget();
        Until(static () => Alliance.Info.Notice == "Tea at five");
        Press("ChangeEntry");
        Press("ApplySettings");
        Until(() => Told == "");
        Assert.Equal(("Tea at five", false), (Alliance.Info.Notice, Alliance.Info.JoinType == entry));
    }

    [Fact]
    public void Gifts_expire_and_go_by_themselves()
    {
        var lists = Alliance.Gift.GiftLists;
        var day = TimeSpan.FromDays(1);
        var soon = TimeSpan.FromSeconds(5);
        lists.OnSC_ALLIANCE_GIFT_SYNC_DATA(
            [
                Gift(1, TimeSpan.Zero, isReceived: true),
                Gift(2, day - soon),
                Gift(3, 2 * day - soon),
                Gift(4, day / 2),
                Gift(5, TimeSpan.Zero),
                Gift(6, TimeSpan.Zero, template: 99),
            ],
            init: true
        );
        // Gifts that can be taken come first, the newest ahead. Gift 3 is over a day old and so
        // has expired, gift 1 is received and comes last, and gift 6 has an unknown template and
        // is left out.
        Assert.Equal([5, 4, 2, 3, 1], lists.Gifts(EAllianceGiftType.Normal).ConvertAll(static gift => gift.ObjectId));
        // Six seconds carry gift 2 past one day, so it expires, and gift 3 past two days, so it
        // disappears.
        Runtime.Run(6);
        Assert.Equal(
            [(5, GiftState.Receiveable), (4, GiftState.Receiveable), (2, GiftState.Expired), (1, GiftState.Received)],
            lists.Gifts(EAllianceGiftType.Normal).ConvertAll(static gift => (gift.ObjectId, gift.State))
        );

        static AllianceGiftData Gift(long id, TimeSpan age, bool isReceived = false, int template = 1) =>
            new()
            {
                id = id,
                stuffTemplateId = template,
                createTime = TimeUtil.Now - age,
                isReceived = isReceived,
            };
    }

    [Fact]
    public void The_list_leaves_out_the_full_and_a_search_puts_the_closest_match_first()
    {
        AllianceListingViewData[] all =
        [
            Entry("AAA", "the oaks", 9),
            Entry("OAK", "Acorns", 1),
            Entry("BBB", "Oak Hall", 2),
            Entry("CCC", "Elms", 99, members: 30),
        ];
        // Ordered by power: 9, 2, 1. The strongest of all is missing because its 30 places are
        // taken.
        Assert.Equal(["AAA", "BBB", "OAK"], AllianceSearch.Recommend(all).ConvertAll(static one => one.allianceInitial));
        // A name that begins with the word comes first, then matching initials, then a name that
        // only contains it, although that alliance is the strongest.
        Assert.Equal(["BBB", "OAK", "AAA"], AllianceSearch.Find(all, "Oak").ConvertAll(static one => one.allianceInitial));
        Assert.False(AllianceSearch.IsLegal("Oa"));

        static AllianceListingViewData Entry(string initial, string name, long power, short members = 5) =>
            new()
            {
                allianceInitial = initial,
                allianceName = name,
                godPower = power,
                memberCount = members,
                maxMemberCount = 30,
            };
    }

    [Fact]
    public void Only_goods_that_have_grown_are_new_after_a_restart()
    {
        Assert.Equal(5, Alliance.HasReddotStoreNewGoods());
        InRealm(player => Realm!.Feature<global::Realm.TreasuryFeature>().Stock(Realm.Alliances.Of(player)!, player.CharacterId, 1, 1));
        // Closing the store marks the present goods as seen, including the one just stocked.
        Alliance.CloseAllianceStorePopup();
        // Grows after the store was closed, so it alone must be new once the game has started
        // again.
        InRealm(player => Realm!.Alliances.Of(player)!.Goods[3]++);
        GameStarter.FlushGameState(FlushGameStateParam.Restart()).Forget();
        Runtime.Run(1);
        Enter();
        Assert.Equal(3, Assert.Single(Alliance.StoreGoodsList, static goods => goods.IsNew).TemplateId);
    }
}
