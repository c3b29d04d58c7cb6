namespace Engine;

/// <summary>Lends an empty list for the length of a `using`, so that work done in every frame allocates none. Uses may nest.</summary>
internal readonly ref struct BorrowedList<T>
{
    [ThreadStatic]
    private static Stack<List<T>>? _spare;

    public BorrowedList() => Items = _spare is { Count: > 0 } ? _spare.Pop() : [];

    public List<T> Items { get; }

    public void Dispose()
    {
        Items.Clear();
        _spare ??= [];
        _spare.Push(Items);
    }
}
