/*
 * Tests how the client pairs requests with replies, refusals, timeouts and failed paths. The
 * constructor teaches the realm three commands and logs in, so the tests begin inside the game.
 * They send through Network, let some frames pass and compare Happened(), which joins the recorded
 * events with spaces and empties the list. Events come from TestGame, from the client's handlers
 * and from the tests' own callbacks. Where a test needs a message that no request would bring, it
 * posts a broadcast to the realm.
 */
using Engine;
using NetworkMessage;
using OBase.Network;
using Realm;
using Xunit;

namespace Verdanth.Tests;

public class RequestTests : NetworkTest
{
    /// <summary>
    /// An empty list is not the same as null, which stands for all features. It also makes the base
    /// class skip its check for requests without rules on disposal. The base constructor reads this
    /// before the constructor below has run, so it must not depend on anything set there.
    /// </summary>
    protected override IEnumerable<Feature> Features => [];

    /// <summary>
    /// The realm splits the text at spaces: "fail 56" brings a refusal with code 56, "say late" a
    /// SC_CMD with the message "late". The rule below sends nothing for any other word, such as
    /// "nothing".
    /// </summary>
    private static CS_CMD Wish(string text) => new() { cmd = text, arg = "" };

    public RequestTests()
    {
        // The realm answers only the commands `fail`, `say` and `nopath`.
        Realm.Requests.Add(
            MessageRegistry.Of<CS_CMD>().Id,
            (player, message) =>
            {
                // Only the first two words count, so "say a b" sends "a". Both `fail` and `say`
                // need a second word, or the index is out of range.
                var words = ((CS_CMD)message).cmd.Split(' ');
                if (words[0] == "fail")
                    player.Send(new SC_CHANGE_PROFILE_IMAGE { result = (EResultCS)int.Parse(words[1]) });
                if (words[0] == "say")
                    player.Send(new SC_CMD { message = words[1] });
                if (words[0] == "nopath")
                    player.Send(new SC_FAILED_CALC_PATH());
            }
        );
        Enter();
    }

    /// <summary>
    /// Has the realm refuse with this code and returns when the client has had five frames to
    /// handle it. The assertion keeps a test from passing only because the command was never sent.
    /// </summary>
    private void Refuse(int code)
    {
        Assert.True(Network.SendToServer(Wish($"fail {code}")));
        Runtime.Step(5);
    }

    [Fact]
    public void A_reply_reaches_its_handler_and_then_those_who_asked()
    {
        var task = Network.Send<SC_CMD>(Wish("say handler"));
        // This command gets no reply of its own. The one SC_CMD that answers the first request
        // serves both the task and this callback. The event "handler" is the text of that message,
        // so the expected string also fixes the order: first the handler, then the callback.
        Network.Send(new MsgSendNReceiver<SC_CMD>(Wish("nothing"), _ => Events.Add("callback")));
        Runtime.Step(5);
        Assert.Equal("handler callback", Happened());
        Assert.Equal("handler", task.Result!.message);
    }

    [Fact]
    public void Of_two_requests_with_one_reply_the_second_is_refused_while_the_first_waits()
    {
        Assert.True(Network.SendToServer(new CS_PROFILE_VIEW()));
        // No frame has passed since the first request, so its reply cannot have been handled. Five
        // frames later it has been, and the same request is accepted again.
        Assert.False(Network.SendToServer(new CS_PROFILE_VIEW()));
        Runtime.Step(5);
        Assert.True(Network.SendToServer(new CS_PROFILE_VIEW()));
    }

    [Fact]
    public void Who_waits_for_the_same_reply_takes_turns_or_goes_without()
    {
        var first = Network.Send<SC_CMD>(Wish("say 1"));
        var second = Network.Send<SC_CMD>(Wish("say 2"), waitForPrevPacketResponse: true);
        var third = Network.Send<SC_CMD>(Wish("say 3"), waitForPrevPacketResponse: true);
        // Without the flag this request does not queue behind the others but ends with null. Its
        // command never reaches the realm, or a "4" would be among the events.
        var impatient = Network.Send<SC_CMD>(Wish("say 4"));
        Runtime.Step(20);
        Assert.Null(impatient.Result);
        Assert.Equal(("1", "2", "3"), (first.Result!.message, second.Result!.message, third.Result!.message));
        Assert.Equal("1 2 3", Happened());
    }

    [Fact]
    public void Who_waits_takes_turns_with_those_who_only_tell_too()
    {
        Assert.True(Network.SendToServer(new CS_PROFILE_VIEW()));
        // Select is lazy. ToArray sends both requests here, once, and keeps their tasks; otherwise
        // they would go out only when the assertion enumerates them.
        var waiting = new[] { 1, 2 }
            .Select(_ => Network.Send<SC_PROFILE_VIEW>(new CS_PROFILE_VIEW(), waitForPrevPacketResponse: true))
            .ToArray();
        Runtime.Step(20);
        Assert.All(waiting, one => Assert.NotNull(one.Result));
    }

