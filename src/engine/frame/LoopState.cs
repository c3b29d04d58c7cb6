/*
 * Runs the per-frame work of components and of queued actions when the steps that Runtime hooks
 * call its Run methods. Join and Leave count a component in or out of up to three walks, by its
 * Kind. The object must be made on the main thread, whose id it keeps; other threads hand work
 * over through Post or RunOrPost.
 */
using System.Collections.Concurrent;

namespace Engine;

/// <summary>The frame loop of one run.</summary>
internal sealed class LoopState
{
    private readonly int _thread = Environment.CurrentManagedThreadId;
    private readonly ConcurrentQueue<Action> _posted = new();
    private readonly List<Action> _atEnd = [];
    private readonly FrameWalk _first,
        _frames,
        _late;

    public readonly FrameObservables Observables;
    public readonly MainContext Context;
    public readonly News News = new();
    public readonly WaitList Waits = new();

    public LoopState(ClockSource clock)
    {
        Observables = new FrameObservables(clock);
        Context = new MainContext(News);
        _first = new FrameWalk(
            static component =>
            {
                if (component.HadFirstFrame)
                    return;
                // Set before the call, so that an OnFirstFrame that throws or leads back here is
                // not called twice.
                component.HadFirstFrame = true;
                component.OnFirstFrame();
            },
            once: true
        );
        _frames = new FrameWalk(static component => component.OnFrame());
        _late = new FrameWalk(static component => component.OnLateFrame());
    }

    public bool IsMainThread => Environment.CurrentManagedThreadId == _thread;

    public void Post(Action action)
    {
        // Queued before Tell, so that a main thread woken by it finds the action.
        _posted.Enqueue(action);
        News.Tell();
    }

    public void RunOrPost(Action action)
    {
        // On the main thread the action runs at once, ahead of those already posted.
        if (IsMainThread)
            Guarded(action);
        else
            Post(action);
    }

    public void AtEnd(Action action) => _atEnd.Add(action);

    public void Join(Component component)
    {
        var kind = component.Kind;
        component.FrameStamp++;
        if (kind.HasFirstFrame && !component.HadFirstFrame)
            _first.Join(component);
        if (kind.HasFrame)
            _frames.Join(component);
        if (kind.HasLateFrame)
            _late.Join(component);
    }

    public void Leave(Component component)
    {
        var kind = component.Kind;
        component.FrameStamp++;
        if (kind.HasFirstFrame)
            _first.Leave();
        if (kind.HasFrame)
            _frames.Leave();
        if (kind.HasLateFrame)
            _late.Leave();
    }

    public void RunPosted()
    {
        // Actions that are posted by the actions run here wait for the next frame.
        for (var left = _posted.Count; left > 0 && _posted.TryDequeue(out var action); left--)
            Guarded(action);
    }

    public void RunFirstFrames() => _first.Run();

    public void RunFrames()
    {
        // Components that joined since the last walk get their first frame before their first
        // OnFrame.
        _first.Run();
        _frames.Run();
    }

    public void RunLateFrames()
    {
        _first.Run();
        _late.Run();
    }

    public void RunAtEnd()
    {
        // Count is read anew each time, so an action added by a running one still runs in this
        // frame, before the list is cleared.
        for (var i = 0; i < _atEnd.Count; i++)
            Guarded(_atEnd[i]);
        _atEnd.Clear();
    }

    private static void Guarded(Action action)
    {
        try
        {
            action();
        }
        catch (Exception e)
        {
            // Logged and not rethrown, so that the actions after it still run.
            Log.Exception(e, action.Method.DeclaringType?.FullName);
        }
    }
}
