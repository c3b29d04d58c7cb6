using Engine;
using Verdanth;

namespace Tests.Play;

/// <summary>
/// `tools/tour` plays all walks of the game in one language and one size, which it names in the environment. Each picture is then
/// inspected, and each window that a walk passes leaves a picture of its own.
/// </summary>
internal static class Tour
{
    private const double SettleSeconds = 0.3;

    private static readonly string[] Size = (Environment.GetEnvironmentVariable("TOUR_SIZE") ?? "1280x720").Split('x');
    private static readonly HashSet<string> Seen = [];
    private static UIBase? _front;
    private static double _frontSince;

    public static string? Folder { get; } = Environment.GetEnvironmentVariable("TOUR_FOLDER");
    public static string? Language { get; } = Environment.GetEnvironmentVariable("TOUR_LANGUAGE");
    public static int Width => int.Parse(Size[0]);
    public static int Height => int.Parse(Size[1]);
    public static bool IsOn => Folder is not null;

    /// <summary>Called in each frame: takes a picture of a window that has stood in front for a moment, once for each kind.</summary>
    public static void Watch(Runtime runtime)
    {
        var front = Inspection.Front;
        if (front != _front)
            (_front, _frontSince) = (front, GameClock.RealTime);
        if (front is null || GameClock.RealTime - _frontSince < SettleSeconds || !Seen.Add(Inspection.NameOf(front)))
            return;
        var name = $"passed/{Inspection.NameOf(front)}";
        runtime.Host.Capture(Path.Combine(Folder!, name + ".png"));
        Note(name);
    }

    /// <summary>Writes down which window a picture shows, and what is wrong with it.</summary>
    public static void Note(string picture)
    {
        if (!IsOn || Inspection.Front is not { } front)
            return;
        var window = Inspection.NameOf(front);
        File.AppendAllLines(Path.Combine(Folder!, $"{Environment.ProcessId}.seen"), [$"{window}\t{picture}"]);
        File.AppendAllLines(
            Path.Combine(Folder!, $"{Environment.ProcessId}.faults"),
            Inspection.Of(front).ConvertAll(fault => $"{window}\t{fault}\t{picture}")
        );
    }
}
