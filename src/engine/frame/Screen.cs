using System.Numerics;

namespace Engine;

/// <summary>The window as the game sees it.</summary>
public static class Screen
{
    private static ScreenState State => Runtime.Current.Screen;

    public static Vector2 Size => State.Size;

    /// <summary>Dots an inch; 160 where the screen does not say.</summary>
    public static float Density => State.Density;

    /// <summary>The part that nothing covers, from 0 to 1.</summary>
    public static Area SafeArea => new(0, 0, 1, 1);

    /// <summary>Holds for the frame in which the size changed.</summary>
    public static bool ScreenChanged => State.ChangedAt == GameClock.Frame;

    public static bool HasFocus => State.HasFocus;

    /// <summary>Frames a second, 40 or more: below that the game would take its own frames for late ones and drop what moves.</summary>
    public static int FrameRate
    {
        get => State.FrameRate;
        set => State.FrameRate = Math.Clamp(value, 40, 360);
    }

    /// <summary>How many beats of the monitor a frame takes; 0 does not wait for it. Null leaves that to the frame rate.</summary>
    public static int? VSyncCount
    {
        get => State.VSyncCount;
        set => State.VSyncCount = value;
    }

    /// <summary>
    /// While set, the window shows its last picture: what comes next is still being made, and its pictures are fetched. The last one then fades
    /// away before it.
    /// </summary>
    public static bool KeepsPicture
    {
        get => State.KeepsPicture;
        set => State.KeepsPicture = value;
    }

    /// <summary>Asks for a window of that size, within what a window can be, and returns the size asked for.</summary>
    public static Vector2 Resize(int width, int height)
    {
        var size = Vector2.Clamp(new Vector2(width, height), new Vector2(640, 360), new Vector2(7680, 4320));
        Runtime.Current.Host.Resize((int)size.X, (int)size.Y);
        return size;
    }

    public static Signal<bool> FocusChanged => State.FocusChanged;
}

internal sealed class ScreenState
{
    public Vector2 Size = new(1280, 720);
    public float Density = 160;
    public bool HasFocus = true;
    public long ChangedAt = -1;
    public int FrameRate = 60;
    public int? VSyncCount;
    public bool KeepsPicture;
    public readonly Signal<bool> FocusChanged = new();
}
