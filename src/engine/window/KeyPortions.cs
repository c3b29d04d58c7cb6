using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// The window library keeps only the first sixteen keys and letters of a look at the window. What was typed while a frame took long is
/// handed to it in portions, each for a look of its own. Other systems than Linux do without.
/// </summary>
internal sealed unsafe partial class KeyPortions
{
    private const int KeyPress = 2,
        KeysUpAndDown = 3,
        AfterReading = 1;

    // A few more may arrive before the library looks.
    private const int MostPresses = 12;

    private readonly nint _display;
    private readonly Queue<Event> _held = new();
    private readonly Stack<Event> _portion = new();

    private KeyPortions(nint display) => _display = display;

    /// <summary>For the window whose drawings this thread makes. Null where the system has no such queue.</summary>
    public static KeyPortions? Open()
    {
        if (!OperatingSystem.IsLinux())
            return null;
        try
        {
            var display = SideContext.CurrentDisplay();
            return display == 0 ? null : new KeyPortions(display);
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            return null;
        }
    }

    /// <summary>Before a look: leaves no more for it than it can keep. True when another look must follow at once.</summary>
    public bool Prepare()
    {
        if (_held.Count == 0 && XEventsQueued(_display, AfterReading) <= MostPresses)
            return false;
        Event one;
        while (XCheckMaskEvent(_display, KeysUpAndDown, &one) != 0)
            _held.Enqueue(one);
        for (var presses = 0; _held.TryPeek(out one); _portion.Push(_held.Dequeue()))
            if (one.Type == KeyPress && ++presses > MostPresses)
                break;
        // Each goes before all others.
        while (_portion.TryPop(out one))
            _ = XPutBackEvent(_display, &one);
        return _held.Count > 0;
    }

    // As long as the library's union of all events.
    [StructLayout(LayoutKind.Sequential, Size = 192)]
    private struct Event
    {
        public int Type;
    }

    [LibraryImport("libX11.so.6")]
    private static partial int XEventsQueued(nint display, int mode);

    [LibraryImport("libX11.so.6")]
    private static partial int XCheckMaskEvent(nint display, nint mask, Event* found);

    [LibraryImport("libX11.so.6")]
    private static partial int XPutBackEvent(nint display, Event* one);
}
