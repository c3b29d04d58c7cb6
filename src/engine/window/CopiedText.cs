using System.Diagnostics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine;

/// <summary>
/// The clipboard's text, which this game or another program has copied. On Linux the window library would wait endlessly for the other
/// program. This class asks over a connection of its own, and gives up after a while.
/// </summary>
internal sealed unsafe partial class CopiedText : IDisposable
{
    // The X11 event that brings another program's text.
    private const int SelectionNotify = 31;

    // The format of a text whose characters have 8 bits.
    private const int EightBits = 8;
    private const int AnyType = 0;

    // In units of four bytes, as X11 counts here.
    private const int MaxLength = 1 << 20;

    private static readonly TimeSpan MaxWait = TimeSpan.FromSeconds(1);

    private string _own = "";
    private nint _ownWindow;

    // The connection and its window stay open for an answer that comes late: some programs end when nobody receives their answer.
    private nint _display,
        _window;

    public string Text
    {
        get => (HasDisplay() ? Ask() : null) ?? Raylib.GetClipboardText_() ?? "";
        set
        {
            Raylib.SetClipboardText(value);
            if (HasDisplay())
                (_own, _ownWindow) = (value, FindOwner());
        }
    }

    private bool HasDisplay()
    {
        if (_display == 0 && OperatingSystem.IsLinux())
            _display = X11.OpenDisplay(0);
        return _display != 0;
    }

    // Returns the clipboard's text; empty if there is none or it does not come in time. Null when only the window library can read it.
    private string? Ask()
    {
        var owner = FindOwner();
        if (owner == 0)
            return "";
        return owner == _ownWindow ? _own : AskOther();
    }

    private string? AskOther()
    {
        var (clipboard, text) = (FindName(_display, "CLIPBOARD", 0), FindName(_display, "UTF8_STRING", 0));
        if (_window == 0)
            _window = MakeWindow(_display, FindRoot(_display), 0, 0, 1, 1, 0, 0, 0);
        Event answer;
        while (FindEvent(_display, _window, SelectionNotify, &answer) != 0) { }
        _ = Convert(_display, clipboard, text, clipboard, _window, 0);
        _ = X11.Flush(_display);
        for (var asked = Stopwatch.GetTimestamp(); FindEvent(_display, _window, SelectionNotify, &answer) == 0; Thread.Sleep(2))
            if (Stopwatch.GetElapsedTime(asked) > MaxWait)
                return "";
        // The clipboard holds something without a text, such as a picture.
        if (answer.Property == 0)
            return "";
        _ = Read(_display, _window, clipboard, 0, MaxLength, 0, AnyType, out _, out var format, out var count, out _, out var bytes);
        try
        {
            // A very long text comes in parts, which only the window library can read.
            return format == EightBits ? Marshal.PtrToStringUTF8(bytes, (int)count) : null;
        }
        finally
        {
            if (bytes != 0)
                _ = Free(bytes);
        }
    }

    public void Dispose()
    {
        if (_display != 0)
            X11.CloseDisplay(_display);
        (_display, _window) = (0, 0);
    }

    private nint FindOwner() => FindOwner(_display, FindName(_display, "CLIPBOARD", 0));

    // As large as X11's union of all events.
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    private struct Event
    {
        [FieldOffset(56)]
        public nint Property;
    }

    [LibraryImport(X11.Library, EntryPoint = "XInternAtom", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint FindName(nint display, string name, int onlyIfThere);

    [LibraryImport(X11.Library, EntryPoint = "XGetSelectionOwner")]
    private static partial nint FindOwner(nint display, nint selection);

    [LibraryImport(X11.Library, EntryPoint = "XDefaultRootWindow")]
    private static partial nint FindRoot(nint display);

    [LibraryImport(X11.Library, EntryPoint = "XCreateSimpleWindow")]
    private static partial nint MakeWindow(
        nint display,
        nint parent,
        int x,
        int y,
        uint width,
        uint height,
        uint border,
        nint borderColor,
        nint background
    );

    [LibraryImport(X11.Library, EntryPoint = "XConvertSelection")]
    private static partial int Convert(nint display, nint selection, nint type, nint property, nint window, nint time);

    [LibraryImport(X11.Library, EntryPoint = "XCheckTypedWindowEvent")]
    private static partial int FindEvent(nint display, nint window, int type, Event* found);

    [LibraryImport(X11.Library, EntryPoint = "XGetWindowProperty")]
    private static partial int Read(
        nint display,
        nint window,
        nint property,
        nint offset,
        nint length,
        int delete,
        nint wantedType,
        out nint type,
        out int format,
        out nint count,
        out nint left,
        out nint bytes
    );

    [LibraryImport(X11.Library, EntryPoint = "XFree")]
    private static partial int Free(nint data);
}
