namespace OBase.Type;

/// <summary>A record that can be cloned. The clone has the record's own class.</summary>
public interface ICustomCloneable
{
    object Clone();
}

/// <summary>A list of records that stores a clone of each record added to it.</summary>
public sealed class SharedList<T> : List<T>, ICollection<T>
    where T : class, ICustomCloneable
{
    public SharedList() { }

    internal SharedList(int capacity)
        : base(capacity) { }

    /// <summary>Stores the given records themselves, without cloning them.</summary>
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

    /// <summary>Adds the record itself, without cloning it: the message reader has just made it and keeps no reference.</summary>
    internal void AddOwn(T item) => base.Add(item);
}
