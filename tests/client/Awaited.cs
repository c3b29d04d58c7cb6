namespace Verdanth;

internal static class Awaited
{
    /// <summary>
    /// Calls `use` with the task's result as soon as the task is done. The test does not wait for that, so it can go on running the game's
    /// frames.
    /// </summary>
    public static async void Then<T>(this Task<T> task, Action<T> use) => use(await task);
}
