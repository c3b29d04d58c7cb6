using System.Diagnostics;

namespace Engine;

/// <summary>Keeps a list of the work on other threads. With a held clock, as in tests, each frame waits for it.</summary>
internal sealed class BackgroundWork(News news)
{
    // The longest that a frame waits. Work that takes longer is taken to hang; on a busy machine, even short work takes long.
    private static readonly TimeSpan Limit = TimeSpan.FromSeconds(60);

    private readonly News _news = news;
    private readonly List<Token> _running = [];

    public IDisposable Begin(string what)
    {
        var token = new Token(this, what);
        lock (_running)
            _running.Add(token);
        return token;
    }

    public void Wait()
    {
        lock (_running)
        {
            if (_running.Count == 0)
                return;
            var started = Stopwatch.GetTimestamp();
            while (_running.Count > 0)
            {
                var left = Limit - Stopwatch.GetElapsedTime(started);
                if (left > TimeSpan.Zero && Monitor.Wait(_running, left))
                    continue;
                if (_running.Count == 0)
                    return;
                Log.Warning($"Background work does not end: {string.Join(", ", _running.Select(token => token.What))}");
                _running.Clear();
            }
        }
    }

    private sealed class Token(BackgroundWork work, string what) : IDisposable
    {
        public readonly string What = what;

        public void Dispose()
        {
            lock (work._running)
            {
                if (work._running.Remove(this))
                    Monitor.PulseAll(work._running);
            }
            work._news.Tell();
        }
    }
}
