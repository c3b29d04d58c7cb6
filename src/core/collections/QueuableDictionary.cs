using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Verdanth;

/// <summary>A dictionary that is a queue, too: `Dequeue` removes the entry whose key was set longest ago.</summary>
[Listed]
public sealed class QueuableDictionary<TK, T> : IDictionary<TK, T?>
    where TK : notnull
{
    private readonly Dictionary<TK, T?> _dictionary = [];

    // The number of each key's latest entry in the queue. Entries of the key with other numbers are skipped: removing a key or setting it
    // again leaves its old entry in the queue.
    private readonly Dictionary<TK, long> _latestTurns = [];
    private readonly Queue<(TK Key, long Turn)> _queue = [];
    private long _lastTurn;

    public int Count => _dictionary.Count;
    public bool IsReadOnly => false;
    public ICollection<TK> Keys => _dictionary.Keys;
    public ICollection<T?> Values => _dictionary.Values;

    /// <summary>Returns null for a missing key. Setting a value moves its key to the end of the queue.</summary>
    public T? this[TK key]
    {
        get => _dictionary.GetValueOrDefault(key);
        set => Add(key, value);
    }

    public void Add(TK key, T? value)
    {
        _dictionary[key] = value;
        _latestTurns[key] = ++_lastTurn;
        _queue.Enqueue((key, _lastTurn));
        if (_queue.Count > 2 * _dictionary.Count + 32)
            DropStaleTurns();
    }

    public void Add(KeyValuePair<TK, T?> pair) => Add(pair.Key, pair.Value);

    public void AddIgnoreIfKeyExists(TK key, T? value)
    {
        if (!ContainsKey(key))
            Add(key, value);
    }

    [Listed]
    public void Enqueue(TK key, T? value) => Add(key, value);

    [Listed]
    public void EnqueueIgnoreIfKeyExists(TK key, T? value) => AddIgnoreIfKeyExists(key, value);

    /// <summary>
    /// Removes and returns the entry whose key was set longest ago. Returns the default pair when there is none, or when its value is null.
    /// </summary>
    public KeyValuePair<TK, T?> Dequeue()
    {
        while (_queue.TryDequeue(out var entry))
        {
            if (!IsCurrent(entry))
                continue;
            _latestTurns.Remove(entry.Key);
            _dictionary.Remove(entry.Key, out var value);
            return value is null ? default : new(entry.Key, value);
        }
        return default;
    }

    public bool Remove(TK key)
    {
        _latestTurns.Remove(key);
        return _dictionary.Remove(key);
    }

    public bool Remove(KeyValuePair<TK, T?> pair) => Remove(pair.Key);

    public void Clear()
    {
        _dictionary.Clear();
        _latestTurns.Clear();
        _queue.Clear();
    }

    public bool ContainsKey(TK key) => _dictionary.ContainsKey(key);

    public bool Contains(KeyValuePair<TK, T?> pair) => ContainsKey(pair.Key);

    public bool TryGetValue(TK key, [MaybeNullWhen(false)] out T? value) => _dictionary.TryGetValue(key, out value);

    public void CopyTo(KeyValuePair<TK, T?>[] array, int arrayIndex) =>
        ((ICollection<KeyValuePair<TK, T?>>)_dictionary).CopyTo(array, arrayIndex);

    public Dictionary<TK, T?>.Enumerator GetEnumerator() => _dictionary.GetEnumerator();

    IEnumerator<KeyValuePair<TK, T?>> IEnumerable<KeyValuePair<TK, T?>>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private bool IsCurrent((TK Key, long Turn) entry) => _latestTurns.TryGetValue(entry.Key, out var turn) && turn == entry.Turn;

    private void DropStaleTurns()
    {
        for (var i = _queue.Count; i > 0; i--)
        {
            var entry = _queue.Dequeue();
            if (IsCurrent(entry))
                _queue.Enqueue(entry);
        }
    }
}
