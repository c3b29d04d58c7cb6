namespace Engine;

/// <summary>
/// The collector keeps the room of what is gone, after the start and after many windows as much as their objects took, and so does the system's
/// allocator. The collector gives it back only in a pause of several frames, so this waits until the player has touched nothing for a while.
/// </summary>
internal sealed class HeapRest : RuntimePart
{
    private const double RestSeconds = 10;

    // Less is not worth the pause.
    private const long MuchRoom = 16 << 20;

    private double _lookAt = RestSeconds;

    // The last touch before the rest in which spare room was given back.
    private double _restedSince = double.NaN;

    protected internal override void Begin(Runtime runtime) => runtime.At(FrameStep.Destroy, Look);

    private void Look()
    {
        if (GameClock.RealTime < _lookAt)
            return;
        _lookAt = GameClock.RealTime + RestSeconds;
        var touchedAt = InputQueue.Current.LastAt;
        if (GameClock.RealTime < touchedAt + RestSeconds)
            return;
        var heap = GC.GetGCMemoryInfo(GCKind.Any);
        var needed = heap.HeapSizeBytes - heap.FragmentedBytes;
        var hasMuchRoom = heap.TotalCommittedBytes >= needed + MuchRoom;
        if (hasMuchRoom)
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        if (hasMuchRoom || _restedSince != touchedAt)
            Task.Run(Device.ReturnSpareMemory);
        _restedSince = touchedAt;
    }
}
