namespace Verdanth;

/// <summary>
/// The registration of one listener. `Clear` removes the listener; calling it again does nothing. Like any disposable, the registration can
/// end with a lifetime.
/// </summary>
public abstract class ComponentListenerHandleBase : IDisposable
{
    public abstract void Clear();

    void IDisposable.Dispose() => Clear();

    public void AddTo(ComponentListenerHandleContainer container) => container.Add(this);
}

/// <summary>Registrations that are cleared together, such as all those of one widget.</summary>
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
        // Works on a copy: clearing may run code that adds new registrations, and those must stay.
        if (_listeners.Count == 0)
            return;
        var held = _listeners.ToArray();
        _listeners.Clear();
        foreach (var handle in held)
            handle.Clear();
    }
}
