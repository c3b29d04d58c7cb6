/*
 * Tests that a broken, silent or replaced connection is either resumed or followed by a new login,
 * without losing or repeating messages. After logging in, the tests cut lines, close sessions or
 * dispose of the realm, and then move the common clock until the expected state is reached. In the
 * events, "resumed" means that the old session went on, and "Reconnect" that the game logged in
 * anew. Happened() empties the list, so each check covers only what came since the one before.
 */
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

public class ResumptionTests : NetworkTest
{
    private SocialConnector Line => Network.SocialConnector;

    /// <summary>
    /// The client's handler records the text of a SC_CMD, so Push(7) ends as "7" among the events.
    /// </summary>
    private void Push(object text) => Realm.Post(() => Realm.Broadcast(new SC_CMD { message = text.ToString()! }));

    [Fact]
    public void An_idle_game_keeps_its_line_when_the_pong_comes_within_the_frame_of_the_ping()
    {
        Enter();
        // The highest value is the last step of a frame. Waiting there lets the pong arrive in the
        // same frame in which the ping went out.
        Runtime.At(Enum.GetValues<Engine.FrameStep>().Max(), Meter.WaitForQuiet);
        Runtime.Run(600, 0.125);
        Assert.Equal("", Happened());
    }

    /// <summary>
    /// Messages and requests go on while the connection breaks at any message. Each message must arrive once and in its order.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nothing_is_lost_or_taken_twice_wherever_the_line_breaks_or_falls_silent(bool isSilent)
    {
        Enter();
        for (var message = 1; message <= 24; message++)
        {
            // An old "12" among the events would end the wait below at once.
            Happened();
            Realm.CutAt(message, isSilent);
            for (var push = 1; push <= 12; push++)
            {
                Push(push);
                Network.SendToServer(push % 2 == 0 ? new CS_PROFILE_VIEW() : new CS_CHANGE_PROFILE_IMAGE());
                // A frame passes after every third push, so the twelve pushes and requests go out
                // in four groups and a break can fall within a group.
                if (push % 3 == 0)
                    Runtime.Step();
            }
            Assert.True(Runtime.RunUntil(() => Events.Contains("12"), 20), $"{message}: {string.Join(' ', Events)}");
            // A message that is delivered twice may come late, so the game runs on after the "12"
            // before the events are compared.
            Runtime.Run(2);
            // Whether and where "resumed" appears depends on the place of the break, so it is
            // taken out and only the numbers and their order count.
            Assert.Equal("1 2 3 4 5 6 7 8 9 10 11 12", Happened().Replace("resumed ", ""));
            Assert.False(Game.IsBlocked);
            Assert.NotNull(Ask());
        }
    }

    [Fact]
    public void A_line_that_breaks_again_and_again_costs_one_attempt_each_time()
    {
        Enter();
        Realm.CutConnections();
        Runtime.Step(3);
        for (var attempt = 1; attempt < 9; attempt++)
        {
            Assert.True(Game.IsBlocked);
            // Each new connection breaks with its first message.
            Realm.CutAt(1);
            // The rounds 1 to 8 wait for the counts 2 to 9. The cut is set anew in each round, so
            // after the last one the ninth attempt meets no break, resumes the session and sets
            // the count back to 0.
            Assert.True(Runtime.RunUntil(() => Line.ReconnectController.ReconnectTryCount == attempt + 1, 15), $"{attempt}");
        }
        Assert.True(Runtime.RunUntil(() => !Game.IsBlocked, 15));
        Assert.Equal("resumed", Happened());
        Assert.Equal(0, Line.ReconnectController.ReconnectTryCount);
    }

    [Fact]
    public void A_server_with_nothing_to_say_is_asked_and_stays()
    {
        Enter();
        var session = Line.Session;
        Runtime.Run(120);
        // The same object shows that there was no reconnection at all in two minutes, not even a
        // successful one.
        Assert.Same(session, Line.Session);
        Assert.False(session!.IsClosed);
    }

    /// <summary>The session must not be resumed, since the server would send the same message again for ever.</summary>
    [Fact]
    public void After_a_message_that_cannot_be_read_the_game_logs_in_anew()
    {
        Enter();
        Realm.Post(() => Realm.Broadcast(new GC_REGISTER_UTILITY { utilityPublicIp = "" }));
        Assert.True(Runtime.RunUntil(() => Events.Contains("Reconnect"), 5));
        Assert.True(Runtime.RunUntil(() => Game.Shown == "game", 5));
        // Half a minute more shows that the game logs in anew once and not again and again.
        Runtime.Run(30);
        Assert.Equal("Reconnect", Happened());
    }

