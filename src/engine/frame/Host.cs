using System.Numerics;

namespace Engine;

/// <summary>What a run stands on: the real window, or nothing at all.</summary>
public class Host
{
    /// <summary>True when there is something to draw on.</summary>
    public virtual bool Draws => false;

    /// <summary>Opens whatever the host needs, on the main thread.</summary>
    public virtual void Open(Runtime runtime) { }

    /// <summary>Tells the runtime of size, focus and quit, and collects what the player did.</summary>
    public virtual void Poll(Runtime runtime) { }

    /// <summary>Draws the frame; also keeps the pace of the chosen frame rate.</summary>
    public virtual void Draw(Runtime runtime) { }

    public virtual void Close() { }

    public virtual void Resize(int width, int height) { }

    /// <summary>Saves what was drawn last as a PNG; false when nothing is drawn or the file cannot be written.</summary>
    public virtual bool Capture(string file) => false;

    /// <summary>What other programs see as copied text.</summary>
    public virtual string Clipboard { get; set; } = "";

    protected internal virtual void SetPointer(PointerShape shape) { }

    /// <summary>Null: sounds only take their time.</summary>
    protected internal virtual AudioDevice? Audio => null;

    /// <summary>The graphics card's name; empty when nothing is drawn.</summary>
    public virtual string Graphics => "";

    /// <summary>Shows a web page in the player's browser; the address has been checked.</summary>
    protected internal virtual bool OpenAddress(Uri address) => true;

    /// <summary>Puts pixels on the graphics card; makes the texture there when it has none.</summary>
    protected internal virtual void SetTexture(Texture texture, int x, int y, int width, int height, ReadOnlySpan<byte> pixels) { }

    /// <summary>The same for a page's rows, from the first on, on another thread than the main one. False where that cannot be.</summary>
    internal virtual bool SetRowsAside(Texture page, PixelRows rows, PageSizes sizes) => false;

    /// <summary>A page may be there without its full size, which takes three quarters of the room.</summary>
    internal virtual bool MayHalve(Texture page) => false;

    /// <summary>All rows of a page's full size are there.</summary>
    internal virtual void EndHalved(Texture page) { }

    /// <summary>Fetches the pictures that a list needs, in the sizes in which they will be drawn. False while any is missing.</summary>
    protected internal virtual bool HasPictures(DrawList list) => true;

    /// <summary>Keeps only the page's smaller copies.</summary>
    internal virtual void Halve(Texture page) { }

    /// <summary>Puts some of those rows on the graphics card, counted from their first, into the page's copy that they belong to.</summary>
    internal virtual void SetRows(Texture page, PixelRows rows, int from, int count) { }

    /// <summary>What was drawn on a texture may save drawing it again.</summary>
    protected internal virtual bool Paints => false;

    /// <summary>There is no graphics card: each pixel and each call is paid for with the processor's time.</summary>
    protected internal virtual bool IsSoftware => false;

    /// <summary>Shows upright what was drawn on a texture.</summary>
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
