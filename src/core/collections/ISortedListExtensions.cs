namespace Verdanth;

public static class ISortedListExtensions
{
    /// <summary>
    /// Inserts the value into a list that is sorted by `comparison`. If the search meets an equal element, the value goes before that one.
    /// </summary>
    public static void InsertSortedList<T>(this IList<T> list, T value, Comparison<T> comparison)
    {
        var low = 0;
        var high = list.Count;
        while (low < high)
        {
            var middle = low + (high - low) / 2;
            var order = comparison(list[middle], value);
            if (order == 0)
            {
                low = middle;
                break;
            }
            if (order < 0)
                low = middle + 1;
            else
                high = middle;
        }
        list.Insert(low, value);
    }
}

public static class ContainerUtil
{
    public static bool IsValidIndex<T>(this IReadOnlyList<T> list, int index) => index >= 0 && index < list.Count;
}
