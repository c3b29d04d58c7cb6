using System.Runtime.CompilerServices;
using Engine;
using Realm;
using Verdanth;
using Verdanth.Luck;

namespace Tests.Benchmarks;

/// <summary>
/// `play [minutes] [seed] [longest search, in minutes] [blind]`: the random player opens every window of the grown city, and then plays on
/// for an hour of the game's time, in which memory may grow by 3 %. The realm shares the process. Blind, it has no window and holds no
/// pictures.
/// </summary>
internal static class MemoryRun
{
    private const int Stretch = 20;
    private const int RestSeconds = 1900;

    public static int Run(int minutes, int seed, int searchMinutes, bool isBlind)
    {
        var host = isBlind ? new Host() : new WindowHost("Hour") { FramesPerPicture = 12 };
        using var play = new RandomPlay(host, seed, static fault => Console.WriteLine($"FAULT {fault}"));
        play.Player.MayQuit = false;
        while (play.Windows.Missing.Any() && play.Ground.Seconds < searchMinutes * 60)
        {
            play.Player.Tour();
            play.Play(Stretch);
        }
        Console.WriteLine($"| not opened | {string.Join(' ', play.Windows.Missing)} |");
        // Looking through everything leaves something behind, so it comes before the figure to compare with.
        Growth.Tell();
        var warm = Measure(play);
        var last = warm;
        var worlds = CountWorlds(play);
        for (var played = 0; played < minutes; played += Stretch)
        {
            play.Play(Stretch);
            last = Measure(play);
        }
        Growth.Tell();
        worlds = CountWorlds(play) - worlds;
        last -= worlds * MeasureWorld(play);
        Console.WriteLine(
            $"| memory after {minutes} more minutes, without {worlds} more worlds of the realm | {100.0 * last / warm:F1} % |"
        );
        return Math.Min(play.Faults.Count, 1);
    }

    // Apart from `Run`, whose stack would hold on to the realm of that moment for the whole hour.
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static int CountWorlds(RandomPlay play) => play.Ground.Realm.RunningWorlds.Count();

    // The realm begins a world when somebody comes to it, and that is none of the game's growth.
    private static long MeasureWorld(RandomPlay play)
    {
        var realm = play.Ground.Realm;
        var unused = WorldsFeature.Kingdoms;
        while (realm.RunningWorlds.ToList().Exists(world => world.WorldId == unused))
            unused--;
        var before = ProcessMemory.Take();
        realm.Post(() => realm.World(unused));
        play.Ground.Run(1);
        var taken = ProcessMemory.Take() - before;
        Console.WriteLine($"| a world of the realm | {taken >> 10:N0} KB |");
        return taken;
    }

    // Another's city brings its own pictures, and windows wait in their pools for half an hour: memory can only be compared at home, after
    // a rest.
    private static long Measure(RandomPlay play)
    {
        Order.CloseEverything(play.Ground);
        CameraSettingResource.Instance.TryCameraAction(CameraActionTargetType.MyVillage).Forget();
        play.Ground.Runtime.Run(RestSeconds, 1);
        Order.CloseEverything(play.Ground);
        var memory = ProcessMemory.Take();
        Console.WriteLine(
            $"| {play.Ground.Seconds / 60:F0} minutes | {memory >> 10:N0} KB, {GC.GetTotalMemory(true) >> 10:N0} KB of objects, {Assets.Atlases.Sum(static one => one.Bytes) >> 10:N0} KB of atlases |"
        );
        return memory;
    }
}
