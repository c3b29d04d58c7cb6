using System.Diagnostics.CodeAnalysis;

namespace Verdanth;

/// <summary>
/// Queries that accept null collections and return their whole result at once. Lists are read by index, which allocates nothing. The class
/// is in the client's root namespace, so in the client its methods win over the platform's of the same names.
/// </summary>
public static class ORVEKLINQExtension
{
    public static void ForEach<T>(this IEnumerable<T>? enumerable, Action<T>? action) => enumerable.ForEach(action, null);

    /// <summary>
    /// Calls `action` for each element, and stops before the first one that meets `breakCondition`. If the collection is a list, the action
    /// may change it.
    /// </summary>
    public static void ForEach<T>(this IEnumerable<T>? enumerable, Action<T>? action, Func<T, bool>? breakCondition)
    {
        if (enumerable is null || action is null)
            return;
        foreach (var element in Each(enumerable))
        {
            if (breakCondition?.Invoke(element) == true)
                return;
            action(element);
        }
    }

    public static T? First<T>(this IEnumerable<T>? enumerable, Func<T, bool>? predicate = null) => enumerable.FirstOrDefault(predicate);

    public static T? FirstOrDefault<T>(this IEnumerable<T>? enumerable, Func<T, bool>? predicate = null)
    {
        if (enumerable is null)
            return default;
        foreach (var element in Each(enumerable))
            if (predicate is null || predicate(element))
                return element;
        return default;
    }

    public static T? Last<T>(this IEnumerable<T>? enumerable, Func<T, bool>? predicate = null, bool useAllocation = false) =>
        enumerable.LastOrDefault(predicate, useAllocation);

    /// <summary>
    /// Returns the last match, or the default. With `useAllocation`, a sequence without an index is copied first, so that `predicate` is
    /// called from the end and only up to the first match.
    /// </summary>
    public static T? LastOrDefault<T>(this IEnumerable<T>? enumerable, Func<T, bool>? predicate = null, bool useAllocation = false)
    {
        if (enumerable is null)
            return default;
        if (enumerable is IReadOnlyList<T> list)
        {
            for (var i = list.Count - 1; i >= 0; i--)
            {
                var element = list[i];
                if (predicate is null || predicate(element))
                    return element;
            }
            return default;
        }
        if (useAllocation && predicate is not null)
        {
            foreach (var element in new Stack<T>(enumerable))
                if (predicate(element))
                    return element;
            return default;
        }
        T? last = default;
        foreach (var element in enumerable)
            if (predicate is null || predicate(element))
                last = element;
        return last;
    }

    [return: NotNullIfNotNull(nameof(enumerable))]
    public static List<TResult>? Select<T, TResult>(this IEnumerable<T>? enumerable, Func<T, TResult> func)
    {
        if (enumerable is null)
            return null;
        var result = new List<TResult>();
        foreach (var element in Each(enumerable))
            result.Add(func(element));
        return result;
    }

    [return: NotNullIfNotNull(nameof(enumerable))]
    public static List<T>? Where<T>(this IEnumerable<T>? enumerable, Func<T, bool>? predicate = null)
    {
        if (enumerable is null)
            return null;
        var result = new List<T>();
        foreach (var element in Each(enumerable))
            if (predicate is null || predicate(element))
                result.Add(element);
        return result;
    }

    /// <summary>Returns the sum, which wraps around on overflow instead of throwing.</summary>
    public static int Sum<T>(this IEnumerable<T>? enumerable, Func<T, int>? func)
    {
        if (enumerable is null || func is null)
            return 0;
        var sum = 0;
        foreach (var element in Each(enumerable))
            sum = unchecked(sum + func(element));
        return sum;
    }

    /// <summary>
    /// Whether the collection contains the item. An element matches when it is alive, has the item's run-time type or one derived from it,
    /// and equals the item.
    /// </summary>
    public static bool Contains<T, TK>(this IEnumerable<T>? enumerable, TK item)
    {
        if (enumerable is null || item is null)
            return false;
        if (typeof(T).IsValueType && typeof(T) == typeof(TK))
        {
            var wanted = (T)(object)item;
            foreach (var element in Each(enumerable))
                if (EqualityComparer<T>.Default.Equals(element, wanted))
                    return true;
            return false;
        }
        var type = item.GetType();
        foreach (var element in Each(enumerable))
            if (type.IsInstanceOfType(element) && element is not ILiving { IsDead: true } && element!.Equals(item))
                return true;
        return false;
    }

    /// <summary>Whether all elements match: false for null, true for an empty sequence.</summary>
    public static bool All<T>([NotNullWhen(true)] this IEnumerable<T>? enumerable, Func<T, bool>? predicate = null)
    {
        if (enumerable is null)
            return false;
        foreach (var element in Each(enumerable))
            if (predicate is not null && !predicate(element))
                return false;
        return true;
    }

    public static bool Any<T>([NotNullWhen(true)] this IEnumerable<T>? enumerable, Func<T, bool>? predicate = null)
    {
        if (enumerable is null)
            return false;
        foreach (var element in Each(enumerable))
            if (predicate is null || predicate(element))
                return true;
        return false;
    }

    [Listed]
    public static void RemoveAllNonAlloc<T>(this IList<T> list, Func<T, bool>? condition = null)
    {
        for (var i = 0; i < list.Count; )
        {
            if (condition is null || condition(list[i]))
                list.RemoveAt(i);
            else
                i++;
        }
    }

    public static void AddUnique<T>(this IList<T> list, in T value)
    {
        if (!list.Contains(value))
            list.Add(value);
    }

    [Listed]
    public static void AppendUnique<T>(this IList<T> first, in IList<T> second)
    {
        var count = second.Count;
        for (var i = 0; i < count; i++)
            first.AddUnique(second[i]);
    }

    /// <summary>
    /// Adds the pair and returns true, unless the key exists. `errorHandleText` is ignored: it only explains the call to its reader.
    /// </summary>
    public static bool TryAdd<TKey, TValue>(
        this IDictionary<TKey, TValue> dictionary,
        in TKey key,
        in TValue value,
        string? errorHandleText = null
    )
    {
        if (dictionary.ContainsKey(key))
            return false;
        dictionary.Add(key, value);
        return true;
    }

    private static Walk<T> Each<T>(IEnumerable<T> all) => new(all);

    private struct Walk<T>(IEnumerable<T> all) : IDisposable
    {
        private readonly IReadOnlyList<T>? _list = all as IReadOnlyList<T>;
        private readonly IEnumerator<T>? _other = all is IReadOnlyList<T> ? null : all.GetEnumerator();
        private int _next;

        public T Current { get; private set; } = default!;

        public readonly Walk<T> GetEnumerator() => this;

        public bool MoveNext()
        {
            var isMore = _list is null ? _other!.MoveNext() : _next < _list.Count;
            if (isMore)
                Current = _list is null ? _other!.Current : _list[_next++];
            return isMore;
        }

        public readonly void Dispose() => _other?.Dispose();
    }
}