    [Fact]
    public void A_request_without_reply_ends_after_five_seconds_and_its_callback_with_it()
    {
        var task = Network.Send<SC_CMD>(Wish("nothing"));
        Network.Send(new MsgSendNReceiver<SC_CMD>(Wish("nothing"), _ => Events.Add("late")));
        // The two checks enclose the limit: 4.9 seconds lie just below five, and 4.9 + 0.3 = 5.2
        // just above. The SC_CMD that comes afterwards must find no callback, so "late" is missing
        // from the events.
        Runtime.Run(4.9);
        Assert.False(task.IsCompleted);
        Runtime.Run(0.3);
        Assert.Null(task.Result);
        Network.SendToServer(Wish("say 1"));
        Runtime.Step(5);
        Assert.Equal("1", Happened());
    }

    /// <summary>
    /// While the server is silent, the request may still be under way. Only when other messages come without a reply does the request end.
    /// </summary>
    [Fact]
    public void A_request_waits_as_long_as_the_server_is_silent()
    {
        var task = Network.Send<SC_CMD>(Wish("say late"));
        // The request arrives, but the answer is lost.
        Realm.CutAt(2, isSilent: true);
        // Nine seconds exceed the usual limit of five, yet the request stays open because nothing
        // else arrives. The reply then comes after the session has been resumed.
        Runtime.Run(9);
        Assert.False(task.IsCompleted);
        Assert.True(Runtime.RunUntil(() => task.IsCompleted, 20));
        Assert.Equal("late", task.Result?.message);
        Assert.Equal("resumed late", Happened());
    }

    /// <summary>The answers arrive during a frame, and are handled in the next one.</summary>
    [Theory]
    [InlineData(5.5)]
    [InlineData(9.5)]
    public void Answers_that_a_frozen_realm_held_back_count(double seconds)
    {
        Realm.Freeze(true);
        var task = Network.Send<SC_CMD>(Wish("say late"));
        // Both durations lie beyond the limit of five seconds, so the request survives only if the
        // late answer still counts.
        Runtime.Run(seconds);
        Assert.False(task.IsCompleted);
        var isFrozen = true;
        Runtime.At(
            FrameStep.Early,
            () =>
            {
                // The thaw must happen once, however often the runtime calls this action.
                if (!isFrozen)
                    return;
                isFrozen = false;
                Realm.Freeze(false);
                // Waits for the traffic to settle, so that the answer comes in during this very
                // frame.
                Meter.WaitForQuiet();
            }
        );
        Runtime.Step(5);
        Assert.True(task.IsCompleted);
        Assert.Equal("late", task.Result?.message);
        Assert.Equal("late", Happened());
    }

    [Fact]
    public void A_march_without_a_path_does_not_hold_up_the_next()
    {
        INetworkSerializable[] marches =
        [
            new CS_TROOP_MAKE { soldierList = [], targetData = new MoveTargetData() },
            new CS_RALLY_START { soldierList = [] },
            new CS_RALLY_PARTICIPATION { soldierList = [] },
            new CS_RALLY_PARTICIPATION_TROOP(),
        ];
        // The realm is frozen, since it would refuse these marches by itself.
        Realm.Freeze(true);
        foreach (var march in marches)
        {
            Assert.True(Network.SendToServer(march));
            // The second sending is refused while the first waits. A failed path frees the march,
            // so the third is accepted, and the last broadcast leaves nothing waiting when the
            // next kind of march has its turn.
            Assert.False(Network.SendToServer(march));
            Realm.Post(() => Realm.Broadcast(new SC_FAILED_CALC_PATH()));
            Runtime.Step(5);
            Assert.True(Network.SendToServer(march));
            Realm.Post(() => Realm.Broadcast(new SC_FAILED_CALC_PATH()));
            Runtime.Step(5);
        }
    }

