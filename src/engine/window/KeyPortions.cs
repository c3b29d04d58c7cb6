using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Hands typed keys to the window library in portions. In each poll, that library keeps only the first sixteen keys and letters, so others
/// would be lost after a long frame. Keys that the input method takes are also kept from text fields, since the library would report them
/// all the same. Only on Linux.
/// </summary>
internal sealed unsafe partial class KeyPortions
{
    private const int KeyPress = 2;
    private const int KeysUpAndDown = 3;
    private const int AfterReading = 1;

    // Key presses that the library gets in one poll. A few more may arrive before it polls.
    private const int MaxPresses = 12;

    // Number of keys to remember that were offered to the input method: those that it gives back must not be offered again.
    private const int MaxAsked = 64;

    private readonly nint _display;
    private readonly Queue<Event> _held = new();
    private readonly Stack<Event> _portion = new();
    private readonly Queue<(nint Time, uint Code)> _asked = new();

    private KeyPortions(nint display) => _display = display;

    /// <summary>
    /// Opens the event queue of the window in whose OpenGL context this thread draws. Null where the system has no such queue.
    /// </summary>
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

    /// <summary>
    /// Must be called before each poll for window events. Holds back key presses that the window library couldn't store in one poll.
    /// Returns true when another poll must follow at once.
    /// </summary>
    public bool Prepare()
    {
        var isWriting = Keys.Field is not null;
        if (_held.Count == 0 && XEventsQueued(_display, AfterReading) <= (isWriting ? 0 : MaxPresses))
            return false;
        Event one;
        while (XCheckMaskEvent(_display, KeysUpAndDown, &one) != 0)
            if (!isWriting || !IsTaken(&one))
                _held.Enqueue(one);
        for (var presses = 0; presses < MaxPresses && _held.TryDequeue(out one); _portion.Push(one))
            if (one.Type == KeyPress)
                // Text from the input method, which has no key code, ends the portion, or its order with the next key would be lost.
                presses = one.Code == 0 ? MaxPresses : presses + 1;
        // Each event is put back at the front of the queue, so the last one must be put back first.
        while (_portion.TryPop(out one))
            _ = XPutBackEvent(_display, &one);
        return _held.Count > 0;
    }

    // Whether the input method takes a key. Each key is offered only once: what the input method gives back later is for the text field,
    // and so is its own text, which has no key code.
    private bool IsTaken(Event* one)
    {
        var key = (one->Time, one->Code);
        if (one->Type != KeyPress || one->Code == 0 || _asked.Contains(key))
            return false;
        if (_asked.Count == MaxAsked)
            _asked.Dequeue();
        _asked.Enqueue(key);
        return XFilterEvent(one, 0) != 0;
    }

    // As large as X11's union of all events.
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

    // Not 0 when the input method has taken the event.
    [LibraryImport("libX11.so.6")]
    private static partial int XFilterEvent(Event* one, nint window);

    [LibraryImport("libX11.so.6")]
    private static partial int XPutBackEvent(nint display, Event* one);
}
