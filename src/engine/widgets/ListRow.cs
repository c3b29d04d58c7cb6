namespace Engine;

/// <summary>A row of a `ReuseList` while there is an object for it. The same row shows one index after another.</summary>
public class ListRow
{
    /// <summary>-1 while it waits for its next use.</summary>
    public int Index { get; internal set; } = -1;

    /// <summary>The index before; -1 where that means nothing any more.</summary>
    internal int LastIndex { get; set; } = -1;

    public SceneObject Root { get; set; } = null!;

    /// <summary>What the row was made of: it can only show indices of the same.</summary>
    public object? Kind { get; set; }

    /// <summary>Along the list.</summary>
    public float Size { get; internal set; }
}

/// <summary>Models that are made when they are first asked for.</summary>
public sealed class LazyList<T>(Func<int, T> make)
{
    private T[] _items = [];
    private bool[] _made = [];

    public int Count { get; private set; }

    public T this[int index]
    {
        get
        {
            ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual((uint)index, (uint)Count);
            if (!_made[index])
                (_items[index], _made[index]) = (make(index), true);
            return _items[index];
        }
    }

    /// <summary>Forgets all models.</summary>
    public void Reset(int count)
    {
        (_items, _made, Count) = (new T[count], new bool[count], count);
    }

    /// <summary>The first one that was made and is this, or -1.</summary>
    public int IndexOf(T item)
    {
        for (var i = 0; i < Count; i++)
            if (_made[i] && EqualityComparer<T>.Default.Equals(_items[i], item))
                return i;
        return -1;
    }
}
