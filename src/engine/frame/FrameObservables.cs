/*
 * Advances R3's frame-based work by one step per `Run`, handing over the engine's frame number and
 * keeping an item only while its `MoveNext` returns true.
 */
using R3;

namespace Engine;

/// <summary>Runs what R3's observables have to do in each frame.</summary>
internal sealed class FrameObservables(ClockSource clock) : FrameProvider
{
    /// <summary>
    /// Guards `_joining` alone; only `Run` touches `_items`, so `MoveNext` may call `Register`,
    /// whose item waits for the next `Run`.
    /// </summary>
    private readonly Lock _gate = new();
    private readonly List<IFrameRunnerWorkItem> _joining = [];
    private readonly List<IFrameRunnerWorkItem> _items = [];

    public override long GetFrameCount() => clock.Frame;

    public override void Register(IFrameRunnerWorkItem callback)
    {
        lock (_gate)
            _joining.Add(callback);
    }

    public void Run()
    {
        lock (_gate)
        {
            _items.AddRange(_joining);
            _joining.Clear();
        }
        // Closes gaps in order: if B of A, B, C ends, C moves to index 1 and the last slot is cut.
        var kept = 0;
        for (var i = 0; i < _items.Count; i++)
        {
            var item = _items[i];
            bool stays;
            try
            {
                stays = item.MoveNext(clock.Frame);
            }
            catch (Exception e)
            {
                Log.Exception(e);
                stays = false;
            }
            if (stays)
                _items[kept++] = item;
        }
        _items.RemoveRange(kept, _items.Count - kept);
    }
}
