/*
 * Announces a change by calling the registered listeners synchronously, with up to five values.
 * Each class adds only the typed call; the base class keeps the list and the passes. `Invoke`
 * opens a pass, asks it for one listener after another until it gets null, and disposes it, which
 * lets waiting removals happen.
 */
namespace Verdanth;

/// <summary>Calls its listeners at once, within `Invoke`. For changes that a manager announces to many.</summary>
public class ListenerObserver : ListenerObserverBase<Action>
{
    public virtual void Invoke()
    {
        // `using` ends the pass even when a listener throws; otherwise the count of passes would
        // stay above zero and later removals would wait forever.
        using var pass = BeginPass();
        for (var i = 0; pass[i] is { } listener; i++)
            listener();
    }

    /// <summary>
    /// The variants with values have no such method, so their listeners leave only through their
    /// handles.
    /// </summary>
    public void Clear() => ClearListeners();
}

public sealed class ListenerObserver<T> : ListenerObserverBase<Action<T>>
{
    public void Invoke(T value)
    {
        using var pass = BeginPass();
        for (var i = 0; pass[i] is { } listener; i++)
            listener(value);
    }
}

public sealed class ListenerObserver<T1, T2> : ListenerObserverBase<Action<T1, T2>>
{
    public void Invoke(T1 value1, T2 value2)
    {
        using var pass = BeginPass();
        for (var i = 0; pass[i] is { } listener; i++)
            listener(value1, value2);
    }
}

public sealed class ListenerObserver<T1, T2, T3> : ListenerObserverBase<Action<T1, T2, T3>>
{
    /// <summary>
    /// A listener may call `Invoke` again: the inner pass takes its own count, and removals wait
    /// for the outermost pass.
    /// </summary>
    public void Invoke(T1 value1, T2 value2, T3 value3)
    {
        using var pass = BeginPass();
        for (var i = 0; pass[i] is { } listener; i++)
            listener(value1, value2, value3);
    }
}

public sealed class ListenerObserver<T1, T2, T3, T4> : ListenerObserverBase<Action<T1, T2, T3, T4>>
{
    [Listed]
    public void Invoke(T1 value1, T2 value2, T3 value3, T4 value4)
    {
        using var pass = BeginPass();
        for (var i = 0; pass[i] is { } listener; i++)
            listener(value1, value2, value3, value4);
    }
}

public sealed class ListenerObserver<T1, T2, T3, T4, T5> : ListenerObserverBase<Action<T1, T2, T3, T4, T5>>
{
    [Listed]
    public void Invoke(T1 value1, T2 value2, T3 value3, T4 value4, T5 value5)
    {
        using var pass = BeginPass();
        for (var i = 0; pass[i] is { } listener; i++)
            listener(value1, value2, value3, value4, value5);
    }
}
