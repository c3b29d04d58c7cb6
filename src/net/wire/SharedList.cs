namespace OBase.Type;

/// A record that can be copied as its own kind.
public interface ICustomCloneable
{
    object Clone();
}

/// A list of records that keeps copies of what is added to it.
public sealed class SharedList<T> : List<T>, ICollection<T> where T : class, ICustomCloneable
{
    public SharedList()
    {
    }

    internal SharedList(int capacity) : base(capacity)
    {
    }

    /// Takes the records themselves.
    public SharedList(IEnumerable<T> items) : base(items)
    {
    }

    public new void Add(T item) => base.Add((T)item.Clone());

    void ICollection<T>.Add(T item) => Add(item);

    public new void AddRange(IEnumerable<T> items)
    {
        if (ReferenceEquals(items, this)) items = [.. items];
        foreach (var item in items) Add(item);
    }

    /// For a reader, which made the record and hands it over.
    internal void AddOwn(T item) => base.Add(item);
}
