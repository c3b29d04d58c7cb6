using OBase.Type;

namespace NetworkMessage;

/// <summary>
/// Copies the lists of a record for generated code. An existing target list is refilled, not replaced, since other code may refer to it. A
/// null source gives null.
/// </summary>
internal static class Copies
{
    /// <summary>Copies the list; both lists then hold the same items.</summary>
    public static List<T>? Items<T>(List<T>? target, List<T>? source) => Refill(target, source, source);

    /// <summary>Copies the list with clones of its items.</summary>
    public static List<T>? Clones<T>(List<T>? target, List<T>? source)
        where T : ICustomCloneable => Refill(target, source, source?.Select(item => (T)item.Clone()));

    /// <summary>Copies the list with clones of its items: a `SharedList` clones whatever is added.</summary>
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
