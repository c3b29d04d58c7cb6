using System.Diagnostics;

namespace Engine;

/// <summary>Counts the work on other threads that a stepped frame must wait for.</summary>
internal sealed class BackgroundWork(News news)
{
    // For work that hangs; on a busy machine everything else takes its time.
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
