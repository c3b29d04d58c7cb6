namespace Engine;

/// <summary>
/// Shares many small pieces of work, which a frame needs at once, among idle threads. The frame never waits for a thread that has not
/// begun, as it would with `Parallel.For`: while a window opens, all threads may be busy with its pictures.
/// </summary>
public static class SharedWork
{
    // The pieces of work for each thread that is asked to help. Fewer would be done before the thread has woken up.
    private const int PiecesForHelper = 8;

    /// <summary>Calls `work` with each number from 0 to `count` - 1, on several threads. Returns when all calls have ended.</summary>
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
