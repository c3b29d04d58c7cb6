using System.Runtime;

namespace Verdanth;

/// <summary>Holds the garbage collector back, to tell its pauses from others.</summary>
public static class GarbageCollectorExample
{
    private const long Allowance = 200 << 20;

    public static bool IsEnabled => GCSettings.LatencyMode != GCLatencyMode.NoGCRegion;

    /// <summary>Also collects at once.</summary>
    public static void EnableGC()
    {
        if (!IsEnabled)
            GC.EndNoGCRegion();
        GC.Collect();
    }

    /// <summary>The collector comes back by itself when 200 MB have been used up.</summary>
    public static void DisableGC()
    {
        if (IsEnabled)
            GC.TryStartNoGCRegion(Allowance);
    }
}
