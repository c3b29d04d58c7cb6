using System.Numerics;

namespace Engine;

/// <summary>What the engine runs on: the real window, or nothing at all, as in this class itself.</summary>
public class Host
{
    /// <summary>Whether there is something to draw on.</summary>
    public virtual bool Draws => false;

    /// <summary>Opens the window, or whatever the host needs. Called on the main thread.</summary>
    public virtual void Open(Runtime runtime) { }

    /// <summary>Tells the runtime of size, focus and quit, and collects the player's input.</summary>
    public virtual void Poll(Runtime runtime) { }

    /// <summary>Draws the frame, and waits as long as the chosen frame rate demands.</summary>
    public virtual void Draw(Runtime runtime) { }

    public virtual void Close() { }

    public virtual void Resize(int width, int height) { }

    internal virtual bool IsMinimised => false;

    /// <summary>Saves the frame that was drawn last as a PNG file; false when nothing is drawn or the file cannot be written.</summary>
    public virtual bool Capture(string file) => false;

    /// <summary>The text on the system's clipboard.</summary>
    public virtual string Clipboard { get; set; } = "";

    protected internal virtual void SetPointer(PointerShape shape) { }

    /// <summary>Plays the sounds. Null when there is no device: sounds are then silent, but last as long as usual.</summary>
    protected internal virtual AudioDevice? Audio => null;

    /// <summary>The graphics card's name; empty when nothing is drawn.</summary>
    public virtual string Graphics => "";

    /// <summary>Shows a web page in the player's browser. The caller has checked the address.</summary>
    protected internal virtual bool OpenAddress(Uri address) => true;

    /// <summary>Copies pixels to the graphics card, and makes the texture there if it has none.</summary>
    protected internal virtual void SetTexture(Texture texture, int x, int y, int width, int height, ReadOnlySpan<byte> pixels) { }

    /// <summary>
    /// Copies `rows`, a strip of a page, to the graphics card, for the mip levels `sizes`. Called on another thread than the main one;
    /// false where that is not possible.
    /// </summary>
    internal virtual bool SetRowsAside(Texture page, PixelRows rows, PageSizes sizes) => false;

    /// <summary>Whether the page's full size, which takes three quarters of its memory, can be unloaded.</summary>
    internal virtual bool MayHalve(Texture page) => false;

    /// <summary>Puts a page's full size into use, once all its rows are there.</summary>
    internal virtual void EndHalved(Texture page) { }

    /// <summary>Loads the pictures that a list needs, in the sizes in which they will be drawn. False while any is missing.</summary>
    protected internal virtual bool HasPictures(DrawList list) => true;

    /// <summary>Unloads the page's full size, and keeps its smaller mip levels.</summary>
    internal virtual void Halve(Texture page) { }

    /// <summary>
    /// Copies `count` of the rows to the graphics card, beginning with `from`, the first being 0. They go to the page's mip level
    /// `rows.Level`.
    /// </summary>
    internal virtual void SetRows(Texture page, PixelRows rows, int from, int count) { }

    /// <summary>
    /// Whether a `DrawList` can be drawn on a texture (`Texture.Paint`). Showing the texture then saves drawing the list again.
    /// </summary>
    protected internal virtual bool Paints => false;

    /// <summary>True without a graphics card: each pixel and each draw call then takes the processor's time.</summary>
    protected internal virtual bool IsSoftware => false;

    /// <summary>The texture coordinates with which a texture that `Paint` has drawn on is shown upright.</summary>
    internal virtual Area UprightUv => new(0, 0, 1, 1);

    /// <summary>See `Texture.Paint`.</summary>
    protected internal virtual bool Paint(Texture texture, DrawList list, Area? part) => true;

    protected internal virtual void FreeTexture(Texture texture) { }

    protected static void SetSize(Runtime runtime, Vector2 size)
    {
        if (size == runtime.Screen.Size || size.X < 1 || size.Y < 1)
            return;
        runtime.Screen.Size = size;
        runtime.Screen.ChangedAt = runtime.Clock.Frame;
    }

    protected static void SetFocus(Runtime runtime, bool focus)
    {
        if (focus == runtime.Screen.HasFocus)
            return;
        runtime.Screen.HasFocus = focus;
        runtime.Screen.FocusChanged.Raise(focus);
    }
}
