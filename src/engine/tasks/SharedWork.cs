namespace Engine;

/// <summary>
/// Many small pieces of work that a frame needs at once. Idle threads help with them, but the frame never waits for a thread that has not begun:
/// `Parallel.For` does, and while a window opens all of them may be busy with its pictures.
/// </summary>
public static class SharedWork
{
    // Fewer are done before another thread has woken up.
    private const int PiecesForHelper = 8;

    /// <summary>Calls `work` with each number below `count`, on any threads. Returns when all is done.</summary>
    public static void Run(int count, Action<int> work)
    {
        var (next, done) = (-1, 0);
        Exception? failure = null;
        for (var helpers = Math.Min(count / PiecesForHelper, Environment.ProcessorCount - 1); helpers > 0; helpers--)
            ThreadPool.UnsafeQueueUserWorkItem(static share => share(), (Action)Share, preferLocal: false);
        Share();
        var wait = new SpinWait();
        while (Volatile.Read(ref done) < count)
            wait.SpinOnce();
        if (failure is not null)
            throw new InvalidOperationException("A piece of shared work has failed", failure);

        void Share()
        {
            for (var piece = Interlocked.Increment(ref next); piece < count; piece = Interlocked.Increment(ref next))
            {
                try
                {
                    work(piece);
                }
                catch (Exception e)
                {
                    failure = e;
                }
                Interlocked.Increment(ref done);
            }
        }
    }
}
