namespace Engine;

public enum LogLevel
{
    Info,
    Warning,
    Error,
    Exception,
}

/// <summary>One line of the log, as listeners get it.</summary>
public readonly record struct LogLine(LogLevel Level, string Text, string Stack);

/// <summary>The log. Any thread may write to it; listeners are called on the main thread.</summary>
public static class Log
{
    private static readonly Lock Gate = new();
    private static TextWriter? _file;
    private static bool _telling;
    private static readonly bool[] HasStack = [false, false, false, true];

    /// <summary>Lines below this level are dropped.</summary>
    public static LogLevel Level { get; set; } = LogLevel.Info;

    /// <summary>Raised on the main thread for every line, except those that a listener logs itself.</summary>
    public static Signal<LogLine> Written { get; } = new();

    /// <summary>Sets whether the lines of a level include the stack of calls. At first only exceptions do.</summary>
    public static void SetStackTrace(LogLevel level, bool isWritten) => HasStack[(int)level] = isWritten;

    public static void Info(string text) => Write(LogLevel.Info, text, "");

    public static void Warning(string text) => Write(LogLevel.Warning, text, "");

    public static void Error(string text) => Write(LogLevel.Error, text, "");

    public static void Exception(Exception e, string? context = null) =>
        Write(
            LogLevel.Exception,
            context is null ? $"{e.GetType().Name}: {e.Message}" : $"{context}: {e.GetType().Name}: {e.Message}",
            e.ToString()
        );

    internal static void Failure(Component component, Exception e) => Exception(e, component.ToString());

    /// <summary>Logs an exception that nothing has caught, before it ends the program.</summary>
    internal static void Unhandled(object sender, UnhandledExceptionEventArgs raised)
    {
        if (raised.ExceptionObject is Exception e)
            Exception(e, "Not handled");
    }

    /// <summary>Logs the failure of a task that nothing has awaited.</summary>
    internal static void Unobserved(object? sender, UnobservedTaskExceptionEventArgs raised)
    {
        Exception(raised.Exception.GetBaseException(), "A task that nobody awaited");
        raised.SetObserved();
    }

    /// <summary>Also writes the log to this file, until the next call; null ends that.</summary>
    public static void ToFile(string? path)
    {
        lock (Gate)
        {
            _file?.Dispose();
            _file = null;
            if (path is null)
                return;
            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
                _file = new StreamWriter(path) { AutoFlush = true };
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Console.Error.WriteLine(e.Message);
            }
        }
    }

    private static void Write(LogLevel level, string text, string stack)
    {
        if (level < Level)
            return;
        if (!HasStack[(int)level])
            stack = "";
        else if (stack.Length == 0)
            stack = Environment.StackTrace;
        lock (Gate)
        {
            var line = level == LogLevel.Info ? text : $"{level}: {text}";
            if (level >= LogLevel.Error)
                Console.Error.WriteLine(stack.Length > 0 ? line + "\n" + stack : line);
            else
                Console.WriteLine(line);
            try
            {
                _file?.WriteLine(stack.Length > 0 ? line + "\n" + stack : line);
            }
            catch (IOException)
            {
                _file = null;
            }
        }

        if (Written.IsHeard)
            Runtime.CurrentOrNull?.Loop.RunOrPost(() => Tell(new LogLine(level, text, stack)));
    }

    private static void Tell(LogLine line)
    {
        if (_telling)
            return;
        _telling = true;
        try
        {
            Written.Raise(line);
        }
        finally
        {
            _telling = false;
        }
    }
}
