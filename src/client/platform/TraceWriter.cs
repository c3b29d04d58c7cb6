using System.Diagnostics;
using System.Text.Json;

namespace Verdanth;

/// <summary>
/// Writes what the program spends its time on to a file of trace events, which a browser's profiler can show. Costs next to nothing while
/// it is off. Any thread may use it. Times are real, even when a test stops the game's clock.
/// </summary>
public static class TraceWriter
{
    public const string FileName = "profile.json";

    // Steps of a frame that are shorter than 20 microseconds are left out, since they would hide the others. In ticks of the stopwatch.
    private static readonly long ShortestStep = Stopwatch.Frequency / 50_000;

    private static readonly Lock Gate = new();
    private static readonly HashSet<int> Threads = [];
    private static Utf8JsonWriter? _json;
    private static long _start;

    public static bool IsOn { get; private set; }

    /// <summary>Begins a new file; a trace that runs is finished first.</summary>
    public static void Start(string path)
    {
        lock (Gate)
        {
            Stop();
            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
                _json = new Utf8JsonWriter(new FileStream(path, FileMode.Create, FileAccess.Write, FileShare.Read, 1 << 16));
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Error($"No trace can be written: {e.Message}");
                return;
            }
            _start = Stopwatch.GetTimestamp();
            Threads.Clear();
            _json.WriteStartObject();
            _json.WriteString("displayTimeUnit", "ms");
            _json.WriteStartArray("traceEvents");
            IsOn = true;
        }
        Runtime.Part<FrameSteps>();
    }

    /// <summary>Finishes the file.</summary>
    public static void Stop()
    {
        lock (Gate)
        {
            IsOn = false;
            if (_json is not { } json)
                return;
            _json = null;
            Guarded(() =>
            {
                json.WriteEndArray();
                json.WriteEndObject();
                json.Dispose();
            });
        }
    }

    /// <summary>Measures the time until the returned scope is disposed: `using var _ = TraceWriter.Scope("Load tables");`</summary>
    public static TraceScope Scope(string name, string category = "game") =>
        IsOn ? new TraceScope(name, category, Stopwatch.GetTimestamp()) : default;

    /// <summary>Marks a moment in the trace.</summary>
    public static void Mark(string name, string category = "game")
    {
        if (IsOn)
            Write('i', name, category, Stopwatch.GetTimestamp(), static json => json.WriteString("s", "t"));
    }

    /// <summary>Records a value that changes with time.</summary>
    public static void Count(string name, double value)
    {
        if (!IsOn)
            return;
        Write(
            'C',
            name,
            "game",
            Stopwatch.GetTimestamp(),
            json =>
            {
                json.WriteStartObject("args");
                json.WriteNumber("value", value);
                json.WriteEndObject();
            }
        );
    }

    internal static void End(in TraceScope scope)
    {
        var length = Stopwatch.GetElapsedTime(scope.Start).TotalMicroseconds;
        Write('X', scope.Name, scope.Category, scope.Start, json => json.WriteNumber("dur", length));
    }

    private static void Write(char phase, string name, string category, long time, Action<Utf8JsonWriter> rest)
    {
        lock (Gate)
        {
            if (_json is not { } json)
                return;
            var thread = Environment.CurrentManagedThreadId;
            Guarded(() =>
            {
                if (Threads.Add(thread))
                    Event(json, 'M', "thread_name", "", 0, thread, NameThread);
                Event(json, phase, name, category, time, thread, rest);
                if (json.BytesPending > 1 << 16)
                    json.Flush();
            });
        }
    }

    /// <summary>Records how long each step of a frame takes.</summary>
    private sealed class FrameSteps : RuntimePart
    {
        private long _last;

        protected override void Begin(Runtime runtime)
        {
            foreach (var step in Enum.GetValues<FrameStep>())
            {
                var name = step.ToString();
                runtime.At(step, () => End(name));
            }
        }

        private void End(string step)
        {
            var now = Stopwatch.GetTimestamp();
            if (IsOn && _last != 0 && now - _last > ShortestStep)
                TraceWriter.End(new TraceScope(step, "frame", _last));
            _last = now;
        }
    }

    private static void NameThread(Utf8JsonWriter json)
    {
        json.WriteStartObject("args");
        json.WriteString("name", FrameLoop.IsMainThread ? "main" : Thread.CurrentThread.Name ?? "worker");
        json.WriteEndObject();
    }

    private static void Event(
        Utf8JsonWriter json,
        char phase,
        string name,
        string category,
        long time,
        int thread,
        Action<Utf8JsonWriter> rest
    )
    {
        json.WriteStartObject();
        json.WriteString("name", name);
        json.WriteString("cat", category);
        json.WriteString("ph", [phase]);
        json.WriteNumber("ts", Math.Max(0, Stopwatch.GetElapsedTime(_start, time).TotalMicroseconds));
        json.WriteNumber("pid", 1);
        json.WriteNumber("tid", thread);
        rest(json);
        json.WriteEndObject();
    }

    // Ends the trace when it cannot be written, for instance because the disk is full. The game goes on.
    private static void Guarded(Action write)
    {
        try
        {
            write();
        }
        catch (IOException e)
        {
            IsOn = false;
            _json = null;
            Log.Error($"The trace ends here: {e.Message}");
        }
    }
}

/// <summary>A span of time in a trace.</summary>
public readonly record struct TraceScope(string Name, string Category, long Start) : IDisposable
{
    public void Dispose()
    {
        if (Name != null)
            TraceWriter.End(this);
    }
}
