using System.Collections;

namespace Verdanth;

/// <summary>A pool over an array of slots that doubles up to a maximum; what finds no slot then is left to its owner.</summary>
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

    /// <summary>Takes from the lowest filled slot; the arguments go to the constructor if a new object is made.</summary>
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
