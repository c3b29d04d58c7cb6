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
}
