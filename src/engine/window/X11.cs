using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Opens connections to the display of Linux, besides the window library's own.</summary>
internal static partial class X11
{
    public const string Library = "libX11.so.6";

    public static bool HasDisplay
    {
        get
        {
            var display = OpenDisplay(0);
            if (display != 0)
                CloseDisplay(display);
            return display != 0;
        }
    }

    /// <summary>Opens the display that the environment names. Returns 0 when there is none.</summary>
    [LibraryImport(Library, EntryPoint = "XOpenDisplay")]
    public static partial nint OpenDisplay(nint name);

    [LibraryImport(Library, EntryPoint = "XCloseDisplay")]
    public static partial int CloseDisplay(nint display);

    [LibraryImport(Library, EntryPoint = "XFlush")]
    public static partial int Flush(nint display);
}