    [Fact]
    public void The_utility_server_comes_back_without_a_word()
    {
        Enter();
        for (var loss = 0; loss < 3; loss++)
        {
            Network.CloseSession(EConnector.Utility);
            Network.CloseSession(EConnector.Gateway);
            // The connector is still closed after 4 seconds and connected at most 3 later, so it
            // returns between 4 and 7 seconds after the loss. Three rounds show that earlier
            // losses do not lengthen this.
            Runtime.Run(4);
            Assert.Equal(ConnectStatus.SessionClosed, Network.UtilityConnector.Status);
            Assert.True(Runtime.RunUntil(() => Network.UtilityConnector.Status == ConnectStatus.SessionConnected, 3));
        }
        Assert.Equal("", Happened());
    }

    [Fact]
    public void After_nine_attempts_the_player_is_asked()
    {
        Enter();
        Realm.Dispose();
        Assert.True(Runtime.RunUntil(() => Events.Count > 0, 120));
        Assert.Equal("UIReconnectFailPopup", Happened());
        Assert.False(Game.IsBlocked);
        // Closes the notice as the player would. The client answers with a flush in the mode
        // Restart, which TestGame records.
        Game.Popup!();
        Runtime.Step(2);
        Assert.Equal("Restart", Happened());
    }

    /// <summary>
    /// A restarted realm does not know the session, and usually has another port. The game logs in again by itself, even after the player
    /// was told that the connection is lost.
    /// </summary>
    [Theory]
    [InlineData(0, true, "Reconnect")]
    [InlineData(0, false, "Reconnect")]
    [InlineData(9, false, "Reconnect")]
    [InlineData(60, false, "UIReconnectFailPopup Reconnect")]
    [InlineData(60, true, "UIReconnectFailPopup Reconnect")]
    public void A_realm_that_has_begun_anew_is_found_within_seconds(double away, bool isAtSameAddress, string told)
    {
        Enter();
        Realm.Dispose();
        // The extra tenth lets the game run without a realm even when `away` is 0.
        Runtime.Run(away + 0.1);
        // NewRealm also tells the client the new gateway port. The field must hold the new realm,
        // since the base class disposes of it at the end and Ask talks to it.
        Realm = NewRealm();
        if (isAtSameAddress)
            NetworkManager.ConnectionInfo.SetSocialInfo("127.0.0.1", (ushort)Realm.GamePort);
        Assert.True(Runtime.RunUntil(() => Events.Contains("Reconnect"), 5));
        Assert.True(Runtime.RunUntil(() => Game.Shown == "game", 5));
        Runtime.Run(30);
        Assert.Equal(told, Happened());
        Assert.False(Game.IsBlocked);
        Assert.NotNull(Ask());
    }

    [Fact]
    public void Who_logs_in_elsewhere_takes_the_game_over()
    {
        Enter();
        var me = NetworkManager.ConnectionInfo;
        // A second client logs in with the player's own identity: the gateway hands out a port and
        // a one-time key, and the game server accepts the key.
        using var gateway = new BareClient(Realm.GatewayPort, MessagePrefix.GC);
        var address = gateway.Ask<GC_AUTH>(
            new CG_AUTH
            {
                publishserId = me.IdByPublisher,
                bpToken = me.BPToken,
                bpaCode = "",
            }
        );
        using var game = new BareClient(address.socialListenPort, MessagePrefix.SC);
        game.Ask<SC_LOGIN_END>(
            new CS_AUTH
            {
                publisherId = me.IdByPublisher,
                oneTimeKey = address.oneTimeKey,
                clientInfo = new ClientInfo(),
            }
        );

        Assert.True(Runtime.RunUntil(() => Events.Count > 0, 10));
        Assert.Equal("UIDuplicateAccountLoginPopup", Happened());
        Assert.False(Game.IsBlocked);
        // The client that was displaced must stay quiet for a minute. If it logged in again by
        // itself, the two would keep displacing each other.
        Runtime.Run(60);
        Assert.Equal("", Happened());
        Game.Popup!();
        Runtime.Step(2);
        Assert.Equal("Restart", Happened());
    }
}
