using System.Runtime;

namespace Verdanth;

/// <summary>Switches the garbage collector off for a while, to tell its pauses from others.</summary>
public static class GarbageCollectorExample
{
    private const long AllowedBytes = 200 << 20;

    public static bool IsEnabled => GCSettings.LatencyMode != GCLatencyMode.NoGCRegion;

    /// <summary>Switches the collector on again, and collects at once.</summary>
    public static void EnableGC()
    {
        if (!IsEnabled)
            GC.EndNoGCRegion();
        GC.Collect();
    }

    /// <summary>Switches the collector off. It comes back by itself after 200 MB of new objects.</summary>
    public static void DisableGC()
    {
        if (IsEnabled)
            GC.TryStartNoGCRegion(AllowedBytes);
    }
}
