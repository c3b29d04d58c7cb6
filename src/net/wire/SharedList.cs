namespace OBase.Type;

/// <summary>A record that can be copied as its own kind.</summary>
public interface ICustomCloneable
{
    object Clone();
}

/// <summary>A list of records that keeps copies of what is added to it.</summary>
public sealed class SharedList<T> : List<T>, ICollection<T>
    where T : class, ICustomCloneable
{
    public SharedList() { }

    internal SharedList(int capacity)
        : base(capacity) { }

    /// <summary>Takes the records themselves.</summary>
    public SharedList(IEnumerable<T> items)
        : base(items) { }

    public new void Add(T item) => base.Add((T)item.Clone());

    void ICollection<T>.Add(T item) => Add(item);

    public new void AddRange(IEnumerable<T> items)
    {
        if (ReferenceEquals(items, this))
            items = [.. items];
        foreach (var item in items)
            Add(item);
    }

    /// <summary>For a reader, which made the record and hands it over.</summary>
    internal void AddOwn(T item) => base.Add(item);
}
