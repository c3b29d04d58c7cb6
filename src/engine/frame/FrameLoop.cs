namespace Engine;

/// <summary>Runs actions on the main thread, from whichever thread they come.</summary>
public static class FrameLoop
{
    public static bool IsMainThread => Runtime.CurrentOrNull?.Loop.IsMainThread ?? false;

    /// <summary>Runs the action in the next `Posted` step of a frame, in the order of the calls. Any thread may call it.</summary>
    public static void Post(Action action) => Runtime.CurrentOrNull?.Loop.Post(action);

    /// <summary>Runs the action once at the end of this frame, when all sizes are final.</summary>
    public static void AtEnd(Action action) => Runtime.Current.Loop.AtEnd(action);

    /// <summary>
    /// Announces work on another thread, so that frames wait for it when the clock is held. Dispose the result when the work is done.
    /// </summary>
    public static IDisposable Background(string what) => Runtime.CurrentOrNull?.Background.Begin(what) ?? R3.Disposable.Empty;

    /// <summary>
    /// Does slow work on other threads. Code that awaits it goes on in the next frame, on the main thread. With a held clock, frames wait
    /// for the work. A result that comes only after the engine's run has ended is dropped.
    /// </summary>
    public static Task<T> InBackground<T>(string what, Func<Task<T>> work)
    {
        var result = new Completion<T>();
        var announced = Background(what);
        var loop = Runtime.CurrentOrNull?.Loop;
        Task.Run(async () =>
        {
            try
            {
                var value = await work().ConfigureAwait(false);
                loop?.Post(() => result.Complete(value));
            }
            catch (Exception e)
            {
                loop?.Post(() => result.Fail(e));
            }
            finally
            {
                announced.Dispose();
            }
        });
        return result.Task;
    }

    public static Task<T> InBackground<T>(string what, Func<T> work) => InBackground(what, () => Task.FromResult(work()));

    internal static void CheckThread()
    {
        if (Runtime.CurrentOrNull is not { } runtime)
            return;
        if (runtime.Loop.IsMainThread)
            runtime.KeepContext();
        else
            throw new InvalidOperationException("The engine is used from another thread; post to the frame loop instead");
    }
}
