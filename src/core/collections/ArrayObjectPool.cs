using System.Collections;

namespace Verdanth;

/// <summary>
/// A pool that keeps unused objects in an array. A full array doubles, up to `maxCapacity`; objects beyond that are not kept.
/// </summary>
[Listed]
public class ArrayObjectPool<T>(int initialCapacity, int maxCapacity) : IPool<T>, IPool, IEnumerable<T?>
    where T : class
{
    private readonly int _maxCapacity = maxCapacity;
    private T?[] _array = new T?[initialCapacity];

    /// <summary>The number of slots, not of the objects in them.</summary>
    public int Count => _array.Length;
    public bool HasReachedMaxCapacity => Count >= _maxCapacity;

    public void Enqueue(T element)
    {
        if (TryStore(element, 0) || HasReachedMaxCapacity)
            return;
        var added = _array.Length;
        AllocatePool();
        TryStore(element, added);
    }

    /// <summary>Returns the object in the lowest filled slot, or makes a new one with these constructor arguments.</summary>
    public T Dequeue(params object?[] arguments)
    {
        T? element = null;
        for (var i = 0; i < _array.Length && element is null; i++)
            (element, _array[i]) = (_array[i], null);
        element ??= CreateInstance(arguments);
        OnDequeue(element);
        return element;
    }

    protected virtual void AllocatePool() => Array.Resize(ref _array, Math.Min(2 * _array.Length, _maxCapacity));

    public virtual T CreateInstance(params object?[] arguments) => PoolItems.Create<T>(arguments);

    protected virtual void OnEnqueue(T element) => (element as IPoolItem)?.OnReturn();

    protected virtual void OnDequeue(T element) => (element as IPoolItem)?.OnReused();

    public IEnumerator<T?> GetEnumerator() => ((IEnumerable<T?>)_array).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private bool TryStore(T element, int from)
    {
        var slot = Array.IndexOf(_array, null, from);
        if (slot < 0)
            return false;
        OnEnqueue(element);
        _array[slot] = element;
        return true;
    }
}
