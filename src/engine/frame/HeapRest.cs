using System.Runtime;

namespace Engine;

/// <summary>
/// Frees memory at moments when the player doesn't notice. Left alone, the garbage collector keeps windows that were closed long ago, and
/// takes new memory for the next ones. So this lets it collect in the background whenever there is much garbage. The collector and the
/// system's allocator also keep what was freed. The collector returns it only in a pause of several frames, so this waits until the player
/// has touched nothing for a while.
/// </summary>
internal sealed class HeapRest : RuntimePart
{
    // Seconds without a touch after which freed memory is returned.
    private const double RestSeconds = 10;

    // Seconds for which the camera's view counts as moving after it has moved far. The camera may also move without a touch.
    private const double MovingSeconds = 3;

    // Seconds until freed memory is returned again, while the player touches nothing and no pictures are unloaded.
    private const double LongRestSeconds = 120;

    // Seconds between two looks for garbage.
    private const double GarbageSeconds = 1;

    // Bytes of garbage that are worth a collection in the background. That holds up no frame for more than 2 ms.
    private const long MuchGarbageBytes = 12 << 20;

    // Freed memory is returned when the collector holds this many bytes more than `_leastCommitted`. A mere change from the city to the map
    // adds up to 20 MB.
    private const long MuchGrowthBytes = 24 << 20;

    private double _lookAt = RestSeconds,
        _findGarbageAt;

    // The number of full collections at the last look.
    private int _collections;

    // Bytes in use soon after the last full collection.
    private long _takenAfter;

    // Bytes of new objects after which the garbage collector's young generation is collected. Otherwise that would happen in a busy frame,
    // such as one in which a window opens.
    private const long MuchNewBytes = 2 << 20;
    private int _youngCollections;
    private long _madeBefore,
        _madeAtLook;

    // A collection takes some milliseconds, so it begins only when the frame has at least this much time left.
    private static readonly TimeSpan LeastRest = TimeSpan.FromMilliseconds(9);

    // The time of the last touch, and the number of pictures unloaded so far, when freed memory was last returned. The second also tells of
    // a camera that moved without a touch.
    private (double Touch, int Gone) _rested = (double.NaN, 0);
    private double _restedAt;

    // The least memory that the collector has kept after returning the rest, in bytes; null before the first time.
    private long? _leastCommitted;

    // How often only new objects were collected. `CollectionCount(0)` includes full collections, but most of these run in the background,
    // and leave the gaps between new objects.
    private static int YoungCollections => GC.CollectionCount(0) - GC.CollectionCount(GC.MaxGeneration);

    private static long Committed => GC.GetGCMemoryInfo(GCKind.Any).TotalCommittedBytes;

    protected internal override void Begin(Runtime runtime)
    {
        runtime.At(FrameStep.Destroy, FindGarbageAtLast);
        runtime.At(FrameStep.Destroy, Look);
    }

    /// <summary>
    /// Collects garbage if there is enough time. To be called when a frame's work is done; `rest` is the time until the next frame.
    /// </summary>
    public void Use(TimeSpan rest)
    {
        if (rest < LeastRest || Assets.IsHurried)
            return;
        if (GameClock.RealTime >= _findGarbageAt)
            FindGarbage();
        else
            FindYoungGarbage();
    }

    private void FindYoungGarbage()
    {
        var made = GC.GetTotalAllocatedBytes();
        if (_youngCollections == YoungCollections)
        {
            if (made < _madeBefore + MuchNewBytes)
                return;
            GC.Collect(0, GCCollectionMode.Forced, blocking: true);
        }
        (_youngCollections, _madeBefore) = (YoungCollections, made);
    }

    // Collects garbage even if no frame ever has time left.
    private void FindGarbageAtLast()
    {
        if (GameClock.RealTime < _findGarbageAt + GarbageSeconds || Assets.IsHurried)
            return;
        FindGarbage();
        // While many objects are made, most are still needed, and looking through them takes long. So new objects are collected only in
        // calmer times.
        var made = GC.GetTotalAllocatedBytes();
        if (made < _madeAtLook + MuchNewBytes)
            FindYoungGarbage();
        _madeAtLook = made;
    }

    private void FindGarbage()
    {
        _findGarbageAt = GameClock.RealTime + GarbageSeconds;
        var taken = GC.GetTotalMemory(forceFullCollection: false);
        var collections = GC.CollectionCount(GC.MaxGeneration);
        if (collections != _collections)
            (_collections, _takenAfter) = (collections, taken);
        else if (taken > _takenAfter + MuchGarbageBytes)
            Task.Run(static () => GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false));
    }

    private void Look()
    {
        // No memory is returned during loading and for a while after.
        if (Assets.IsHurried)
            _lookAt = GameClock.RealTime + RestSeconds;
        if (GameClock.RealTime < _lookAt)
            return;
        _lookAt = GameClock.RealTime + RestSeconds;
        var touchedAt = InputQueue.Current.LastAt;
        if (GameClock.RealTime < touchedAt + RestSeconds)
            return;
        var pools = Runtime.Part<PoolStore>();
        if (GameClock.RealTime < pools.LastShortUse + MovingSeconds)
        {
            _lookAt = GameClock.RealTime + 1;
            return;
        }
        var now = (touchedAt, PictureRoom.Current.Gone);
        if (_rested == now && GameClock.RealTime < _restedAt + LongRestSeconds)
            return;
        (_rested, _restedAt) = (now, GameClock.RealTime);
        // Only a full collection tells how much of the memory is in use, so its growth decides.
        if (_leastCommitted is not { } least || Committed >= least + MuchGrowthBytes)
        {
            pools.EndShort();
            // Otherwise large objects are never moved, and the gaps between them stay.
            GCSettings.LargeObjectHeapCompactionMode = GCLargeObjectHeapCompactionMode.CompactOnce;
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
            _leastCommitted = Math.Min(Committed, _leastCommitted ?? long.MaxValue);
        }
        Task.Run(Device.ReturnSpareMemory);
    }
}
