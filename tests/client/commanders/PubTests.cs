/*
 * Opens chests in the pub and checks keys, gems, free chests, stamps and the order of rewards.
 * Tests of the screen begin with EnterPub, which sets the `_pub` that SeeRewards watches, then use
 * Tap to press a button of one chest and wait for the opening to end. Tests of the realm's rules
 * call Buy, which sends the request without the screen and returns the reply's result. The others
 * feed the client chest data, read the page of odds or call the merging of rewards directly.
 */
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests the pub's free and paid chests, and the stamps that they give.</summary>
public sealed class PubTests : StageTest
{
    private const string SilverKey = "Material_SilverKey";
    private const string GoldKey = "Material_GoldenKey";

    private UIPubScene _pub = null!;

    private static PubManager.ChestInfo Silver => PubManager.Instance.GetOrCreateChestInfo(EChestType.SilverChest);

    private void EnterPub()
    {
        Begin();
        UISceneManager.Instance.OpenScene("Pub");
        _pub = Arrive<UIPubScene>();
    }

    /// <summary>
    /// The same button names occur under each chest and under "Again", so the button is looked up
    /// below the given chest. It may be there but hidden, which the assert rules out before the
    /// tap.
    /// </summary>
    private void Tap(string chest, string button)
    {
        Runtime.Run(0.5, 0.1);
        var way = Seen(chest)!.ChildAt($"Ways/{button}")!;
        Assert.True(way.ActiveInTree);
        Fingers.Tap(way);
        Runtime.Step(3);
    }

    // Closes the introduction of a new commander, whom any chest may hold.
    private void SeeRewards() =>
        Until(() =>
        {
            // Called at each poll, because several new commanders may be introduced one after
            // another before the opening ends.
            Introduction?.Close();
            return !_pub.IsOpenInProgress;
        });

    private EResultCS Buy(EChestType type, long count, bool byFree = false, bool byGem = false) =>
        Ask<SC_PUB_CHEST_BUY>(
            new CS_PUB_CHEST_BUY
            {
                type = type,
                count = count,
                byFree = byFree,
                byGem = byGem,
            },
            reply => reply.result
        );

    [Fact]
    public void A_free_chest_cannot_be_left_halfway_and_comes_back_by_itself_whatever_is_paid_meanwhile()
    {
        EnterPub();
        Assert.True(IsWritten("5 / 5"));
        Tap("SilverChest", "OpenFree");
        // Escape comes in the middle of the opening. Still being in the pub, with one of the five
        // free chests used, shows that it neither left nor cancelled anything.
        Keys.Back.Raise();
        SeeRewards();
        Assert.Equal(("Pub", 4), (SceneId, Silver.FreePurchasableCount));

        // Notes when the next free chest comes, because a chest paid with a key must not move that
        // time.
        var (keys, freeAt) = (Owned(SilverKey), Silver.FreePurchasableTime);
        Tap("Again", "OpenOne");
        SeeRewards();
        Assert.Equal((keys - 1, freeAt), (Owned(SilverKey), Silver.FreePurchasableTime));
        // Long enough for the next free chest to come. Its button has to return while the result
        // of the paid chest is still on the screen, without a tap.
        Runtime.Run(301, 1);
        Assert.True(Seen("Again")!.ChildAt("Ways/OpenFree")!.Active);
        Press("Confirm");
        Assert.True(IsWritten("4 / 5"));
    }

    [Fact]
    public void The_balloon_goes_with_the_free_chests_and_the_realm_refuses_what_is_not_offered()
    {
        Begin();
        var pub = VillageManager.Instance.GetMyBuilding(EBuildingType.Pub)!;
        Assert.Equal("RecruitBtn", BuildingPromotion.Of(pub)?.TextId);
        // The balloon stays as long as either chest is free, so both free ones have to be taken
        // before it goes.
        Assert.Equal(EResultCS.Success, Buy(EChestType.GoldChest, 1, byFree: true));
        Assert.Equal(EResultCS.Success, Buy(EChestType.SilverChest, 1, byFree: true));
        Assert.Null(BuildingPromotion.Of(pub));
        // The free chests have just been used, gems are refused for two silver chests, and counts
        // of 0 and 11 lie outside what can be bought at once. The last request names no chest that
        // can be opened.
        Assert.All(
            [
                Buy(EChestType.GoldChest, 1, byFree: true),
                Buy(EChestType.SilverChest, 1, byFree: true),
                Buy(EChestType.SilverChest, 2, byGem: true),
                Buy(EChestType.SilverChest, 0),
                Buy(EChestType.SilverChest, 11),
                Buy(EChestType.Count, 1),
            ],
            result => Assert.Equal(EResultCS.FailedChestBuyInvalidInput, result)
        );
    }

    [Fact]
    public void Free_silver_chests_of_an_earlier_day_do_not_count()
    {
        Begin();
        // Hands the message to the client as if the realm had sent it, so that the time of the
        // last purchase can be chosen freely.
        void Tell(DateTime last) =>
            PubManager.Instance.OnChestInfo(
                new SC_PUB_CHEST_INFO
                {
                    infos =
                    [
                        new PubChestInfo
                        {
                            type = EChestType.SilverChest,
                            todayBuyCount = 5,
                            lastBuyTime = last,
                        },
                    ],
                }
            );
        // The game starts at noon, so an hour ago is the same day: all five are used up, and there
        // is no wait for another. Thirteen hours ago is about 23:00 on the day before, so the five
        // count as unused again.
        Tell(TimeUtil.Now.AddHours(-1));
        Assert.Equal((false, false), (Silver.IsFree, Silver.IsCooling));
        Tell(TimeUtil.Now.AddHours(-13));
        Assert.Equal((true, 5), (Silver.IsFree, Silver.FreePurchasableCount));
    }

