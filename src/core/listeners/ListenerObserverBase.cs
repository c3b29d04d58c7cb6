namespace Verdanth;

/// <summary>
/// The list of listeners behind every `ListenerObserver`. A pass, which is one call of `Invoke`, calls exactly the listeners that were in
/// the list when it began, in the order in which they were added. A listener added during a pass is first called in the next one; a
/// listener removed during a pass is still called in it. `Clear` ends a pass early.
/// </summary>
public abstract class ListenerObserverBase<TListener>
    where TListener : Delegate
{
    private readonly List<TListener> _listenerList = [];
    private readonly List<TListener> _removeWhileInvoking = [];
    private int _passes;
    private int _clears;

    /// <summary>Adds a listener and returns the handle that removes it again.</summary>
    public ComponentListenerHandle AddListener(TListener listener)
    {
        _listenerList.Add(listener);
        return new ComponentListenerHandle(this, listener);
    }

    /// <summary>
    /// Removes the listener; if it was added several times, only the latest registration. While listeners are being called, the removal
    /// waits until all calls have ended.
    /// </summary>
    protected virtual void RemoveListener(TListener listener)
    {
        if (_passes > 0)
        {
            _removeWhileInvoking.Add(listener);
            return;
        }
        var last = _listenerList.LastIndexOf(listener);
        if (last >= 0)
            _listenerList.RemoveAt(last);
    }

    private protected void ClearListeners()
    {
        _listenerList.Clear();
        _removeWhileInvoking.Clear();
        _clears++;
    }

    private protected Pass BeginPass() => new(this);

    private void EndPass()
    {
        _passes--;
        if (_passes > 0)
            return;
        for (var i = 0; i < _removeWhileInvoking.Count; i++)
            RemoveListener(_removeWhileInvoking[i]);
        _removeWhileInvoking.Clear();
    }

    /// <summary>
    /// One pass through the listeners, without a copy of the list. Must be disposed at its end, also after a listener's error.
    /// </summary>
    private protected readonly ref struct Pass
    {
        private readonly ListenerObserverBase<TListener> _observer;
        private readonly int _count;
        private readonly int _clears;

        public Pass(ListenerObserverBase<TListener> observer)
        {
            _observer = observer;
            _count = observer._listenerList.Count;
            _clears = observer._clears;
            observer._passes++;
        }

        public TListener? this[int position] =>
            position < _count && _clears == _observer._clears ? _observer._listenerList[position] : null;

        public void Dispose() => _observer.EndPass();
    }

    public sealed class ComponentListenerHandle(ListenerObserverBase<TListener> observer, TListener listener) : ComponentListenerHandleBase
    {
        private ListenerObserverBase<TListener>? _observer = observer;
        private TListener? _listener = listener;

        public override void Clear()
        {
            _observer?.RemoveListener(_listener!);
            _observer = null;
            _listener = null;
        }
    }
}
