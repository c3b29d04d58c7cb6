using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// The window library keeps only the first sixteen keys and letters of a look at the window. What was typed while a frame took long is
/// handed to it in portions, each for a look of its own. Keys that the input method takes for itself, which the library would tell of all the
/// same, are kept from a text field. Other systems than Linux do without.
/// </summary>
internal sealed unsafe partial class KeyPortions
{
    private const int KeyPress = 2;
    private const int KeysUpAndDown = 3;
    private const int AfterReading = 1;

    // A few more may arrive before the library looks.
    private const int MostPresses = 12;

    // Of these the input method may still give some back.
    private const int MostAsked = 64;

    private readonly nint _display;
    private readonly Queue<Event> _held = new();
    private readonly Stack<Event> _portion = new();
    private readonly Queue<(nint Time, uint Code)> _asked = new();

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
        var isWriting = Keys.Field is not null;
        if (_held.Count == 0 && XEventsQueued(_display, AfterReading) <= (isWriting ? 0 : MostPresses))
            return false;
        Event one;
        while (XCheckMaskEvent(_display, KeysUpAndDown, &one) != 0)
            if (!isWriting || !IsTaken(&one))
                _held.Enqueue(one);
        for (var presses = 0; presses < MostPresses && _held.TryDequeue(out one); _portion.Push(one))
            if (one.Type == KeyPress)
                // The input method's own words come before the key that follows them.
                presses = one.Code == 0 ? MostPresses : presses + 1;
        // Each goes before all others.
        while (_portion.TryPop(out one))
            _ = XPutBackEvent(_display, &one);
        return _held.Count > 0;
    }

    // Each key is asked about once: what the input method gives back later, and its own words, which have no key, are for the field.
    private bool IsTaken(Event* one)
    {
        var key = (one->Time, one->Code);
        if (one->Type != KeyPress || one->Code == 0 || _asked.Contains(key))
            return false;
        if (_asked.Count == MostAsked)
            _asked.Dequeue();
        _asked.Enqueue(key);
        return XFilterEvent(one, 0) != 0;
    }

    // As long as the library's union of all events.
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    private struct Event
    {
        [FieldOffset(0)]
        public int Type;

        [FieldOffset(56)]
        public nint Time;

        [FieldOffset(84)]
        public uint Code;
    }

    [LibraryImport("libX11.so.6")]
    private static partial int XEventsQueued(nint display, int mode);

    [LibraryImport("libX11.so.6")]
    private static partial int XCheckMaskEvent(nint display, nint mask, Event* found);

    /// <summary>Not 0 when the input method has taken the event.</summary>
    [LibraryImport("libX11.so.6")]
    private static partial int XFilterEvent(Event* one, nint window);

    [LibraryImport("libX11.so.6")]
    private static partial int XPutBackEvent(nint display, Event* one);
}