    [Fact]
    public void Without_a_key_gems_pay_after_a_question_and_a_refusal_locks_nothing()
    {
        EnterPub();
        // Uses up the free gold chest first, so that the screen offers the paid way.
        Buy(EChestType.GoldChest, 1, byFree: true);
        TakeAway(GoldKey);
        var gems = Gems;
        Tap("GoldChest", "OpenOne");
        Until(() => Told == "UIStuffUseNoticePopup");
        Press("button1");
        SeeRewards();
        // The price in gems is that of one key in the store.
        Assert.Equal(gems - DataContext.Tables.StoreNormal.GetDataNode(GoldKey)!.CostNode.StuffAmount, Gems);

        Cheat("ItemCreate", $"{GoldKey} 1");
        // The client has just been given a key, and the realm now loses it without telling. The
        // client therefore asks to pay with the key and is refused.
        TakeAway(GoldKey, quietly: true);
        Tap("Again", "OpenOne");
        Runtime.Run(1, 0.1);
        Errors();
        Assert.False(_pub.IsOpenInProgress);
        Assert.NotNull(Seen("Confirm"));
    }

    [Fact]
    public void Ten_silver_chests_come_in_one_popup_and_their_stamps_pay_by_themselves()
    {
        EnterPub();
        Buy(EChestType.SilverChest, 1, byFree: true);
        var keys = Owned(SilverKey);
        Tap("SilverChest", "OpenMany");
        Press("button1");
        Until(() => Told == "UIPubRewardPopup");
        Press("take");
        // Nothing was pressed to claim these stamps: their popup follows the rewards of the ten
        // chests by itself.
        Until(() => Told == "UIMileageRewardPopup");
        Runtime.Run(0.5, 0.1);
        Press("take");
        Until(() => Seen("SilverChest") is not null && !_pub.IsOpenInProgress);
        Assert.Equal(keys - 10, Owned(SilverKey));
    }

    [Fact]
    public void Full_stamps_give_the_reward_that_was_shown()
    {
        EnterPub();
        Press("Claim");
        Until(() => IsWritten("Not enough stamps"));
        // The 26 stamps and one from the gold chest make 27. The reward costs 20, which leaves the
        // 7/20 read at the end.
        Cheat("PointCreate", "HighPubMileage 26");
        Buy(EChestType.GoldChest, 1);
        // Read before the claim, since the pub may move on to the next reward afterwards. The
        // amount owned is read after the chest was bought, so that its contents don't count as
        // part of the reward.
        var promised = StuffUtil.ToParam(PubManager.Instance.GetMileageData(EChestType.GoldChest)!.StuffData);
        var before = Owned(promised.Id);
        Press("Claim");
        Until(() => Told == "UIGetMileageRewardEffectPopup");
        Assert.Equal(promised.Id, UIManager.Instance.GetLastOpenedPopup()!.Owner.FindBelow<UIStuffIcon>()!.StuffId);
        Assert.Equal(before + promised.Amount, Owned(promised.Id));
        Assert.True(IsWritten("7/20"));
    }

    [Fact]
    public async Task The_odds_of_each_chest_add_up()
    {
        Begin();
        using var web = new HttpClient();
        var page = Task.Run(() => web.GetStringAsync($"http://127.0.0.1:{Realm!.ConfigPort}/pub/odds/en"));
        // Gives the page at most 30 seconds, so that a realm that doesn't answer fails the test
        // instead of hanging it.
        Assert.True(SpinWait.SpinUntil(() => page.IsCompleted, TimeSpan.FromSeconds(30)));
        Assert.Contains("Gold Chest", await page);
        Assert.DoesNotContain("Name_", await page);
        // Collects each percentage on the page. Two chests of 100 percent make 200, and half a
        // percent is allowed for rounding. The fixed culture reads the point as a decimal point on
        // any machine.
        var chances = System.Text.RegularExpressions.Regex.Matches(await page, @"([\d.]+) %");
        Assert.Equal(200, chances.Sum(one => double.Parse(one.Groups[1].Value, System.Globalization.CultureInfo.InvariantCulture)), 0.5);
    }

    [Fact]
    public void Many_rewards_are_merged_with_the_rarest_commander_first()
    {
        Begin();
        static StuffData Of(EStuffType type, string id, long amount = 1) =>
            StuffData.Of(type, StuffUtil.GetTemplateIdFromId(type, id), amount);
        var merged = UIPubRewardPopup.Merge([
            Of(EStuffType.Currency, "Food", 5),
            Of(EStuffType.Item, GoldKey),
            Of(EStuffType.Commander, "Sylva"),
            Of(EStuffType.Item, GoldKey, 3),
            Of(EStuffType.Commander, "Devran"),
        ]);
        // The keys 1 and 3 become one entry of 4. Commanders come first, with Devran ahead of
        // Sylva although she was given earlier, and Food comes last although it was given first.
        Assert.Equal([("Devran", 1L), ("Sylva", 1), (GoldKey, 4), ("Food", 5)], merged.Select(one => (one.Id, one.Amount)));
        // The function tells which commanders count as doubles: with nobody there is none, and
        // with Sylva alone there is one.
        Assert.False(UIPubRewardPopup.HasDouble(merged, _ => false));
        Assert.True(UIPubRewardPopup.HasDouble(merged, id => id == "Sylva"));
    }
}
