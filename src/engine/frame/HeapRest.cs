namespace Engine;

/// <summary>
/// The collector keeps the room of what is gone, after the start and after many windows as much as their objects took, and so does the system's
/// allocator. The collector gives it back only in a pause of several frames, so this waits until the player has touched nothing for a while.
/// </summary>
internal sealed class HeapRest : RuntimePart
{
    private const double RestSeconds = 10;

    // While nothing but the map moves, a pause so often is enough.
    private const double LongRestSeconds = 120;

    // Less is not worth the pause.
    private const long MuchRoom = 16 << 20;

    private double _lookAt = RestSeconds;

    // The last touch before spare room was given back, and how many pictures had left by then. A camera may fly without a touch.
    private (double Touch, int Gone) _rested = (double.NaN, 0);
    private double _restedAt;

    // The least that the collector has held after such a pause.
    private long? _least;

    private static long Committed => GC.GetGCMemoryInfo(GCKind.Any).TotalCommittedBytes;

    protected internal override void Begin(Runtime runtime) => runtime.At(FrameStep.Destroy, Look);

    private void Look()
    {
        if (GameClock.RealTime < _lookAt)
            return;
        _lookAt = GameClock.RealTime + RestSeconds;
        var touchedAt = InputQueue.Current.LastAt;
        if (GameClock.RealTime < touchedAt + RestSeconds)
            return;
        var now = (touchedAt, PictureRoom.Current.Gone);
        if (_rested == now && GameClock.RealTime < _restedAt + LongRestSeconds)
            return;
        (_rested, _restedAt) = (now, GameClock.RealTime);
        // How much of it is needed only a full collection tells, so its growth decides.
        if (_least is not { } least || Committed >= least + MuchRoom)
        {
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
            _least = Math.Min(Committed, _least ?? long.MaxValue);
        }
        Task.Run(Device.ReturnSpareMemory);
    }
}
