using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Counts the presses of the mouse buttons as the system saw them, however short they were.</summary>
internal abstract class ClickCounter : IDisposable
{
    /// <summary>Number of the button as which the wheel's notches away from the player are counted.</summary>
    public const int WheelAway = 3;

    /// <summary>Number of the button as which the wheel's notches towards the player are counted.</summary>
    public const int WheelNearer = 4;

    /// <summary>Number of buttons: the mouse's three, and one for each direction of the wheel.</summary>
    public const int Buttons = 5;

    private readonly int[] _counted = new int[Buttons];

    /// <summary>Whether the wheel's notches are counted too.</summary>
    public virtual bool CountsWheel => false;

    /// <summary>Opens the counter for this system. Null where the system cannot count.</summary>
    public static ClickCounter? Open()
    {
        if (OperatingSystem.IsWindows())
            return new WindowsClicks();
        if (OperatingSystem.IsMacOS())
            return new MacClicks();
        return X11Clicks.TryOpen();
    }

    /// <summary>Adds the presses of each button since the last call.</summary>
    public abstract void Count();

    public int Take(int button)
    {
        var count = _counted[button];
        _counted[button] = 0;
        return count;
    }

    protected void Add(int button, int count = 1) => _counted[button] += count;

    public virtual void Dispose() { }
}

internal sealed partial class WindowsClicks : ClickCounter
{
    private static readonly int[] Keys = [1, 2, 4];

    // The lowest bit says whether the key was pressed since the last call.
    public override void Count()
    {
        for (var button = 0; button < Keys.Length; button++)
            if ((GetAsyncKeyState(Keys[button]) & 1) != 0)
                Add(button);
    }

    [LibraryImport("user32")]
    private static partial short GetAsyncKeyState(int key);
}

internal sealed partial class MacClicks : ClickCounter
{
    private static readonly uint[] Events = [1, 3, 25];

    private readonly uint[] _last = new uint[3];

    public MacClicks() => Each((button, count) => _last[button] = count);

    public override void Count() =>
        Each(
            (button, count) =>
            {
                if (count != _last[button])
                    Add(button, (int)(count - _last[button]));
                _last[button] = count;
            }
        );

    private static void Each(Action<int, uint> tell)
    {
        for (var button = 0; button < Events.Length; button++)
            tell(button, CGEventSourceCounterForEventType(0, Events[button]));
    }

    [LibraryImport("/System/Library/Frameworks/ApplicationServices.framework/ApplicationServices")]
    private static partial uint CGEventSourceCounterForEventType(int state, uint type);
}

/// <summary>Counts the raw events of all pointers, over an X11 connection of its own.</summary>
internal sealed unsafe partial class X11Clicks : ClickCounter
{
    private const int GenericEvent = 35;
    private const int RawButtonPress = 15;
    private const int AllMasterDevices = 1;

    // This class's number for each of X11's buttons, which count from 1: left, middle, right, then the wheel.
    private static readonly int[] Numbers = [-1, 0, 2, 1, WheelAway, WheelNearer];

    private readonly nint _display;
    private readonly int _extension;

    private X11Clicks(nint display, int extension)
    {
        _display = display;
        _extension = extension;
    }

    public override bool CountsWheel => true;

    public static X11Clicks? TryOpen()
    {
        try
        {
            var display = X11.OpenDisplay(0);
            if (display == 0)
                return null;
            var (major, minor) = (2, 2);
            if (
                XQueryExtension(display, "XInputExtension", out var extension, out _, out _) == 0
                || XIQueryVersion(display, ref major, ref minor) != 0
            )
            {
                X11.CloseDisplay(display);
                return null;
            }
            var wanted = stackalloc byte[4];
            wanted[RawButtonPress / 8] = 1 << RawButtonPress % 8;
            var mask = new EventMask
            {
                Device = AllMasterDevices,
                Length = 4,
                Mask = wanted,
            };
            XISelectEvents(display, XDefaultRootWindow(display), &mask, 1);
            X11.Flush(display);
            return new X11Clicks(display, extension);
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            return null;
        }
    }

    public override void Count()
    {
        Event one;
        while (XPending(_display) > 0)
        {
            XNextEvent(_display, &one);
            if (one.Type != GenericEvent || one.Extension != _extension || XGetEventData(_display, &one) == 0)
                continue;
            var detail = ((RawEvent*)one.Data)->Detail;
            if (one.Kind == RawButtonPress && detail is > 0 and < 6)
                Add(Numbers[detail]);
            XFreeEventData(_display, &one);
        }
    }

    public override void Dispose()
    {
        base.Dispose();
        X11.CloseDisplay(_display);
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct EventMask
    {
        public int Device,
            Length;
        public byte* Mask;
    }

    // As large as X11's union of all events.
    [StructLayout(LayoutKind.Sequential, Size = 192)]
    private struct Event
    {
        public int Type;
        public nuint Serial;
        public int Sent;
        public nint Display;
        public int Extension,
            Kind;
        public uint Cookie;
        public nint Data;
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct RawEvent
    {
        public int Type;
        public nuint Serial;
        public int Sent;
        public nint Display;
        public int Extension,
            Kind;
        public nuint Time;
        public int Device,
            Source,
            Detail;
    }

    [LibraryImport("libX11.so.6")]
    private static partial nuint XDefaultRootWindow(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XPending(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XNextEvent(nint display, Event* into);

    [LibraryImport("libX11.so.6")]
    private static partial int XGetEventData(nint display, Event* cookie);

    [LibraryImport("libX11.so.6")]
    private static partial void XFreeEventData(nint display, Event* cookie);

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int XQueryExtension(nint display, string name, out int code, out int firstEvent, out int firstError);

    [LibraryImport("libXi.so.6")]
    private static partial int XIQueryVersion(nint display, ref int major, ref int minor);

    [LibraryImport("libXi.so.6")]
    private static partial int XISelectEvents(nint display, nuint window, EventMask* masks, int count);
}
