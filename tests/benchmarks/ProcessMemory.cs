using System.Runtime.InteropServices;
using Engine;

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

    /// <summary>
    /// What the resident memory is made of, in MB. Pictures that a renderer in software keeps are among the allocator's large pieces.
    /// </summary>
    public static string Describe()
    {
        var parts = $"{GC.GetTotalMemory(false) >> 20} of objects in {GC.GetGCMemoryInfo().TotalCommittedBytes >> 20}";
        if (!OperatingSystem.IsLinux())
            return parts;
        var kept = Allocated();
        var files = File.ReadLines("/proc/self/status")
            .First(static line => line.StartsWith("RssFile"))
            .Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries)[1];
        return $"{parts}, {kept.Large >> 20} of large pieces, {kept.Used >> 20} of small ones with {kept.Spare >> 20} kept for later, {int.Parse(files) >> 10} of code and other files";
    }

    /// <summary>The atlases whose pictures take most, in MB.</summary>
    public static string DescribeAtlases() =>
        string.Join(
            ", ",
            Assets
                .Atlases.Where(static one => one.Bytes >> 20 > 0)
                .OrderBy(static one => -one.Bytes)
                .Select(static one => $"{one.Name} {one.Bytes >> 20}")
        );

    [DllImport("libc", EntryPoint = "malloc_trim")]
    private static extern int GiveBack(nint spare);

    [DllImport("libc", EntryPoint = "mallinfo2")]
    private static extern AllocatorState Allocated();

    [StructLayout(LayoutKind.Explicit, Size = 80)]
    private readonly struct AllocatorState
    {
        [FieldOffset(32)]
        public readonly nint Large;

        [FieldOffset(56)]
        public readonly nint Used;

        [FieldOffset(64)]
        public readonly nint Spare;
    }
}
