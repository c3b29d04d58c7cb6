/*
 * Plays a grown city through the client's own windows and compares what the player sees with what
 * the realm holds. Every test calls Begin first. After that, InRealm and Cheat change the player's
 * state in the realm, Press and Open work the windows, and Pass, PassMidnight and Sleep move the
 * clock. Until and Settle stand between an action and its asserts where the result comes some
 * frames later. Windows and managers are reached through shared instances, so a popup left open
 * would also be the one the next step reads.
 */
using Engine;
using NetworkMessage;
using Realm;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests events that need a grown city: the chronicle, the attendance book and the statue's gifts.</summary>
public sealed class GrownCalendarTests : CalendarTest
{
    protected override bool Grown => true;

    /// <summary>
    /// Read from the manager at each use, so that asserts after a midnight or a new login do not
    /// look at an instance kept from before.
    /// </summary>
    private static AccessTimeReward Gifts => MyCharacterContextManager.Instance.AccessTimeReward;
    /// <summary>
    /// Counts the active stamps in the popup opened last, so the book must be open: without a popup
    /// this throws instead of giving zero.
    /// </summary>
    private static int Stamps =>
        UIManager.Instance.GetLastOpenedPopup()!.FindAllBelow<UIORVEKButton>().Count(one => one is { Name: "Stamp", IsActive: true });

