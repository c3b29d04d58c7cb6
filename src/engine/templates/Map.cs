using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>A dictionary that content files can fill. It keeps the order of the file, which matters for some of them.</summary>
public class Map<TKey, TValue> : IReadOnlyDictionary<TKey, TValue>
    where TKey : notnull
{
    private readonly OrderedDictionary<TKey, TValue> _entries = [];

    /// <summary>Set when all objects made from one file use this map, so that it can no longer be changed.</summary>
    internal bool IsShared { private get; set; }

    public int Count => _entries.Count;
    public IEnumerable<TKey> Keys => _entries.Keys;
    public IEnumerable<TValue> Values => _entries.Values;

    public TValue this[TKey key]
    {
        get => _entries[key];
        set
        {
            if (IsShared)
                throw new InvalidOperationException("Other objects have this map too");
            _entries[key] = value;
        }
    }

    /// <summary>Returns the key's value, or the fallback when the key is missing or null.</summary>
    public TValue? Get(TKey? key, TValue? fallback = default) =>
        key is not null && _entries.TryGetValue(key, out var value) ? value : fallback;

    /// <summary>Returns the entry at this index, in the order of the file.</summary>
    public KeyValuePair<TKey, TValue> At(int index) => _entries.GetAt(index);

    public bool ContainsKey(TKey key) => _entries.ContainsKey(key);

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value) => _entries.TryGetValue(key, out value);

    public OrderedDictionary<TKey, TValue>.Enumerator GetEnumerator() => _entries.GetEnumerator();

    IEnumerator<KeyValuePair<TKey, TValue>> IEnumerable<KeyValuePair<TKey, TValue>>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
