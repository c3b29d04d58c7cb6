using Raylib_cs;

namespace Engine;

/// <summary>The window's size, and whether it fills the screen. The next start begins with both.</summary>
/// <param name="file">File that keeps both; null for a window that begins anew each time.</param>
internal sealed class WindowShape(string? file)
{
    private const string Full = "full";
    private const string Maximised = "maximised";
    private const string Free = "window";

    private (int Width, int Height) _size;
    private bool _wasMaximised;

    private static string Present
    {
        get
        {
            if (Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode))
                return Full;
            return Raylib.IsWindowMaximized() ? Maximised : Free;
        }
    }

    /// <summary>Restores what `Keep` has saved, for a window that has just opened with this size.</summary>
    public void Begin(int width, int height)
    {
        _size = (width, height);
        if (Read() is not [var wide, var high, var shape] || !int.TryParse(wide, out width) || !int.TryParse(high, out height))
            return;
        // The screen may be smaller than the last time.
        var monitor = Raylib.GetCurrentMonitor();
        _size = (Fit(width, Raylib.GetMonitorWidth(monitor)), Fit(height, Raylib.GetMonitorHeight(monitor)));
        Raylib.SetWindowSize(_size.Width, _size.Height);
        if (shape == Full)
            Raylib.ToggleBorderlessWindowed();
        else if (shape == Maximised)
            Raylib.MaximizeWindow();
    }

    // Some systems do not tell how large their screen is.
    private static int Fit(int size, int screen) => screen > 0 ? Math.Min(size, screen) : size;

    /// <summary>Switches between full screen and a window, which is maximised again if it was before.</summary>
    public void Toggle()
    {
        var before = Present;
        // Many systems keep a maximised window at its size, below the desktop's panel.
        if (before == Maximised)
            Raylib.RestoreWindow();
        Raylib.ToggleBorderlessWindowed();
        if (before == Full && _wasMaximised)
        {
            Raylib.SetWindowSize(_size.Width, _size.Height);
            Raylib.MaximizeWindow();
        }
        _wasMaximised = before == Maximised;
    }

    /// <summary>Remembers the window's size. Must be called in each frame.</summary>
    public void Follow()
    {
        if (Present == Free)
            _size = (Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
    }

    /// <summary>Saves the window's size, and whether it fills the screen. Must be called before the window closes.</summary>
    public void Keep()
    {
        if (file is not null)
            Files.Save(file, $"{_size.Width} {_size.Height} {Present}");
    }

    private string[] Read()
    {
        try
        {
            return file is not null && File.Exists(file) ? File.ReadAllText(file).Split(' ') : [];
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return [];
        }
    }
}
