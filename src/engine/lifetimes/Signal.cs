/*
 * Calls listeners in the order in which they were added. `Signal` passes everything on to a
 * `Signal<None>`, so that the list is handled only in `Signal<T>`. Adding or removing a `Listener`
 * replaces the array instead of changing it, so a `Raise` under way keeps walking the array it
 * began with, and `Gone` tells it which entries were removed since.
 */
namespace Engine;

/// <summary>An event without data. `Raise` calls those who listened when it began, except listeners that were removed meanwhile.</summary>
public sealed class Signal
{
    private readonly Signal<None> _inner = new();

    public bool IsHeard => _inner.IsHeard;

    /// <summary>
    /// The caller's own delegate is the key, and a static adapter casts it back for the call, so
    /// `Remove` can find it by an equal delegate.
    /// </summary>
    public IDisposable Listen(Action listener) => _inner.Listen(listener, static (listener, _) => ((Action)listener)());

    /// <summary>Listens until the lifetime ends.</summary>
    public IDisposable Listen(Lifetime until, Action listener) => Listen(listener).EndWith(until);

    public void Remove(Action listener) => _inner.RemoveKey(listener);

    public void Raise() => _inner.Raise(default);

    private readonly struct None;
}

/// <summary>An event with data. `Raise` calls those who listened when it began, except listeners that were removed meanwhile.</summary>
public sealed class Signal<T>
{
    private Listener[] _listeners = [];

    public bool IsHeard => _listeners.Length > 0;

    public IDisposable Listen(Action<T> listener) => Listen(listener, static (listener, value) => ((Action<T>)listener)(value));

    /// <summary>Listens until the lifetime ends.</summary>
    public IDisposable Listen(Lifetime until, Action<T> listener) => Listen(listener).EndWith(until);

    public void Remove(Action<T> listener) => RemoveKey(listener);

    public void Raise(T value)
    {
        foreach (var listener in _listeners)
        {
            if (listener.Gone)
                continue;
            // Caught for each listener, so that one that throws does not keep later ones from
            // being called.
            try
            {
                listener.Call(listener.Key, value);
            }
            catch (Exception e)
            {
                Log.Exception(e, listener.Key.Method.DeclaringType?.FullName);
            }
        }
    }

    internal IDisposable Listen(Delegate key, Action<Delegate, T> call)
    {
        var listener = new Listener(this, key, call);
        _listeners = [.. _listeners, listener];
        return listener;
    }

    internal void RemoveKey(Delegate key)
    {
        // Delegates are equal when method and target are, not only when they are the same object.
        // A listener added twice needs two removals, and the earlier entry goes first.
        foreach (var listener in _listeners)
            if (listener.Key == key)
            {
                listener.Dispose();
                return;
            }
    }

    private sealed class Listener(Signal<T> signal, Delegate key, Action<Delegate, T> call) : IDisposable
    {
        public readonly Delegate Key = key;
        public readonly Action<Delegate, T> Call = call;
        public bool Gone;

        public void Dispose()
        {
            if (Gone)
                return;
            Gone = true;
            signal._listeners = Array.FindAll(signal._listeners, one => one != this);
        }
    }
}
