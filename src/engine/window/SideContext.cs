using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// A second OpenGL context that shares the window's textures. Other threads use it in turn. A renderer in software clears the memory for a
/// page of pictures within the call that asks for it, which would hold up a frame by 5 to 30 ms on the main thread.
/// </summary>
internal sealed unsafe partial class SideContext : IDisposable
{
    private const int Screen = 0x800C;
    private const int ConfigId = 0x8013;
    private const int MajorVersion = 0x2091;
    private const int MinorVersion = 0x2092;
    private const int End = 0;

    private const string Library = "libGL.so.1";

    private readonly Lock _gate = new();
    private readonly nint _display;
    private nint _context;

    private SideContext(nint display, nint context) => (_display, _context) = (display, context);

    /// <summary>Opens the context. Must be called on the main thread. Null where the window's own context does not come from GLX.</summary>
    public static SideContext? Open()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad(Library, out _))
            return null;
        var (display, window) = (CurrentDisplay(), CurrentContext());
        if (display == 0 || window == 0)
            return null;
        _ = Ask(display, window, Screen, out var screen);
        _ = Ask(display, window, ConfigId, out var id);
        var configs = ChooseConfigs(display, screen, [ConfigId, id, End], out var count);
        var make = (delegate* unmanaged<nint, nint, nint, int, int*, nint>)FindCall("glXCreateContextAttribsARB");
        if (configs is null || count == 0 || make is null)
            return null;
        // A context of this version needs no window to draw on.
        var wishes = stackalloc[] { MajorVersion, 3, MinorVersion, 3, End };
        // The display's own error handler would end the game if no such context can be made.
        var handler = SetErrorHandler((nint)(delegate* unmanaged<nint, nint, int>)&Overlook);
        var context = make(display, configs[0], window, 1, wishes);
        _ = SetErrorHandler(handler);
        return context == 0 ? null : new SideContext(display, context);
    }

    /// <summary>Runs an action whose OpenGL calls go to this context. False when that is not possible, or the window has closed.</summary>
    public bool Run(Action action)
    {
        lock (_gate)
        {
            if (_context == 0 || Use(_display, 0, 0, _context) == 0)
                return false;
            try
            {
                action();
                return true;
            }
            finally
            {
                // Releases the context, so that another thread can use it.
                _ = Use(_display, 0, 0, 0);
            }
        }
    }

    public void Dispose()
    {
        lock (_gate)
        {
            if (_context != 0)
                Destroy(_display, _context);
            _context = 0;
        }
    }

    [UnmanagedCallersOnly]
    private static int Overlook(nint display, nint error) => 0;

    [LibraryImport("libX11.so.6", EntryPoint = "XSetErrorHandler")]
    private static partial nint SetErrorHandler(nint handler);

    [LibraryImport(Library, EntryPoint = "glXGetCurrentDisplay")]
    internal static partial nint CurrentDisplay();

    [LibraryImport(Library, EntryPoint = "glXGetCurrentContext")]
    private static partial nint CurrentContext();

    [LibraryImport(Library, EntryPoint = "glXQueryContext")]
    private static partial int Ask(nint display, nint context, int what, out int answer);

    [LibraryImport(Library, EntryPoint = "glXChooseFBConfig")]
    private static partial nint* ChooseConfigs(nint display, int screen, int[] wishes, out int count);

    [LibraryImport(Library, EntryPoint = "glXGetProcAddress", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint FindCall(string name);

    [LibraryImport(Library, EntryPoint = "glXMakeContextCurrent")]
    private static partial int Use(nint display, nint draw, nint read, nint context);

    [LibraryImport(Library, EntryPoint = "glXDestroyContext")]
    private static partial void Destroy(nint display, nint context);
}
