using OBase.Type;

namespace NetworkMessage;

/// How the lists of a record are copied. What is missing stays missing.
internal static class Copies
{
    /// A list of its own with the same items.
    public static List<T>? Of<T>(List<T>? source) => source is null ? null : [.. source];

    public static T[]? Of<T>(T[]? source) => source is null ? null : [.. source];

    /// A list of its own with clones of the items.
    public static List<T>? OfItems<T>(List<T>? source) where T : ICustomCloneable => source?.ConvertAll(item => (T)item.Clone());

    /// Refills the target's list, which others may hold, with clones.
    public static SharedList<T>? Into<T>(SharedList<T>? target, SharedList<T>? source) where T : class, ICustomCloneable
    {
        if (source is null) return null;
        target ??= [];
        target.Clear();
        target.AddRange(source);
        return target;
    }
}
