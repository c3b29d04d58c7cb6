using Engine;
using Xunit;

namespace Tests.Engine;

public class SharedWorkTests
{
    /// <summary>While a window opens all threads may be busy with its pictures.</summary>
    [Fact]
    public void Each_piece_is_done_once_and_waits_for_no_thread_that_has_not_begun()
    {
        // Never disposed: some begin to wait for it only after the test.
        var end = new ManualResetEventSlim();
        for (var i = 0; i < 200; i++)
            ThreadPool.QueueUserWorkItem(_ => end.Wait(), null);
        var times = new int[1000];
        SharedWork.Run(times.Length, i => Interlocked.Increment(ref times[i]));
        end.Set();
        Assert.All(times, static done => Assert.Equal(1, done));
    }

    [Fact]
    public void A_piece_that_fails_is_told_when_all_others_are_done()
    {
        var done = 0;
        void Work(int piece) => _ = piece == 7 ? throw new InvalidDataException() : Interlocked.Increment(ref done);
        Assert.Throws<InvalidOperationException>(() => SharedWork.Run(100, Work));
        Assert.Equal(99, done);
    }
}
