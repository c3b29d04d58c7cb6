using OBase.Type;

namespace NetworkMessage;

/// <summary>
/// How the lists of a record are copied. A target keeps its own list, which others may hold; what is missing in the
/// source is missing in the copy.
/// </summary>
internal static class Copies
{
    /// <summary>The same items.</summary>
    public static List<T>? Items<T>(List<T>? target, List<T>? source) => Refill(target, source, source);

    /// <summary>Clones of the items.</summary>
    public static List<T>? Clones<T>(List<T>? target, List<T>? source)
        where T : ICustomCloneable => Refill(target, source, source?.Select(item => (T)item.Clone()));

    /// <summary>A shared list clones by itself.</summary>
    public static SharedList<T>? Items<T>(SharedList<T>? target, SharedList<T>? source)
        where T : class, ICustomCloneable
    {
        if (source is null)
            return null;
        if (target is null || target == source)
            return [.. source];
        target.Clear();
        target.AddRange(source);
        return target;
    }

    public static T[]? Items<T>(T[]? target, T[]? source) => source is null ? null : [.. source];

    private static List<T>? Refill<T>(List<T>? target, List<T>? source, IEnumerable<T>? items)
    {
        if (items is null)
            return null;
        if (target is null || target == source)
            return [.. items];
        target.Clear();
        target.AddRange(items);
        return target;
    }
}
