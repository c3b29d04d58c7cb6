namespace Verdanth;

internal static class Awaited
{
    /// <summary>Hands the answer on once it is there, while the test goes on with its frames.</summary>
    public static async void Then<T>(this Task<T> task, Action<T> use) => use(await task);
}
