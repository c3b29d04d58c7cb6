/*
 * Counts up atomically from 1, so concurrent callers get different ids.
 */
namespace Engine;

internal static class Ids
{
    private static int _last;

    public static int Next() => Interlocked.Increment(ref _last);
}
