namespace Engine;

/// The way to the main thread from anywhere.
public static class FrameLoop
{
    public static bool IsMainThread => Runtime.CurrentOrNull?.Loop.IsMainThread ?? false;

    /// Runs the action in the next Input phase, first in, first out. Any thread may call it.
    public static void Post(Action action) => Runtime.CurrentOrNull?.Loop.Post(action);

    /// Runs the action at once on the main thread, else posts it. It overtakes the queue: never use it for connection events.
    public static void RunOrPost(Action action) => Runtime.CurrentOrNull?.Loop.RunOrPost(action);

    /// Runs the action once at the end of this frame, when all sizes are final.
    public static void AtEnd(Action action) => Runtime.Current.Loop.AtEnd(action);

    /// Announces work on another thread: a stepped frame waits for it. Dispose the token when it is done.
    public static IDisposable Background(string what) => Runtime.CurrentOrNull?.Background.Begin(what) ?? R3.Disposable.Empty;

    internal static void CheckThread()
    {
        if (Runtime.CurrentOrNull is not { } runtime) return;
        if (runtime.Loop.IsMainThread) runtime.KeepContext();
        else throw new InvalidOperationException("The engine is used from another thread; post to the frame loop instead");
    }
}
