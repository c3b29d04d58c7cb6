using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Verdanth;

/// <summary>A map that also hands its entries out in the order in which their keys were last added.</summary>
public sealed class QueuableDictionary<TK, T> : IDictionary<TK, T?>
    where TK : notnull
{
    private readonly Dictionary<TK, T?> _dictionary = [];

    // The turn under which a key waits now. A queued turn that differs from it is stale: removing a key or adding it
    // again leaves its old turn in the queue, to be skipped later.
    private readonly Dictionary<TK, long> _turns = [];
    private readonly Queue<(TK Key, long Turn)> _queue = [];
    private long _lastTurn;

    public int Count => _dictionary.Count;
    public bool IsReadOnly => false;
    public ICollection<TK> Keys => _dictionary.Keys;
    public ICollection<T?> Values => _dictionary.Values;

    /// <summary>Reads null for a missing key. Writing moves the key to the back.</summary>
    public T? this[TK key]
    {
        get => _dictionary.GetValueOrDefault(key);
        set => Add(key, value);
    }

    public void Add(TK key, T? value)
    {
        _dictionary[key] = value;
        _turns[key] = ++_lastTurn;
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

    /// <summary>Takes out the key that has waited longest, with its current value; the empty pair when there is none.</summary>
    public KeyValuePair<TK, T?> Dequeue()
    {
        while (_queue.TryDequeue(out var entry))
        {
            if (!IsCurrent(entry))
                continue;
            _turns.Remove(entry.Key);
            _dictionary.Remove(entry.Key, out var value);
            return value is null ? default : new(entry.Key, value);
        }
        return default;
    }

    public bool Remove(TK key)
    {
        _turns.Remove(key);
        return _dictionary.Remove(key);
    }

    public bool Remove(KeyValuePair<TK, T?> pair) => Remove(pair.Key);

    public void Clear()
    {
        _dictionary.Clear();
        _turns.Clear();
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

    private bool IsCurrent((TK Key, long Turn) entry) => _turns.TryGetValue(entry.Key, out var turn) && turn == entry.Turn;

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
