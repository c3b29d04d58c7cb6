using Xunit;

namespace Verdanth.Tests;

public class StartTests : BootTest
{
    [Fact]
    public void The_start_leads_through_the_login_into_the_game()
    {
        StartRealm();
        Until(() => SceneId == "DefaultScene");
        Assert.Equal("", Errors());
    }
}
