namespace Engine;

/// <summary>
/// The collector keeps the room of what is gone: after many windows as much as their objects took. It gives that back only in a pause of
/// several frames, so this waits until the player has touched nothing for a while.
/// </summary>
internal sealed class HeapRest : RuntimePart
{
    private const double RestSeconds = 10;

    // Less is not worth the pause.
    private const long MuchRoom = 24 << 20;

    private double _lookAt = RestSeconds;

    protected internal override void Begin(Runtime runtime) => runtime.At(FrameStep.Destroy, Look);

    private void Look()
    {
        if (GameClock.RealTime < _lookAt)
            return;
        _lookAt = GameClock.RealTime + RestSeconds;
        if (GameClock.RealTime < InputQueue.Current.LastAt + RestSeconds)
            return;
        var heap = GC.GetGCMemoryInfo(GCKind.Any);
        var needed = heap.HeapSizeBytes - heap.FragmentedBytes;
        if (heap.TotalCommittedBytes < needed + MuchRoom)
            return;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        Device.ReturnSpareMemory();
    }
}
