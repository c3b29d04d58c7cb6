using System.Collections;

namespace Verdanth;

/// <summary>An object that is told when it is put into a pool and when it is taken out.</summary>
public interface IPoolItem
{
    void OnReturn();
    void OnReused();
}

public interface IPool
{
    int Count { get; }
}

public interface IPool<T>
    where T : class
{
    void Enqueue(T element);
    T Dequeue(params object?[] arguments);
    T CreateInstance(params object?[] arguments);
}

/// <summary>Keeps unused objects. `Dequeue` returns the one that was put in first, or a new one when the pool is empty.</summary>
public class ObjectPool<T> : IPool<T>, IPool, IEnumerable<T>
    where T : class
{
    private readonly Queue<T> _queue = [];

    public int Count => _queue.Count;

    public void Enqueue(T element)
    {
        _queue.Enqueue(element);
        OnEnqueue(element);
    }

    /// <summary>Returns a pooled object, or makes a new one with these constructor arguments.</summary>
    public T Dequeue(params object?[] arguments)
    {
        var element = _queue.TryDequeue(out var pooled) ? pooled : CreateInstance(arguments);
        OnDequeue(element);
        return element;
    }

    /// <summary>Returns a pooled object without telling it that it is used again; null when the pool is empty.</summary>
    [Listed]
    public T? DequeueWithoutPostEvent() => _queue.TryDequeue(out var pooled) ? pooled : null;

    public virtual T CreateInstance(params object?[] arguments) => PoolItems.Create<T>(arguments);

    protected virtual void OnEnqueue(T element) => (element as IPoolItem)?.OnReturn();

    protected virtual void OnDequeue(T element) => (element as IPoolItem)?.OnReused();

    public IEnumerator<T> GetEnumerator() => _queue.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

internal static class PoolItems
{
    public static T Create<T>(object?[] arguments)
        where T : class => arguments.Length == 0 ? Activator.CreateInstance<T>() : (T)Activator.CreateInstance(typeof(T), arguments)!;
}
