/*
 * Tests a condition and, only when it is false, builds the message and logs it as info, warning or
 * error.
 */
using Engine;

namespace Verdanth;

/// Writes to the log when a condition that should hold does not.
public static class CLog
{
    public static void Debug(bool test, string message, params ReadOnlySpan<object?> param)
    {
        if (!test) Log.Info(Format(message, param));
    }

    public static void Warning(bool test, string message, params ReadOnlySpan<object?> param)
    {
        if (!test) Log.Warning(Format(message, param));
    }

    public static void Error(bool test, string message, params ReadOnlySpan<object?> param)
    {
        if (!test) Log.Error(Format(message, param));
    }

    /// <summary>
    /// Without arguments the message bypasses `string.Format`, so braces in it are kept as they
    /// are.
    /// </summary>
    private static string Format(string message, ReadOnlySpan<object?> param) =>
        param.Length == 0 ? message : string.Format(message, param);
}
