/*
 * Plays a client against a running realm to test login, reconnection, refusals, timers and the
 * release of an ended realm. The constructor starts one realm with `Options`; a test that needs
 * another clock, feature set or lifetime starts a second one from the same options. Faults that
 * these realms report go to `_faults`, and `Dispose` throws them, so a test can fail even though
 * its own assertions held.
 */
using System.Buffers;
using System.Runtime.CompilerServices;
using NetworkMessage;
using OBase.Network;
using Realm;
using Xunit;

namespace Tests.Realm;

// Rows look up one another in the tables that were loaded last, so no two realms start at once.
[Collection(nameof(RealmHost))]
public sealed class LoginTests : IDisposable
{
    private readonly TrafficMeter _meter = new();
    private readonly RealmFaults _faults = new();
    private readonly RealmHost _realm;

    public LoginTests() => _realm = new RealmHost(Options with { Meter = _meter });

    /// <summary>
    /// The realm ends first, so that faults reported while it shuts down are also among those
    /// thrown.
    /// </summary>
    public void Dispose()
    {
        _realm.Dispose();
        _faults.ThrowIfAny();
    }

    private RealmOptions Options => new() { Log = _ => { }, Failed = _faults.Add };

    [Fact]
    public void A_client_logs_in_and_resumes_where_the_line_broke()
    {
        var address = Client.Ask(_realm.GatewayPort, 7);
        Assert.Equal(EResultCS.Success, address.result);

        using var first = Client.Enter(7, address);
        Assert.Equal(EResultCS.Success, first.Await<SC_AUTH>().result);
        Assert.Equal(1, first.Await<SC_SERVER_INFO>().id);
        first.Await<SC_LOGIN_END>();
        first.Send(new CS_RECONNECT_CONTROL_INIT());
        first.Send(new CS_PROFILE_VIEW());
        Assert.Equal(1, first.Await<SC_ACK>().lastReceivedIndex);
        first.Await<SC_PROFILE_VIEW>();
        first.Dispose();

        using var second = new Client(address.socialListenPort, MessagePrefix.SC);
        // The client claims to have received nothing (0), so the realm must send its earlier
        // answer again. That is why the last line awaits an `SC_PROFILE_VIEW` that this connection
        // never asked for.
        second.Send(
            new CS_RECONNECT_CONTROL_START
            {
                publisherId = 7,
                oneTimeKey = address.oneTimeKey,
                lastReceivedIndex = 0,
            }
        );
        var resumed = second.Await<SC_RECONNECT_CONTROL_START>();
        Assert.Equal((EResultCS.Success, 1L), (resumed.result, resumed.lastReceivedIndex));
        second.Send(new CS_RECONNECT_CONTROL_ESTABLISH());
        second.Await<SC_PROFILE_VIEW>();
    }

    // Without this record, the client would show all levels as open until the first victory, which would then close most of them.
    [Fact]
    public void A_newcomer_hears_that_he_has_beaten_no_hillfolk()
    {
        using var client = Client.Enter(7, Client.Ask(_realm.GatewayPort, 7));
        var record = Assert.Single(client.Await<SC_NPC_KILL_MAX_RECORD>().records);
        Assert.Equal((ENPCType.Barbarian, 0L), (record.npcType, record.level));
    }

    [Fact]
    public void A_wrong_token_or_key_opens_nothing()
    {
        var address = Client.Ask(_realm.GatewayPort, 7);
        Assert.Equal(EResultCS.FailedAuthenticate, Client.Ask(_realm.GatewayPort, 7, "guess").result);
        address.oneTimeKey += 2;
        using var game = Client.Enter(7, address);
        Assert.Equal(EResultCS.FailedInvalidOneTimeKey, game.Await<SC_AUTH>().result);
    }

