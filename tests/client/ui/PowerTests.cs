using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests the player's power, which the client computes by itself while the rankings show the realm's sum.</summary>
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

    [Fact]
    public void The_figure_waits_for_its_trail_whatever_else_has_it_counted()
    {
        var academy = ResearchManager.Instance;
        academy.StartUpgrade(academy.GetFirstResearchable()!, instant: false).Forget();
        Until(() => academy.IsRunning);
        WaitFor(academy.RunningTimeJob!);
        Runtime.Run(1, 0.1);
        var before = Power;

        Visit(EBuildingType.Academy);
        var tapped = GameClock.RealTime;
        Until(() =>
        {
            // Every message about one of the player's marches updates the power, too.
            GovernorManager.Instance.UpdateGodPower();
            return Power > before;
        });
        // The result's icon rises for 0.9 s and then flies for 0.7 s. The number must not change before.
        Assert.True(GameClock.RealTime - tapped > 1.3);
        Assert.Equal(InRankings(), Power);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_hold_that_nobody_ends_lets_the_figure_go_by_itself()
    {
        var before = Power;
        GovernorManager.Instance.HoldGodPower();
        GovernorManager.Instance.SetGodPower(EGodPowerType.SoldierGodPower, static () => 0);
        Assert.Equal(before, Power);
        Until(() => Power < before, 5);
    }
}
