using System.Numerics;

namespace Engine;

/// <summary>The window as the game sees it.</summary>
public static class Screen
{
    private static ScreenState State => Runtime.Current.Screen;

    public static Vector2 Size => State.Size;

    /// <summary>Dots per inch; 160 when the screen does not tell.</summary>
    public static float Density => State.Density;

    /// <summary>The part of the screen that nothing covers, from 0 to 1.</summary>
    public static Area SafeArea => new(0, 0, 1, 1);

    /// <summary>True in the frame in which the size changed.</summary>
    public static bool ScreenChanged => State.ChangedAt == GameClock.Frame;

    public static bool HasFocus => State.HasFocus;

    public static bool IsMinimised => Runtime.Current.Host.IsMinimised;

    /// <summary>
    /// Frames a second, at least 40: with fewer, the game would take the machine to be too slow, and simplify its troops.
    /// </summary>
    public static int FrameRate
    {
        get => State.FrameRate;
        set => State.FrameRate = Math.Clamp(value, 40, 360);
    }

    /// <summary>
    /// For how many refreshes of the monitor each frame is shown. With 0, frames don't wait for the monitor; with null, the frame rate
    /// decides.
    /// </summary>
    public static int? VSyncCount
    {
        get => State.VSyncCount;
        set => State.VSyncCount = value;
    }

    /// <summary>
    /// While set, the window goes on showing the frame that was drawn last, and the next scene is made and its images are loaded.
    /// Afterwards the old frame fades out.
    /// </summary>
    public static bool KeepsPicture
    {
        get => State.KeepsPicture;
        set => State.KeepsPicture = value;
    }

    /// <summary>Changes the window's size. Returns the given size, limited to what a window can have.</summary>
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
