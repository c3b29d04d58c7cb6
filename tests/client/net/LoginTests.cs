using System.Net;
using System.Net.Sockets;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

public class LoginTests : NetworkTest
{
    [Fact]
    public void The_login_leads_over_the_gateway_into_the_game()
    {
        Enter();
        Assert.True(Game.Result!.Success);
        Assert.Equal(1, Network.SocialServerId);
        Assert.NotEqual(0, NetworkManager.ConnectionInfo.CharacterId);
        Assert.Equal(ConnectStatus.SessionConnected, Network.UtilityConnector.Status);
    }

    /// <summary>
    /// Whichever message is the first to get lost, the player ends up in the game, or at the login with a reason and a way to go on.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_line_that_breaks_or_falls_silent_during_the_login_leaves_nobody_waiting(bool isSilent)
    {
        var ends = new HashSet<string>();
        for (var message = 1; message <= 18; message++)
        {
            Realm.CutAt(message, isSilent);
            Game.LogIn();
            Assert.True(Runtime.RunUntil(() => Game.Result != null, 30), $"Nothing comes of message {message}");
            Runtime.Run(20);
            ends.Add(Game.Shown);
            Assert.True(Game.Shown is "game" or "no connection", $"{message}: {Game.Shown}");
            Assert.False(Game.IsBlocked);

            Realm.CutAt(0);
            if (Game.Shown == "game")
                Assert.NotNull(Ask());
            Game.Flush(EFlushMode.Restart);
            Runtime.Step(2);
        }
        Assert.Equal(2, ends.Count);
    }

    [Fact]
    public void A_server_that_is_not_there_is_told_of_at_once()
    {
        Realm.Dispose();
        Game.LogIn();
        Assert.True(Runtime.RunUntil(() => Game.Result != null, 1));
        Assert.Equal("no connection", Game.Shown);
    }

    [Fact]
    public void A_server_that_takes_no_calls_is_given_up_after_ten_seconds()
    {
        // A listener that accepts no connections gives callers no answer once its queue is full.
        using var listener = new Socket(SocketType.Stream, ProtocolType.Tcp);
        listener.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        listener.Listen(0);
        var address = (IPEndPoint)listener.LocalEndPoint!;
        using var first = new TcpClient("127.0.0.1", address.Port);

        // Without the meter, frames don't wait for an answer that never comes.
        NetworkRun.Current.Meter = null;
        NetworkManager.ConnectionInfo.GatewayPort = (ushort)address.Port;
        Game.LogIn();
        Runtime.Run(9.5);
        Assert.Null(Game.Result);
        Runtime.Run(1);
        Assert.Equal("no connection", Game.Shown);
    }

    [Fact]
    public void A_refused_login_is_told_once_and_can_be_tried_again()
    {
        Enter();
        var me = NetworkManager.ConnectionInfo;
        Game.Flush(EFlushMode.Restart);
        Runtime.Step(2);
        Happened();
        // This account's token belongs to another player.
        BWKelvarManager.Instance.Kelvar = new Stranger(me.IdByPublisher);
        Game.LogIn();
        Runtime.Run(1);
        Assert.Equal(("refused", "FailedAuthenticate"), (Game.Shown, Happened()));
        BWKelvarManager.Instance.Kelvar = new LocalKelvar();
        Enter();
    }

    [Fact]
    public void A_closed_server_or_a_failed_check_of_it_leaves_nobody_waiting()
    {
        BWKelvarManager.Instance.Kelvar = new Stranger(5) { Server = EPlatformResult.Failed };
        Game.LogIn();
        Runtime.Run(1);
        Assert.Equal("no connection", Game.Shown);

        // During maintenance the player can only wait.
        BWKelvarManager.Instance.Kelvar = new Stranger(5) { Server = EPlatformResult.Maintenance };
        Game.LogIn();
        Runtime.Run(60);
        Assert.Equal(("UIMaintenancePopup", null), (Game.Shown, Game.Result));
    }

    /// <summary>A new player has to choose a civilization first. The login waits for that as long as it takes.</summary>
    [Fact]
    public void A_newcomer_chooses_a_civilization_and_gets_a_city()
    {
        Realm.Dispose();
        Realm = NewRealm(options => options with { NewcomersChoose = true });
        Game.LogIn();
        Assert.True(Runtime.RunUntil(() => Game.Shown == "choice", 5));
        Runtime.Run(60);
        Network.CreateAccount(ECivilizationType.None);
        Runtime.Step(5);
        Assert.Equal("FailedCreateCharacter", Happened());
        Network.CreateAccount(ECivilizationType.Korea);
        Assert.True(Runtime.RunUntil(() => Game.Shown == "game", 5));
        Assert.NotNull(Ask());
        Assert.Equal("", Happened());
    }

    /// <summary>During the choice there is no login screen to go back to.</summary>
    [Fact]
    public void A_newcomer_whose_line_breaks_comes_back_to_the_choice()
    {
        Realm.Dispose();
        Realm = NewRealm(options => options with { NewcomersChoose = true });
        Game.LogIn();
        Assert.True(Runtime.RunUntil(() => Game.Shown == "choice", 5));
        Realm.CutAt(1, isSilent: true);
        Network.CreateAccount(ECivilizationType.Korea);
        Assert.True(Runtime.RunUntil(() => Events.Contains("Reconnect"), 30));
        Assert.True(Runtime.RunUntil(() => Game.Shown == "choice", 5));
    }

    private sealed class Stranger(long account) : LocalKelvar
    {
        public EPlatformResult Server { get; init; }

        public override Task<PlatformUser?> SignIn() => Task.FromResult<PlatformUser?>(new PlatformUser(account, "guess", "", 9999));

        public override Task<EPlatformResult> CheckMaintenance(string gameServerCode) => Task.FromResult(Server);
    }
}
