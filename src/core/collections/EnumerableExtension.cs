/*
 * Finds an element's position in any sequence by walking it from the start and counting.
 */
namespace Verdanth;

public static class EnumerableExtension
{
    /// <summary>The position of the first equal element, -1 when there is none.</summary>
    public static int IndexOf<T>(this IEnumerable<T> obj, T value) => obj.IndexOf(value, null);

    /// <summary>
    /// A null comparer means the type's default equality; a null sequence throws, even though other
    /// queries in this namespace accept one.
    /// </summary>
    public static int IndexOf<T>(this IEnumerable<T> obj, T value, IEqualityComparer<T>? comparer)
    {
        ArgumentNullException.ThrowIfNull(obj);
        comparer ??= EqualityComparer<T>.Default;
        var position = 0;
        foreach (var element in obj)
        {
            if (comparer.Equals(element, value))
                return position;
            position++;
        }
        return -1;
    }
}
