/*
 * Plays the events as a player would: deeds are done in the realm, pages are opened, buttons
 * pressed, and the texts on the screen compared with what realm and managers hold. Tests start
 * with Begin and move time with Pass or PassMidnight, which shift the clocks of realm and game
 * together. Settle lets a short while pass, so that answers and windows arrive before the next
 * check. Where Errors is compared at the end, it must be empty, so a problem reported along the
 * way fails the test too.
 */
using Engine;
using NetworkMessage;
using Realm;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests each kind of event through its page in the events' window.</summary>
public sealed class EventTests : CalendarTest
{
    [Fact]
    public void A_quest_is_claimed_once_and_daily_ones_begin_anew()
    {
        Begin();
        Assert.Equal(12, Events.GetActiveEvents().Count);
        Do(DeedKind.DispatchBegun);
        Do(DeedKind.Helped, 5);
        var once = Running("Wanderlust").ScheduleTId;
        var daily = Running("DailyBread").ScheduleTId;
        // The deeds above finish one quest in each of the two events.
        Assert.Equal((1, 1), (Events.HasReddot(once), Events.HasReddot(daily)));
        // A click on the platform's banner opens the same page as the button.
        BWKelvarManager.Instance.BannerClickedEvent.Raise("GoEvent");
        Settle();
        Assert.Equal("FirstWeek", Window.CurrentPage!.EventData.DataNode.Id);

        Open("Wanderlust");
        var books = Items("Material_EXP_5000");
        PressFirst("Claim");
        Assert.Equal((books + 2, 0), (Items("Material_EXP_5000"), Events.HasReddot(once)));
        // After a reconnect the state comes from the realm again: the claimed quest stays claimed,
        // and the daily one still waits.
        Reconnect();
        Assert.Equal((0, 1), (Events.HasReddot(once), Events.HasReddot(daily)));
        PassMidnight();
        Assert.All(Quests.GetEventOnlyWholeQuests(daily)!, quest => Assert.Equal(0, quest.CurrentAmount));

        // A shortcut to an event that is not running gives a message instead of a page.
        ShortcutManager.Instance.StartShortcut("OpenEventPopup(GrowthFund)");
        Settle();
        AssertWritten("Not on at the moment: Growth Fund");
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Days_open_under_the_open_page_and_claims_open_a_chest()
    {
        Begin();
        Open("FirstWeek");
        // Kept for the whole test, so the page must remain the same object when midnight passes.
        var page = (UIEventPanel_002_DayOpen)Window.CurrentPage!;
        foreach (
            var deed in new[]
            {
                DeedKind.ChestOpened,
                DeedKind.Scouted,
                DeedKind.Helped,
                DeedKind.Beaten,
                DeedKind.StageCleared,
                DeedKind.Gathered,
            }
        )
            Do(deed, 100_000);
        Choose("Day 2");
        // Day 2 is still closed on the first day, so the tap leaves day 1 selected.
        Assert.Equal(1, page.SelectedDayNumber);
        ClaimColumn();
        Choose("Army");
        ClaimColumn();

        PassMidnight();
        Choose("Day 2");
        Assert.Equal((2, 1), (page.SelectedDayNumber, page.SelectedSubNumber));
        // Takes the rewards of both columns of the day, though only one is shown.
        Press("TakeAll");
        Until(() => Told == "UIPubRewardPopup");
        UIManager.Instance.GetLastOpenedPopup()!.Close();
        Settle();
        // Two days with two columns of three quests each make 12.
        AssertWritten("12 / 28");
        Assert.Null(Seen("TakeAll"));
        Press("ReadyChest");
        Settle();
        Assert.Equal(1, Items("Box_Treasure"));
        Assert.Equal("", Errors());

        void Choose(string text)
        {
            Fingers.Tap(page.FindAllBelow<UITabItem>().Single(tab => tab.Text == text).Owner);
            Settle();
        }

        // A column has three quests. A claimed one no longer offers its button, so the first
        // "Claim" is then that of the next quest.
        void ClaimColumn()
        {
            for (var i = 0; i < 3; i++)
                PressFirst("Claim");
        }
    }

    [Fact]
    public void A_machine_that_slept_over_two_midnights_finds_the_events_of_today()
    {
        Begin();
        var firstWeek = Running("FirstWeek").ScheduleTId;
        Assert.Equal(1, Events.FindDailyOpen(firstWeek)!.CurrentOpenDayNumber);
        var midnight = TimeUtil.NextDayResetDateTime;
        // 2.2 days cross two midnights, which makes this the third day.
        Pass(TimeSpan.FromDays(2.2));
        // The clock still reports the first midnight that it has missed.
        ((R3.Subject<DateTime>)TimeUtil.OnDayHasPassed).OnNext(midnight);
        // Counting from the reported midnight would give day 2; the day has to follow from the
        // present time.
        Assert.Equal(3, Events.FindDailyOpen(firstWeek)!.CurrentOpenDayNumber);
    }

    [Fact]
    public void A_rise_in_the_ranking_shows_its_arrow_once()
    {
        Begin();
        Pass(TimeSpan.FromHours(5));
        Do(DeedKind.Gathered, 5000);
        Open("MarketDays");
        // 5000 gathered make 100 points, so 50 are needed for one.
        AssertWritten("My points: 100");
        // This first visit matters: the arrow compares with the place that was seen last.
        Press("EventRanking");
        Press("EventPrizes");
        Settle();
        AssertWritten("Places 4 to 10");
        UIManager.Instance.GetLastOpenedPopup()!.Close();
        Press("EventBack");
        Do(DeedKind.Gathered, 5_000_000);
        Press("EventRanking");
        Settle();
        Assert.NotNull(Seen("up"));
        Press("EventBack");
        Settle();
        AssertWritten("My place: 1");
        // The new place has been seen by now, so it is no rise any more.
        Press("EventRanking");
        Settle();
        Assert.Null(Seen("up"));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void An_exchange_offers_the_rest_at_once_and_its_dot_waits_for_the_tick()
    {
        Begin();
        Give("Token_Apple", 7);
        var dot = new HasItemExchangeReddot();
        Open("AppleFair");
        // The dot stays at 0, although the apples would pay for something, until the player ticks
        // the notice.
        Assert.Equal(0, dot.Internal_Evaluate());
        Press("ExchangeNotice");
        Assert.Equal(3, dot.Internal_Evaluate());
        var had = Items("Buff_ProductionUp_Food_8H");

        // An exchange costs 2 apples. The first leaves 5, which is enough for 2 more; after these,
        // 1 apple is left and 3 goods have been gained.
        PressFirst("Exchange");
        UIManager.Instance.GetLastOpenedPopup()!.OnButton1Clicked();
        Settle();
        AssertWritten("Exchange 2 more");
        Press("use");
        Settle();
        UIManager.Instance.GetLastOpenedPopup()!.OnButton1Clicked();
        Settle();
        Assert.Equal((1, had + 3, 0), (Items("Token_Apple"), Items("Buff_ProductionUp_Food_8H"), dot.Internal_Evaluate()));
        PressFirst("Exchange");
        AssertWritten("Not enough to exchange");

        Reconnect();
        Give("Token_Apple", 1);
        Open("AppleFair");
        // 3 of 20 exchanges are used up, and the realm remembers this over the reconnect. The tick
        // is remembered too, or the dot below would be 0.
        AssertWritten("Exchanges left: 17");
        Assert.Equal(2, dot.Internal_Evaluate());
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_long_swap_leads_from_grain_to_a_golden_key()
    {
        Begin();
        var (swaps, id) = (EventItemExchangeManager.Instance, Running("LongSwap").ScheduleTId);
        var keys = Items("Material_GoldenKey");
        // The order matters, as a step is paid with what earlier ones gave. The teapot that is
        // used up on the way shows this: none is left at the end.
        foreach (var step in (int[])[1, 2, 3, 6])
        {
            // Looked up again for each step, after the answer to the last exchange has arrived.
            var offer = swaps.GetSortedExchangeInfos(id).Single(one => one.Index == step);
            Assert.True(offer.CanExchange());
            swaps.RequestEventItemExchange(id, offer, 1).Forget();
            Settle();
        }
        Assert.Equal((keys + 1, 0), (Items("Material_GoldenKey"), Items("Swap_Teapot")));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Drops_stop_at_their_limit_until_the_next_day()
    {
        Begin();
        // Ten deeds, two more than the limit of 8, and each of the first eight gives an apple.
        for (var i = 0; i < 10; i++)
            Do(DeedKind.Collected, 500, "Food");
        Open("LuckyFinds");
        AssertWritten("Today: 8 / 8");
        Assert.Equal(8, Items("Token_Apple"));
        PassMidnight();
        // The page was open all the time and must show the new day without being opened again.
        AssertWritten("Today: 0 / 8");
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Open_pages_follow_points_finds_and_offers()
    {
        Begin();
        Open("MarketDays");
        AssertWritten("My points: 0");
        Do(DeedKind.Gathered, 5000);
        // The open page fetches new points by itself, within these 6 s at the latest.
        Runtime.Run(6, 0.25);
        AssertWritten("My points: 100");

        Open("LuckyFinds");
        Do(DeedKind.Collected, 500, "Food");
        Runtime.Run(6, 0.25);
        AssertWritten("Today: 1 / 8");

        Open("AppleFair");
        var ready = ReadyOffers();
        Give("Token_Apple", 7);
        Settle();
        Assert.True(ReadyOffers() > ready);

        // What was found meanwhile is told when no window is open any more.
        Assert.False(IsWritten("Found for the events!"));
        Window.Close();
        Settle();
        AssertWritten("Found for the events!");
        Assert.Equal("", Errors());

        // Offers that cannot be paid have the same text on their button but another state, so both
        // are compared.
        static int ReadyOffers() =>
            Window
                .CurrentPage!.FindAllBelow<UIORVEKButton>()
                .Count(static one => one is { Text: "Exchange", State: EUIButtonState.Normal });
    }

    [Fact]
    public void The_window_opens_without_the_servers_answers()
    {
        Begin();
        // Drops messages with "_GET_" in their type's name by turning them into null, so the pages
        // have to open with what the game already knows.
        InRealm(player => player.Twist = message => message.GetType().Name.Contains("_GET_") ? null : message);
        Press("HUDEvents");
        // The second press comes while the first is still being handled. It must not open a second
        // window, which would still be there after the Close below.
        Press("HUDEvents");
        Until(() => Window is not null);
        foreach (var one in Events.GetActiveEvents())
        {
            Open(one.DataNode.Id);
            Assert.Same(one, Window.CurrentPage!.EventData);
        }
        Window.Close();
        Settle();
        Assert.Null(Window);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Three_weeks_pass_with_the_window_open()
    {
        Begin();
        var stages = new List<int>();
        for (var day = 0; day < 21; day++)
        {
            var games = Events.GetActiveEvents().FirstOrDefault(one => one.Type == EEventType.EventStageRanking);
            // Prefers the stage games; on days without them any running event keeps the window
            // open.
            var shown = games ?? Events.GetActiveEvents().FirstOrDefault();
            if (shown is not null)
                Open(shown.DataNode.Id);
            Do(DeedKind.Gathered, 1000);
            if (games is not null)
            {
                var logic = Events.FindTargetStageRanking(games.ScheduleTId)!;
                stages.Add(logic.CurrentStageNumber);
                Assert.Equal(logic.IsNoticeStage, IsWritten("The games are over"));
                // Each stage has four quests. In the notice stage, when only the result is shown,
                // there are none.
                Assert.Equal(logic.IsNoticeStage ? 0 : 4, Quests.GetEventStageRankingQuests(games.ScheduleTId)!.Count());
            }
            PassMidnight();
            var onNow = new List<int>();
            InRealm(player => onNow.AddRange(player.Part<EventRuns>().BySchedule.Keys));
            // After each midnight, game and realm must agree on the events that are running.
            Assert.Equal(onNow.Order(), Events.GetActiveEvents().Select(one => one.ScheduleTId).Order());
            // The window closes when the last event is over.
            Assert.Equal(shown is not null && onNow.Count > 0, Window is not null);
            if (Window is not null)
                Assert.Contains(Window.CurrentPage!.EventData, Events.GetActiveEvents());
        }
        // Three rounds of games, each closed by -1, make 18 entries in 21 days; on the other three
        // days no games are on. The second round has only three stages.
        Assert.Equal("1 2 3 4 5 -1 1 1 2 3 3 -1 1 2 3 4 5 -1", string.Join(' ', stages));
        // Stages 2 and 5 count gathering, and each round also has a ranking of its total.
        Assert.Equal(3 + 2 + 3, MailsOf(EMailContentsType.EventStageRankingRewardRank));
        Assert.Equal(2, MailsOf(EMailContentsType.EventSwitchRewardRank));
        Assert.Equal(0, new HasEventReddot().Internal_Evaluate());
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_chronicle_and_the_book_open_with_the_temple()
    {
        Begin();
        Assert.Equal((null, null), (Seen("HUDChronicle"), Seen("HUDAttendance")));
        // The first stage is finished, but its reward needs a higher temple.
        Assert.Equal(0, ChronicleManager.Instance.Reddot.Count);
        // The temple starts at level 1 and is raised one level at a time up to 5.
        for (var level = 2; level <= 5; level++)
        {
            Cheat("BuildingUpgradeByType", "Temple");
            Settle();
        }
        // Raising the temple opens other popups as well. They are closed until the attendance book
        // shows its stamp.
        Until(() =>
        {
            if (Told is not ("" or "UIWeekAttendanceBookPopup"))
                UIManager.Instance.ClosePopupAll();
            return Seen("Stamp") is not null;
        });
        UIManager.Instance.ClosePopupAll();
        Runtime.Run(5);
        Assert.Equal("", Told);
        Assert.NotNull(Seen("HUDChronicle"));
        Assert.NotNull(Seen("HUDAttendance"));
        // The reward of the first stage can be claimed now that the temple is high enough.
        Assert.Equal(1, ChronicleManager.Instance.Reddot.Count);
        Assert.Equal("", Errors());
    }

    /// <summary>
    /// Points between two thresholds fill their quarter evenly: 250 is halfway from 100 to 400, so
    /// 0.25 + 0.125 = 0.375. At 400 the second and third box are reached together, which gives
    /// 0.75. Beyond the last threshold the gauge stays at 1.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(100, 0.25)]
    [InlineData(250, 0.375)]
    [InlineData(400, 0.75)]
    [InlineData(9000, 1)]
    public void Each_box_has_a_quarter_of_the_gauge(long point, double share) =>
        Assert.Equal(share, UIEventAllianceRankingPage.GetRatioAliianceReward(point, [100, 400, 400, 1600]));
}
