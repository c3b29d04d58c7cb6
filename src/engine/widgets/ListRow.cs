namespace Engine;

/// <summary>A row of a `ReuseList`, with its object. It shows one index after another as the list scrolls.</summary>
public class ListRow
{
    /// <summary>The index that the row shows; -1 while it waits for its next use.</summary>
    public int Index { get; internal set; } = -1;

    /// <summary>The index that the row showed before; -1 when that may mean another entry by now.</summary>
    internal int LastIndex { get; set; } = -1;

    public SceneObject Root { get; set; } = null!;

    /// <summary>
    /// Tells which kind of row this is, such as its template, in a list with several kinds. The list keeps some unused rows of each kind;
    /// which entries a row can show is up to `CanShow`.
    /// </summary>
    public object? Kind { get; set; }

    /// <summary>The row's size along the list, in canvas units.</summary>
    public float Size { get; internal set; }
}

/// <summary>A list that makes each of its items when that item is first asked for.</summary>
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

    /// <summary>Drops all items that were made, and sets how many the list has.</summary>
    public void Reset(int count)
    {
        (_items, _made, Count) = (new T[count], new bool[count], count);
    }

    /// <summary>Returns the index of an item that was made already; -1 for any other.</summary>
    public int IndexOf(T item)
    {
        for (var i = 0; i < Count; i++)
            if (_made[i] && EqualityComparer<T>.Default.Equals(_items[i], item))
                return i;
        return -1;
    }
}