    /// <summary>An order to a troop on the map has no reply of its own, so it must not wait for one.</summary>
    [Fact]
    public void A_troop_without_a_path_leaves_the_march_after_it_alone()
    {
        var order = new CS_TROOP_MOVE { targetData = new MoveTargetData() };
        var march = new CS_RALLY_START { soldierList = [] };
        // The realm is frozen, since it would answer by itself.
        Realm.Freeze(true);
        Assert.True(Network.SendToServer(order));
        // Unlike the marches in the test above, the same order is accepted twice in a row, because
        // nothing waits for a reply to it.
        Assert.True(Network.SendToServer(order));
        Assert.True(Network.SendToServer(march));
        Realm.Post(() => Realm.Broadcast(new SC_TROOP_MOVE_OBJECT()));
        Realm.Post(() => Realm.Broadcast(new SC_TROOP_MOVE_POSITION { result = EResultCS.FailedActionNoPass }));
        Realm.Post(() => Realm.Broadcast(new SC_FAILED_CALC_PATH()));
        Runtime.Step(5);
        // The first failed path belongs to a troop's order, so the march is still the next to wait
        // for a path. The second failure is the march's own and clears it.
        Assert.Same(march, Network.NextWithPath);
        Realm.Post(() => Realm.Broadcast(new SC_FAILED_CALC_PATH()));
        Runtime.Step(5);
        Assert.Null(Network.NextWithPath);
    }

    [Fact]
    public void A_path_that_cannot_be_found_leaves_the_next_path_to_the_next_who_asks()
    {
        Network.Send(new MsgSendNReceiver<SC_MOVE_CALC_PATH>(new CS_MOVE_CALC_PATH(), _ => Events.Add("first")));
        // The failure ends the first request together with its callback. If that were still
        // registered when the path comes, "first" would be among the events too.
        Network.SendToServer(Wish("nopath"));
        Runtime.Step(5);
        Network.Send(new MsgSendNReceiver<SC_MOVE_CALC_PATH>(new CS_MOVE_CALC_PATH(), _ => Events.Add("second")));
        Realm.Post(() => Realm.Broadcast(new SC_MOVE_CALC_PATH { path = [] }));
        Runtime.Step(5);
        Assert.Equal("second", Happened());
    }

    [Theory]
    [InlineData(3, "UIDuplicateAccountLoginPopup")]
    [InlineData(26, "Reconnect")]
    [InlineData(56, "FailedInsufficientItem")]
    [InlineData(119, "FailedAllianceServerNotAlive")]
    [InlineData(364, "")]
    [InlineData(365, "365")]
    public void A_refusal_is_told_as_its_code_asks(int code, string told)
    {
        Refuse(code);
        // A number in `told` stands for the name of that error code, since TestGame records a
        // server error by its name. Other texts are compared as they stand.
        Assert.Equal(int.TryParse(told, out var number) ? ((EResultCS)number).ToString() : told, Happened());
    }

    [Fact]
    public void Who_shows_a_refusal_itself_silences_that_one_alone()
    {
        // Takes one code of this one message out of the general report. Code 56 in the same
        // message is still told.
        NetworkRun.Current.Handlers.TellRefusals<SC_CHANGE_PROFILE_IMAGE>(EResultCS.FailedBanWord);
        Refuse((int)EResultCS.FailedBanWord);
        Refuse(56);
        Assert.Equal("FailedInsufficientItem", Happened());

        // HandlesErrors leaves the refusal to the callback alone, so "own" appears without
        // "FailedInsufficientItem". The command after it shows that later messages are handled as
        // usual.
        Network.Send(new MsgSendNReceiver<SC_CHANGE_PROFILE_IMAGE>(Wish("fail 56"), reply => Events.Add("own")) { HandlesErrors = true });
        Network.SendToServer(Wish("say between"));
        Runtime.Step(5);
        Assert.Equal("own between", Happened());
    }

    [Fact]
    public void A_failing_handler_keeps_nobody_else_from_the_message()
    {
        // The exception must stop neither the callback nor the general report of the refusal,
        // which follow in this order.
        NetworkRun.Current.Handlers.Add<SC_CHANGE_PROFILE_IMAGE>(_ => throw new InvalidOperationException("meant"));
        Network.Send(new MsgSendNReceiver<SC_CHANGE_PROFILE_IMAGE>(Wish("fail 56"), reply => Events.Add("callback")));
        Runtime.Step(5);
        Assert.Equal("callback FailedInsufficientItem", Happened());
    }

    [Fact]
    public void Outside_the_game_nothing_is_sent_or_handled()
    {
        // No frame passes before the state changes, so this message is handled, if at all, when
        // the client is already outside the game.
        Realm.Post(() => Realm.Broadcast(new SC_CMD { message = "too late" }));
        GameStarter.GameState = GameStarter.EGameState.Loading;
        Assert.False(Network.SendToServer(new CS_PROFILE_VIEW()));
        Assert.Null(Ask());
        Runtime.Step(5);
        Assert.Equal("", Happened());
    }

    /// <summary>
    /// SC_CMD already has the client's own handler, whose texts the tests above read.
    /// SC_CHANGE_PROFILE_IMAGE has none, so the test of the failing handler can add one.
    /// </summary>
    [Fact]
    public void A_message_has_one_handler() =>
        Assert.Throws<InvalidOperationException>(() => NetworkRun.Current.Handlers.Add<SC_CMD>(_ => { }));
}
