/*
 * Measures the commanders' stage in three ways: a plain frame, the change from one commander to
 * the next, and the memory left after many visits. Measure opens the stage, which MeasureChanges
 * needs as the current scene, and then makes two tours. Median does the timing for frames and
 * changes alike.
 */
using System.Diagnostics;
using System.Runtime.InteropServices;
using Engine;
using NetworkMessage;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>
/// The commanders' stage in the whole game. `stage` has no window and so leaves drawing out; `stage window` also loads the pictures, and
/// counts the textures.
/// </summary>
internal static class StageCosts
{
    private const int Frames = 300;
    private const int Changes = 40;
    private const int WarmVisits = 10;
    private const int Visits = 200;

    public static int Run(bool hasWindow) => WholeGame.Play(runtime => Measure(runtime, hasWindow), hasWindow: hasWindow);

    private static void Measure(Runtime runtime, bool hasWindow)
    {
        runtime.Run(3, 0.1);
        UIManager.Instance.ClosePopupAll();

        Visit(runtime, "CommanderScene");
        var frame = Median(Frames, _ => runtime.Step());
        Console.WriteLine($"| a frame of the stage | {frame:F2} ms |");
        MeasureChanges(runtime);
        // The short tour gives the reading with which that of the long one is to be compared.
        Tour(runtime, WarmVisits, hasWindow);
        Tour(runtime, Visits, hasWindow);
    }

    // The pictures of a commander come over several frames: the slowest one is what the player feels.
    private static void MeasureChanges(Runtime runtime)
    {
        var screen = (UICommanderScene2)UISceneManager.Instance.CurrentUIScene!;
        var list = screen.Owner.FindBelow<UICommanderList2>()!;
        var owned = CommanderManager.Instance.CommanderList;
        var slowest = new double[Changes];
        // Each turn picks the next owned commander and starts over at the end of the list: with 3
        // owned, turns 0 to 3 pick 0, 1, 2, 0. If the one picked is already shown, no frame is run
        // and its slowest stays 0.
        var whole = Median(
            Changes,
            turn =>
            {
                var next = owned[turn % owned.Count];
                list.ItemSelectEvent.Raise(next);
                // With a single run Median is just a stopwatch, here for one frame.
                while (screen.Commander != next)
                    slowest[turn] = Math.Max(slowest[turn], Median(1, _ => runtime.Step()));
            }
        );
        // Index 20 of the 40 sorted values is the slowest frame of a middling change, not the
        // worst frame of all.
        Array.Sort(slowest);
        Console.WriteLine($"| from the tap to the next commander | {whole:F1} ms, its slowest frame {slowest[Changes / 2]:F1} ms |");
    }

    private static double Median(int times, Action<int> work)
    {
        var taken = new double[times];
        for (var turn = 0; turn < times; turn++)
        {
            var started = Stopwatch.GetTimestamp();
            work(turn);
            taken[turn] = Stopwatch.GetElapsedTime(started).TotalMilliseconds;
        }
        Array.Sort(taken);
        return taken[times / 2];
    }

    private static void Tour(Runtime runtime, int visits, bool hasWindow)
    {
        const uint MostTextures = 100_000;
        for (var visit = 0; visit < visits; visit++)
        {
            Visit(runtime, "Pub");
            Visit(runtime, "CommanderScene");
        }
        // Ends in a third scene and lets time pass, so that neither of the toured scenes is open
        // when memory is read.
        Visit(runtime, "DefaultScene");
        runtime.Run(60, 1);
        var process = ProcessMemory.Take();
        // OpenGL has no call that lists textures, so each name from 1 to 100,000 is asked about;
        // names above that are not counted. Without a window the library is never called.
        var textures = hasWindow ? Enumerable.Range(1, (int)MostTextures).Count(static name => IsTexture((uint)name) != 0) : 0;
        Console.WriteLine(
            $"| after {visits} visits | objects {GC.GetTotalMemory(true) / 1024:N0} KB, process {process / 1024:N0} KB, {textures} textures |"
        );
    }

    private static void Visit(Runtime runtime, string scene)
    {
        UISceneManager.Instance.OpenScene(scene);
        runtime.RunUntil(() => !UISceneManager.Instance.IsSceneChanging, 10);
        runtime.Step(2);
    }

    [DllImport("libGL.so.1", EntryPoint = "glIsTexture")]
    private static extern byte IsTexture(uint name);
}
