using Verdanth.Luck;

namespace Tests.Benchmarks;

/// <summary>
/// `luck [minutes] [seed] [trace] [deaths]`: the random player with bad luck, without a window and as fast as it goes. Tells each fault,
/// and the windows that were not reached. With `deaths` game and realm are killed again and again, and nothing else goes wrong.
/// </summary>
internal static class LuckRun
{
    private const int MinutesBetweenReports = 20;

    public static int Run(int minutes, int seed, bool isTraced, bool isDeadly)
    {
        using var play = new RandomPlay(new OddHost(), seed, static fault => Console.WriteLine($"FAULT {fault}"), isDeadly);
        if (isTraced)
            play.Player.Acted += act => Console.WriteLine($"ACT {play.Ground.Seconds:F2} {act}");
        for (var played = 0; played < minutes; played += MinutesBetweenReports)
        {
            play.Play(Math.Min(MinutesBetweenReports, minutes - played));
            if (!isDeadly)
                play.Player.Tour();
            Console.WriteLine($"| {play.Ground.Seconds / 60:F0} minutes | {play.Windows.Count} of {SeenWindows.All.Count} windows |");
        }
        Console.WriteLine($"| not reached | {string.Join(' ', play.Windows.Missing)} |");
        Console.WriteLine($"| deaths | {play.Deaths} |");
        Console.WriteLine($"| faults | {play.Faults.Count} |");
        return Math.Min(play.Faults.Count, 1);
    }
}
