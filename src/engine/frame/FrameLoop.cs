namespace Engine;

/// <summary>The way to the main thread from anywhere.</summary>
public static class FrameLoop
{
    public static bool IsMainThread => Runtime.CurrentOrNull?.Loop.IsMainThread ?? false;

    /// <summary>Runs the action in the next Input phase, first in, first out. Any thread may call it.</summary>
    public static void Post(Action action) => Runtime.CurrentOrNull?.Loop.Post(action);

    /// <summary>Runs the action once at the end of this frame, when all sizes are final.</summary>
    public static void AtEnd(Action action) => Runtime.Current.Loop.AtEnd(action);

    /// <summary>Announces work on another thread: a stepped frame waits for it. Dispose the token when it is done.</summary>
    public static IDisposable Background(string what) => Runtime.CurrentOrNull?.Background.Begin(what) ?? R3.Disposable.Empty;

    /// <summary>
    /// Does slow work on other threads. A stepped frame waits for it, and whoever awaits it goes on in the next frame. What ends after the
    /// engine's run is dropped: the next run has nobody who waits for it.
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
