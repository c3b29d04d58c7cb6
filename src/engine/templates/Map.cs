using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>A map that content files can fill. It keeps the order of the file, since some meanings hang on it.</summary>
public class Map<TKey, TValue> : IReadOnlyDictionary<TKey, TValue>
    where TKey : notnull
{
    private readonly OrderedDictionary<TKey, TValue> _entries = [];

    /// <summary>All objects made from one file have it, so that it can no longer be changed.</summary>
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

    /// <summary>Never throws: a missing or null key gives the fallback.</summary>
    public TValue? Get(TKey? key, TValue? fallback = default) =>
        key is not null && _entries.TryGetValue(key, out var value) ? value : fallback;

    /// <summary>The entry at that place of the file.</summary>
    public KeyValuePair<TKey, TValue> At(int index) => _entries.GetAt(index);

    public bool ContainsKey(TKey key) => _entries.ContainsKey(key);

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value) => _entries.TryGetValue(key, out value);

    public OrderedDictionary<TKey, TValue>.Enumerator GetEnumerator() => _entries.GetEnumerator();

    IEnumerator<KeyValuePair<TKey, TValue>> IEnumerable<KeyValuePair<TKey, TValue>>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