    [Fact]
    public void Nests_and_minutes_of_building_open_boxes_that_are_mailed_once()
    {
        Begin();
        InRealm(player => Realm!.Raise(player, DeedKind.Beaten, subject: nameof(EFieldObjectType.MonsterNest), level: 10));
        // The 200 appears below as "3 min", which fits seconds cut to whole minutes: 200 / 60 = 3,
        // with 20 left over.
        InRealm(player => Realm!.Feature<FlagEventFeature>().CountWork(player, 200));
        Open("NestHunt");
        AssertWritten("Alliance points: 100");
        Open("FlagDay");
        AssertWritten("My building time: 3 min");
        Press("ShutBox");
        Press("EventRanking");
        Open("NestHunt");
        // The window was opened a second time just before, so a box mailed again on opening would
        // push the count above three.
        Assert.Equal(1 + 2, MailsOf(EMailContentsType.AllianceEventPointReward));

        Cheat("AllianceLeave");
        Open("FlagDay");
        AssertWritten("You are in no alliance");
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Merchants_and_offers_whose_time_ends_while_the_machine_sleeps_are_gone_then()
    {
        Begin();
        InRealm(player => player.Part<Purchases>().HasFirstPurchaseGift = true);
        InRealm(player => Realm!.Raise(player, DeedKind.Researched, 15));
        Cheat("SpecialShopOpen");
        // The offer opens by itself only after another window has closed.
        UIManager.Instance.OpenPopupAsync("UIGameSettingPopup");
        Press("close");
        Until(() => Told == "UICRMPackagePopup");
        CameraManager.Instance.FocusTo(VillageManager.Instance.GetMyBuilding(EBuildingType.SpecialShop)!).Forget();
        // The balloon must be seen once here, or its absence after the sleep would prove nothing.
        Until(() => Seen("MerchantsBalloon") is not null);
        Pass(TimeSpan.FromHours(2.5));
        Assert.Equal((null, null, ""), (Seen("MerchantsBalloon"), Seen("ScholarOffer"), Told));
    }

    [Fact]
    public void A_task_of_building_leads_past_the_buildings_that_have_one_level_only()
    {
        Begin();
        // A building that offers no upgrade would stay the lowest for good, and a task leading to
        // it could not be done.
        Assert.True(ConstructionManager.Instance.FindLowestLevelBuilding()!.OffersUpgrade);
    }

    [Fact]
    public void A_won_stage_is_claimed_and_a_later_one_lifts_the_fog()
    {
        Begin();
        var chronicle = ChronicleManager.Instance;
        Assert.Equal((2, 1), (chronicle.ChronicleData!.currentStageNumber, chronicle.Reddot.Count));
        // Only the answer to entering the chronicle is turned into a failure; other messages pass
        // unchanged. The twist has to be taken off again before the second press, which must
        // succeed.
        InRealm(player =>
            player.Twist = message =>
                message is SC_ENTER_CHRONICLE ? new SC_ENTER_CHRONICLE { result = EResultCS.FailedInvalidEvent } : message
        );
        Press("HUDChronicle");
        Assert.False(FogManager.Instance.FogData.IsAllCleared);
        InRealm(player => player.Twist = null);

        // Counted before the claim, so that the assert measures the gain of one box whatever the
        // city already owned.
        var had = Items("Box_Supply");
        Press("HUDChronicle");
        Press("ClaimStage");
        Settle();
        Assert.Equal((had + 1, 0), (Items("Box_Supply"), chronicle.Reddot.Count));
        AssertWritten("Claimed");
        UIManager.Instance.CloseAll();

        Pass(TimeSpan.FromHours(278));
        Until(() => chronicle.ChronicleData!.currentStageNumber == 7);
        Assert.True(FogManager.Instance.FogData.IsAllCleared);
        // The fog data is already clear at this point, but the message is held back until the
        // camera has been sent to the field.
        Assert.False(IsWritten("The fog has lifted"));
        CameraSettingResource.Instance.TryCameraAction(CameraActionTargetType.Field).Forget();
        Until(() => IsWritten("The fog has lifted"));

        chronicle.OpenViewingChroniclePopup().Forget();
        Settle();
        Assert.Equal("UIChronicleViewingPopup", Told);
        var buttons = UIManager.Instance.GetLastOpenedPopup()!.FindAllBelow<UIORVEKButton>();
        Assert.DoesNotContain(buttons, static one => one.IsActive && one.Name == "ClaimStage");
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_book_gets_one_stamp_a_day_until_it_expires()
    {
        Begin();
        var dot = new HasHudWeekAttendanceReddot();
        var keys = Items("Material_SilverKey");
        Press("HUDAttendance");
        Settle();
        // Opening the book has already set today's stamp, so three are shown and the dot has
        // nothing left to announce.
        Assert.Equal((3, 0), (Stamps, dot.Internal_Evaluate()));
        UIManager.Instance.CloseAll();

        PassMidnight();
        Assert.Equal(1, dot.Internal_Evaluate());
        Press("HUDAttendance");
        Settle();
        // The keys were counted before the book was first opened, so the gain of two covers both
        // openings together.
        Assert.Equal((4, 0, keys + 2), (Stamps, dot.Internal_Evaluate(), Items("Material_SilverKey")));
        UIManager.Instance.CloseAll();

        PassMidnight();
        Reconnect();
        // Nothing is pressed here: after the new login the book opens by itself and sets the fifth
        // stamp.
        Until(() => Told == "UIWeekAttendanceBookPopup");
        Settle();
        Assert.Equal(5, Stamps);
        UIManager.Instance.CloseAll();
        Pass(TimeSpan.FromDays(7));
        Assert.Null(Seen("HUDAttendance"));
        Assert.Equal(("", ""), (Told, Errors()));
    }

    [Fact]
    public void Exploring_in_a_land_without_fog_counts_for_the_pass_from_midnight_on()
    {
        Begin();
        Cheat("FogAllClear");
        PassMidnight();
        PassMidnight();
        Assert.True(Quests.GetBattlePassDailyQuests().Single(static one => one.TemplateId == 6).IsCompelete);
    }

    [Fact]
    public void The_statue_gives_its_boxes_in_order_and_keeps_the_count_over_night()
    {
        Begin();
        Assert.Equal(AccessTimeReward.State.Progress, Gifts.StateReactive.Value);
        Until(() => Gifts.StateReactive.Value == AccessTimeReward.State.Complete, seconds: 61);
        Assert.NotNull(Seen("StatueGift"));
        // Gives enough play time for the remaining boxes, so the loop can press one after another
        // without waiting.
        Cheat("PlayTime", "60");
        Gifts.OpenPopup().Forget();
        for (var box = 1; box <= 5; box++)
        {
            Press("ReadyBox");
            CloseReward();
            Assert.Equal(box, Gifts.DailyRewardCount);
        }
        Press("ClaimBonus");
        CloseReward();
        // With five boxes taken and the bonus claimed, nothing is left for today, and the next
        // bonus is aimed at a count of 10.
        Assert.Equal((AccessTimeReward.State.None, 10), (Gifts.StateReactive.Value, Gifts.Bonus.Target!.GoalValue));
        Assert.Null(Seen("StatueGift"));

        PassMidnight();
        // Midnight starts the daily goal again at 1, while the count of 5 towards the bonus at 10
        // stays.
        Assert.Equal(
            (AccessTimeReward.State.Progress, 5, 1),
            (Gifts.StateReactive.Value, Gifts.DailyRewardCount, Gifts.Daily.Target!.GoalValue)
        );
        Assert.Equal("", Errors());

        // The reward opens over the statue's popup. Waiting until another name is told keeps this
        // from closing the statue's popup itself, which the next press still needs.
        void CloseReward()
        {
            Until(() => Told != "UIAccessTimeRewardPopup");
            UIManager.Instance.GetLastOpenedPopup()!.Close();
            Settle();
        }
    }

    /// <summary>
    /// The sleeps last 1.9 minutes, 9 hours and 60 days; the two long ones must lead through a new
    /// login.
    /// </summary>
    [Theory]
    [InlineData(1.9, false)]
    [InlineData(9 * 60, true)]
    [InlineData(60 * 24 * 60, true)]
    public void After_a_sleep_the_statue_and_the_events_are_those_of_the_day(double minutes, bool logsInAgain)
    {
        Begin(nearMidnight: true);
        Sleep(TimeSpan.FromMinutes(minutes));
        if (logsInAgain)
            Until(() => SceneId != "DefaultScene");
        Enter();
        // The client's play time is taken before the request goes out, so the time the answer
        // needs does not count against the 100 ms of tolerance.
        var played = TimeUtil.Now - Gifts.AccessStart;
        var reply = NetworkManager.Instance.Send<SC_DAILY_LOGIN_TIME_DATA>(new CS_DAILY_LOGIN_TIME_DATA());
        Until(() => reply.IsCompleted);
        Assert.Equal(reply.Result!.timeData.accumulatedTime, played.TotalMilliseconds, tolerance: 100);
        Assert.NotEmpty(Events.GetActiveEvents());
        Assert.NotEqual("OrderLost", GameStarter.ExtraContextData.LastOpenedToastId);
    }
}
