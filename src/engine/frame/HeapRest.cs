using System.Runtime;

namespace Engine;

/// <summary>
/// Left alone, the collector lets windows lie that were closed long ago, and takes new room for the next ones. So this has it look for garbage
/// beside the game whenever there is much. It also keeps the room of what is gone, and so does the system's allocator. The collector gives that
/// back only in a pause of several frames, so this waits until the player has touched nothing for a while.
/// </summary>
internal sealed class HeapRest : RuntimePart
{
    private const double RestSeconds = 10;

    // So long after the view has moved far it still counts as moving, though nobody touches anything.
    private const double MovingSeconds = 3;

    // While nothing but the map moves, a pause so often is enough.
    private const double LongRestSeconds = 120;

    // How often it looks for garbage, and how much is worth a collection beside the game. That holds up no frame for more than 2 ms.
    private const double GarbageSeconds = 1;
    private const long MuchGarbage = 12 << 20;

    // Less is not worth the pause: the map alone takes up to 20 MB more than a city.
    private const long MuchRoom = 24 << 20;

    private double _lookAt = RestSeconds,
        _findGarbageAt;

    // How often all objects were looked through, and what they took soon after the last time.
    private int _collections;
    private long _takenAfter;

    // So much new is worth a look at that alone. Left alone, the collector does so in the middle of a frame that makes much: that in which a window
    // opens.
    private const long MuchNew = 2 << 20;
    private int _youngCollections;
    private long _madeBefore,
        _madeAtLook;

    // A collection takes some milliseconds, so it begins in a frame that leaves as much time as this.
    private static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(9);

    // The last touch before spare room was given back, and how many pictures had left by then. A camera may fly without a touch.
    private (double Touch, int Gone) _rested = (double.NaN, 0);
    private double _restedAt;

    // The least that the collector has held after such a pause.
    private long? _least;

    // Without those of everything: the runtime counts them here too, but most go on beside the game, and close no gaps among new objects.
    private static int YoungCollections => GC.CollectionCount(0) - GC.CollectionCount(GC.MaxGeneration);

    private static long Committed => GC.GetGCMemoryInfo(GCKind.Any).TotalCommittedBytes;

    protected internal override void Begin(Runtime runtime)
    {
        runtime.At(FrameStep.Destroy, FindGarbageAtLast);
        runtime.At(FrameStep.Destroy, Look);
    }

    /// <summary>The frame's work is done, and the next frame begins only after that time.</summary>
    public void Use(TimeSpan rest)
    {
        if (rest < Pause || Assets.IsHurried)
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
            if (made < _madeBefore + MuchNew)
                return;
            GC.Collect(0, GCCollectionMode.Forced, blocking: true);
        }
        (_youngCollections, _madeBefore) = (YoungCollections, made);
    }

    // Frames that leave no time must not put it off for ever.
    private void FindGarbageAtLast()
    {
        if (GameClock.RealTime < _findGarbageAt + GarbageSeconds || Assets.IsHurried)
            return;
        FindGarbage();
        // While much is made at once, most of it is needed, and takes long to look at.
        var made = GC.GetTotalAllocatedBytes();
        if (made < _madeAtLook + MuchNew)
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
        else if (taken > _takenAfter + MuchGarbage)
            Task.Run(static () => GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false));
    }

    private void Look()
    {
        // What was needed on the way in stays for a moment.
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
        // How much of it is needed only a full collection tells, so its growth decides.
        if (_least is not { } least || Committed >= least + MuchRoom)
        {
            pools.EndShort();
            // Large objects stay where they are else, with all the room between them.
            GCSettings.LargeObjectHeapCompactionMode = GCLargeObjectHeapCompactionMode.CompactOnce;
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
            _least = Math.Min(Committed, _least ?? long.MaxValue);
        }
        Task.Run(Device.ReturnSpareMemory);
    }
}
