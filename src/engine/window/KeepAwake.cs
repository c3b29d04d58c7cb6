/*
 * Asks the system to leave the display on, through a thread state on Windows, a helper process on
 * macOS and an X11 connection elsewhere; without the needed library, program or display, the
 * caller gets a handle that does nothing.
 */
using System.Diagnostics;
using System.Runtime.InteropServices;
using R3;

namespace Engine;

/// <summary>Keeps the screen from going dark while the game runs, where the system lets a program ask for it.</summary>
internal static partial class KeepAwake
{
    private const uint Continuous = 0x80000000;
    private const uint DisplayRequired = 2;

    public static IDisposable Begin()
    {
        try
        {
            if (OperatingSystem.IsWindows())
            {
                // The state belongs to the calling thread, so the result must be disposed on that
                // same thread. Continuous makes it last until the next such call, and Continuous
                // alone then clears it.
                SetThreadExecutionState(Continuous | DisplayRequired);
                return Disposable.Create(static () => SetThreadExecutionState(Continuous));
            }
            // This program ends by itself when the game does.
            if (OperatingSystem.IsMacOS())
                return Process.Start("caffeinate", ["-d", "-w", Environment.ProcessId.ToString()]);

            var display = X11.OpenDisplay(0);
            if (display == 0)
                return Disposable.Empty;
            // The suspension lasts only as long as this connection, so closing the display is
            // enough to end it.
            XScreenSaverSuspend(display, 1);
            // Xlib buffers the request, and nothing else uses this connection before it is closed.
            X11.Flush(display);
            return Disposable.Create(display, static display => X11.CloseDisplay(display));
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException or System.ComponentModel.Win32Exception)
        {
            return Disposable.Empty;
        }
    }

    [LibraryImport("kernel32")]
    private static partial uint SetThreadExecutionState(uint state);

    [LibraryImport("libXss.so.1")]
    private static partial void XScreenSaverSuspend(nint display, int on);
}
