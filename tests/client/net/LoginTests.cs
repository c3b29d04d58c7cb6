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

    /// Whatever message is the last one heard, the player ends in the game or at the login with a reason, and can go on.
    [Fact]
    public void A_line_that_breaks_during_the_login_leaves_nobody_waiting()
    {
        var ends = new HashSet<string>();
        for (var message = 1; message <= 20; message++)
        {
            Realm.CutAt(message);
            Game.LogIn();
            Assert.True(Runtime.RunUntil(() => Game.Result != null, 30), $"Nothing comes of a cut at message {message}");
            Runtime.Run(10);
            ends.Add(Game.Shown);
            Assert.True(Game.Shown is "game" or "no connection", $"{message}: {Game.Shown}");
            Assert.False(Game.IsBlocked, $"{message} {Network.SocialConnector.ReconnectController.CurrentState} {Network.SocialConnector.ReconnectController.ReconnectTryCount} {string.Join(' ', Events)}");

            Realm.CutAt(0);
            if (Game.Shown == "game") Assert.NotNull(Ask());
            Game.Flush(GameStarter.EFlushMode.Restart);
            Runtime.Step(2);
        }
        Assert.Equal(2, ends.Count);
    }
}