    [Fact]
    public void A_request_without_rules_or_with_a_faulty_one_is_refused()
    {
        // `Failed` is null because the exception thrown below would otherwise land in `_faults`
        // and fail the test in `Dispose`.
        using var bare = new RealmHost(Options with { Failed = null }, Features.All().Where(one => one.GetType().Name != "HelpFeature"));
        using var client = Client.Login(bare, 7);
        client.Send(new CS_ALLIANCE_SUPPORT_INFO());
        Assert.Equal(EResultCS.FailedUnknownReason, client.Await<SC_ALLIANCE_SUPPORT_INFO>().result);
        Assert.Equal([nameof(CS_ALLIANCE_SUPPORT_INFO)], bare.Requests.WithoutRules);

        // A rule that throws must still lead to an answer of the type that belongs to the request,
        // or the client would wait in vain.
        bare.Requests.Catch = static (_, _) => throw new InvalidOperationException("A rule is at fault.");
        client.Send(new CS_BUILDING_UPGRADE());
        Assert.Equal(EResultCS.FailedUnknownReason, client.Await<SC_BUILDING_UPGRADE>().result);
    }

    [Fact]
    public void What_is_called_off_is_not_done_even_when_its_time_has_come()
    {
        var clock = new SteppedClock();
        using var realm = new RealmHost(Options with { Clock = clock });
        var done = new List<string>();
        using var isOver = new ManualResetEventSlim();
        realm.Post(() =>
        {
            var calledOff = realm.After(TimeSpan.FromSeconds(1), () => done.Add("called off"));
            realm.After(TimeSpan.FromSeconds(1), () => done.Add("due"));
            // Both actions now wait for the realm's thread, which is still busy with this one.
            clock.Advance(TimeSpan.FromSeconds(1));
            // The action is already queued when it is called off, so stopping the timer is not
            // enough: the realm must check again when the action's turn comes.
            calledOff.Dispose();
            // Queued behind the two timer actions, so it runs after both had their turn. Only then
            // may the test's thread read `done`.
            realm.Post(isOver.Set);
        });
        Assert.True(isOver.Wait(TimeSpan.FromSeconds(30)));
        Assert.Equal(["due"], done);
    }

    [Fact]
    public void What_was_due_while_the_machine_slept_follows_when_it_wakes()
    {
        // This clock's timers are the system's, which do not notice that the clock jumps.
        var clock = new HeldClock();
        using var realm = new RealmHost(Options with { Clock = clock });
        using var isDone = new ManualResetEventSlim();
        using var isBegun = new ManualResetEventSlim();
        realm.Post(() =>
        {
            realm.After(TimeSpan.FromHours(1), isDone.Set);
            isBegun.Set();
        });
        // The clock may jump only after the hour has been set; otherwise the hour would count from
        // the later time and not be over.
        Assert.True(isBegun.Wait(TimeSpan.FromSeconds(30)));
        clock.Advance(TimeSpan.FromHours(8));
        // A system timer set for the hour would not ring within these 30 real seconds, so the
        // realm has to notice the jump by itself.
        Assert.True(isDone.Wait(TimeSpan.FromSeconds(30)));
    }

    [Fact]
    public void An_ended_realm_is_not_held_by_what_it_still_had_to_do()
    {
        var ended = RunOne();
        // The realm's connections and threads may need a moment to end.
        for (var i = 0; i < 200 && ended.IsAlive; i++)
        {
            Thread.Sleep(50);
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        Assert.False(ended.IsAlive);

        // Not inlined, so that no local or temporary in the caller's frame still refers to the
        // realm during the collections.
        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference RunOne()
        {
            using var realm = new RealmHost(Options);
            // The waiting callback is bound to the realm, so a timer left behind by `Dispose`
            // would keep the realm reachable.
            realm.After(TimeSpan.FromHours(1), realm.CutConnections);
            GC.Collect();
            return new WeakReference(realm);
        }
    }

    [Fact]
    public void Every_refusal_can_be_sent()
    {
        // `Refusal` gives null for a message that has none; those are passed over.
        foreach (var info in MessageRegistry.All)
            if (Requests.Refusal(info, EResultCS.FailedUnknownReason) is { } refusal)
                Assert.True(FrameWriter.TryWrite(new ArrayBufferWriter<byte>(), refusal, mayPage: true, out var error), error);
    }
}
