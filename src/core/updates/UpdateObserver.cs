using System.Runtime.InteropServices;

namespace Verdanth;

/// <summary>
/// The listeners of one update group. With a time limit, `Invoke` stops when the time is over, but calls at least one listener. `type`
/// tells with which listener the next `Invoke` begins, and whether listeners are removed after a call.
/// </summary>
public sealed class UpdateObserver(UpdaterPreset.EUpdateType type, double timeOutMS = 0)
{
    private readonly List<Listener> _listeners = [];
    private bool _hasCleared;

    public ComponentListenerHandleBase AddListener(Action action)
    {
        var listener = new Listener(this, action);
        _listeners.Add(listener);
        return listener;
    }

    public void Clear()
    {
        foreach (var listener in _listeners)
            listener.Clear();
    }

    /// <summary>
    /// Calls the listeners. A listener that is added meanwhile waits for the next `Invoke`; one that is removed meanwhile is not called any
    /// more.
    /// </summary>
    public void Invoke()
    {
        if (_hasCleared)
            _listeners.RemoveAll(static listener => listener.Action is null);
        _hasCleared = false;
        var count = _listeners.Count;
        if (count == 0)
            return;

        // Begins with a random listener, so that each gets a turn even if the time is always too short for all.
        if (type is UpdaterPreset.EUpdateType.TimeOut or UpdaterPreset.EUpdateType.TImeOut_Remove or UpdaterPreset.EUpdateType.DeadTimeOut)
            MoveToEnd(Chance.Below(count));
        var called = Call(count);
        switch (type)
        {
            case UpdaterPreset.EUpdateType.TImeOut_Remove or UpdaterPreset.EUpdateType.DeadTimeOut:
                _listeners.RemoveRange(0, count);
                break;
            case UpdaterPreset.EUpdateType.DelayByMS_Remove:
                _listeners.RemoveRange(0, called);
                break;
            case UpdaterPreset.EUpdateType.DelayByMS when called < count:
                MoveToEnd(called);
                break;
        }
    }

    private int Call(int count)
    {
        var hasLimit = type != UpdaterPreset.EUpdateType.None;
        var end = hasLimit ? GameClock.WorkTime + timeOutMS / 1000 : 0;
        for (var i = 0; i < count; i++)
        {
            var listener = _listeners[i];
            if (type != UpdaterPreset.EUpdateType.DeadTimeOut || (GameClock.RealTime - listener.Since) * 1000 <= timeOutMS)
                listener.Call();
            if (hasLimit && GameClock.WorkTime >= end)
                return i + 1;
        }
        return count;
    }

    private void MoveToEnd(int count)
    {
        var all = CollectionsMarshal.AsSpan(_listeners);
        all[..count].Reverse();
        all[count..].Reverse();
        all.Reverse();
    }

    private sealed class Listener(UpdateObserver observer, Action action) : ComponentListenerHandleBase
    {
        public readonly double Since = GameClock.RealTime;
        public Action? Action = action;

        public void Call()
        {
            try
            {
                Action?.Invoke();
            }
            catch (Exception e)
            {
                Log.Exception(e, Action?.Method.DeclaringType?.FullName);
            }
        }

        public override void Clear()
        {
            Action = null;
            observer._hasCleared = true;
        }
    }
}
