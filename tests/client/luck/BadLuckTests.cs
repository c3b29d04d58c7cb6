using Xunit;

namespace Verdanth.Luck;

/// <summary>
/// Runs the random player for a few minutes. `Benchmarks.dll luck` does the same for hours; `luck 4 1 trace` prints the first test's run.
/// </summary>
public sealed class BadLuckTests
{
    [Fact]
    public void A_random_player_with_bad_luck_meets_no_fault()
    {
        List<string> faults = [];
        using var play = new RandomPlay(new OddHost(), seed: 1, faults.Add);

        play.Play(minutes: 4);

        // Ignores exceptions in handlers of messages that were filled with nonsense. Any change of the game changes which nonsense comes,
        // so this test would fail by chance. The long runs report such exceptions.
        faults.RemoveAll(static fault => fault.Contains($"{BadLuck.Kind.Twisted}: SC_"));
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        Assert.True(play.Windows.Count >= 10, $"The player got stuck after {play.Windows.Count} windows");
    }

    /// <summary>Kills game and realm at least five times. `Benchmarks.dll luck 60 1 deaths` does so a hundred times and more.</summary>
    [Fact]
    public void Whenever_game_or_realm_is_killed_all_that_the_player_was_told_is_there_again()
    {
        List<string> faults = [];
        using var play = new RandomPlay(new OddHost(), seed: 2, faults.Add, isDeadly: true);

        play.Play(minutes: 3);

        Assert.True(faults.Count == 0, string.Join('\n', faults));
        Assert.True(play.Deaths >= 5, $"Only {play.Deaths} deaths");
    }
}
