using OBase.Type;

namespace NetworkMessage;

/// How the lists of a record are copied. A target keeps its own list, which others may hold; what is missing in the
/// source is missing in the copy.
internal static class Copies
{
    /// The same items.
    public static List<T>? Items<T>(List<T>? target, List<T>? source) => Refill(target, source, source);

    /// Clones of the items.
    public static List<T>? Clones<T>(List<T>? target, List<T>? source) where T : ICustomCloneable =>
        Refill(target, source, source?.Select(item => (T)item.Clone()));

    /// A shared list clones by itself.
    public static SharedList<T>? Items<T>(SharedList<T>? target, SharedList<T>? source) where T : class, ICustomCloneable
    {
        if (source is null) return null;
        if (target is null || target == source) return [.. source];
        target.Clear();
        target.AddRange(source);
        return target;
    }

    public static T[]? Items<T>(T[]? target, T[]? source) => source is null ? null : [.. source];

    private static List<T>? Refill<T>(List<T>? target, List<T>? source, IEnumerable<T>? items)
    {
        if (items is null) return null;
        if (target is null || target == source) return [.. items];
        target.Clear();
        target.AddRange(items);
        return target;
    }
}
