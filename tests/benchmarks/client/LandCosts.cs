/*
 * Drives the methods of LandBenchmarks without their framework and prints time and allocation for
 * each. Run does the set-up and clean-up that the attributes would otherwise trigger. Measure
 * plays a kind of frame for two rounds on one live scene, so later measurements inherit the state
 * that earlier ones left.
 */
namespace Tests.Benchmarks;

/// <summary>The frames of `LandBenchmarks` in the main thread's processor time, which other work on the machine hardly disturbs.</summary>
internal static class LandCosts
{
    private const int Frames = 600;
    private const int ZoomRounds = 3;

    public static int Run()
    {
        var land = new LandBenchmarks();
        land.Start();
        Measure("A frame of panning", Frames, land.A_frame_of_panning);
        Measure("A frame with a new flag", Frames, land.A_frame_with_a_new_flag);
        Measure("A frame with a cleared block", Frames, land.A_frame_with_a_cleared_block);
        // 360 frames make three whole trips, so both rounds start at the city.
        Measure("A frame from the city to the plan and back", ZoomRounds * LandBenchmarks.ZoomFrames, land.StepZoom);
        land.Stop();

        // The far view needs a new instance, since Stop has disposed of the first one's runtime.
        land = new LandBenchmarks();
        land.StartFarOut();
        Measure("A frame of the plan", Frames, land.A_frame_of_the_plan);
        land.Stop();
        return 0;
    }

    // The first round also pays for compiling and for filling the pools.
    private static void Measure(string what, int frames, Action frame)
    {
        var times = new double[frames];
        foreach (var round in new[] { "first", "again" })
        {
            var allocated = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < frames; i++)
            {
                var begin = ProcessorTime.OfThread;
                frame();
                times[i] = ProcessorTime.OfThread - begin;
            }
            var bytes = (GC.GetAllocatedBytesForCurrentThread() - allocated) / frames;
            Console.WriteLine($"{what}, {round}: {times.Average():0.00} ms, slowest {times.Max():0.0} ms, {bytes} bytes");
        }
    }
}
