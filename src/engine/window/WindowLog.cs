using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine;

/// <summary>Passes the window library's warnings on to the log.</summary>
internal static unsafe class WindowLog
{
    // Errors after which no window can open: OpenGL is missing, too old, or has no pixel format that can be shown.
    private static readonly string[] Fatal = ["Error: 65542", "Error: 65543", "Error: 65545", "Failed to initialize"];

    /// <summary>What was wrong with the last shader. `DrawShader` logs it, since it knows the file.</summary>
    public static string ShaderFault { get; set; } = "";

    /// <summary>Whether the window has opened.</summary>
    public static bool IsOpen { get; set; }

    public static void Listen()
    {
        IsOpen = false;
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetTraceLogCallback(&Hear);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Hear(int level, sbyte* text, sbyte* arguments)
    {
        // No exception may leave this method, since it is called by native code.
        try
        {
            var line = Logging.GetLogMessage((nint)text, (nint)arguments);
            if (line.StartsWith("SHADER:", StringComparison.Ordinal))
            {
                // The first message has the cause; the next only says that the shader failed.
                if (line.IndexOf("error: ", StringComparison.OrdinalIgnoreCase) is > 0 and var at && ShaderFault.Length == 0)
                    ShaderFault = line[(at + 7)..].Split('\n', '\0')[0].Trim();
                return;
            }
            Log.Warning(line);
            if (IsOpen || !Fatal.Any(line.Contains))
                return;
            // The library goes on without a window, and crashes in its next call. This is the last chance to say why.
            Console.Error.WriteLine("No window can be opened here: it takes a graphics driver with OpenGL 3.3.");
            Environment.Exit(1);
        }
        catch (Exception) { }
    }
}
