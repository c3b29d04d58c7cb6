/*
 * Tests a visit to a second realm and the way back to the first. Both tests log in at home, start
 * another realm and send the player there, either to look around or to meet a world that does not
 * answer. ComesHome checks the common end: a new login has succeeded, the state is World again and
 * the home realm replies.
 */
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

public class VisitTests : NetworkTest
{
    private static SocialServerManager Worlds => SocialServerManager.Instance;

    [Fact]
    public void A_guest_may_look_and_comes_home_as_the_player()
    {
        Enter();
        var home = NetworkManager.ConnectionInfo.GatewayPort;
        using var other = NewRealm();
        // NewRealm has set the shared gateway port to that of the other realm. Without this line
        // the login on the way home would go to the visited world.
        NetworkManager.ConnectionInfo.GatewayPort = home;
        Worlds.StartVisitServer("127.0.0.1", (ushort)other.GamePort);
        Assert.True(Game.IsBlocked);
        Assert.True(Runtime.RunUntil(() => !Game.IsBlocked, 5));
        Assert.Equal(SocialServerManager.ESocialState.Visit, Worlds.SocialState);
        Assert.Equal("", Happened());
        // A guest may not change anything, so the client does not even send this order.
        Assert.False(Network.SendToServer(new CS_REPAIR_WALL()));
        Assert.Equal(ConnectStatus.SessionConnected, Network.UtilityConnector.Status);

        Worlds.ReturnWorld();
        ComesHome();
        Assert.Equal("Reconnect", Happened());
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(3)]
    public void A_world_that_does_not_answer_sends_the_player_home(int message)
    {
        Enter();
        var home = NetworkManager.ConnectionInfo.GatewayPort;
        using var other = NewRealm();
        NetworkManager.ConnectionInfo.GatewayPort = home;
        // 0 stands for a world that is gone before the visit; the other numbers name the message
        // at which its line falls silent.
        if (message == 0)
            other.Dispose();
        else
            other.CutAt(message, isSilent: true);
        Worlds.StartVisitServer("127.0.0.1", (ushort)other.GamePort);
        Assert.True(Runtime.RunUntil(() => Events.Contains("Reconnect"), 40));
        ComesHome();
    }

    private void ComesHome()
    {
        Assert.True(Runtime.RunUntil(() => Game.Result is { Success: true }, 10));
        Runtime.Step(5);
        Assert.Equal(SocialServerManager.ESocialState.World, Worlds.SocialState);
        Assert.False(Game.IsBlocked);
        Assert.NotNull(Ask());
    }
}
