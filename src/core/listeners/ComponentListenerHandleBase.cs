namespace Verdanth;

/// <summary>Stands for one registration; clearing it ends the registration, once. Like any disposable it can end with a lifetime.</summary>
public abstract class ComponentListenerHandleBase : IDisposable
{
    public abstract void Clear();

    void IDisposable.Dispose() => Clear();

    public void AddTo(ComponentListenerHandleContainer container) => container.Add(this);
}

/// <summary>The registrations of one listener, cleared together when it is released or bound anew.</summary>
public sealed class ComponentListenerHandleContainer
{
    private readonly List<ComponentListenerHandleBase> _listeners = [];

    public void Add(ComponentListenerHandleBase handle) => _listeners.Add(handle);

    [Listed]
    public void Remove(ComponentListenerHandleBase handle)
    {
        _listeners.Remove(handle);
        handle.Clear();
    }

    public void Clear()
    {
        // Clearing may run foreign code; what that adds belongs to the next use.
        if (_listeners.Count == 0)
            return;
        var held = _listeners.ToArray();
        _listeners.Clear();
        foreach (var handle in held)
            handle.Clear();
    }
}
