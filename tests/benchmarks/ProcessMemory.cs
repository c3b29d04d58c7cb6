using System.Runtime.InteropServices;

namespace Tests.Benchmarks;

/// <summary>What the whole process holds, pictures and all.</summary>
internal static class ProcessMemory
{
    /// <summary>
    /// Without the room that the collector and the system's allocator keep for later, which differs from one moment to the next.
    /// </summary>
    public static long Take()
    {
        // The first pass only lets go of what has a finalizer.
        for (var pass = 0; pass < 2; pass++)
        {
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
            GC.WaitForPendingFinalizers();
        }
        if (OperatingSystem.IsLinux())
            GiveBack(0);
        return Environment.WorkingSet;
    }

    [DllImport("libc", EntryPoint = "malloc_trim")]
    private static extern int GiveBack(nint spare);
}
