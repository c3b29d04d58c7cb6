using Engine;
using Xunit;

namespace Verdanth.Tests;

/// <summary>The client adds the player's power up by itself; the rankings show the realm's sum.</summary>
public sealed class PowerTests : CityTest
{
    protected override bool Grown => true;

    private long InRankings()
    {
        long power = 0;
        InRealm(player => power = Realm!.Features.Sum(feature => feature.PowerOf(player)));
        Until(() => power > 0);
        return power;
    }

    [Fact]
    public void Both_sums_agree_also_after_a_research_that_a_shortcut_collects()
    {
        Assert.Equal(InRankings(), Power);

        var academy = ResearchManager.Instance;
        academy.StartUpgrade(academy.GetFirstResearchable()!, instant: false).Forget();
        Until(() => academy.IsRunning);
        WaitFor(academy.RunningTimeJob!);
        Runtime.Run(1, 0.1);
        var before = Power;
        ShortcutManager.Instance.StartShortcut("OpenResearchPopup()");
        Until(() => Power > before, 5);
        Assert.Equal(InRankings(), Power);
        Assert.Equal("", Errors());
    }
}
