using System.Numerics;

namespace Engine;

/// What a run stands on: the real window, or nothing at all.
public class Host
{
    /// True when there is something to draw on.
    public virtual bool Draws => false;

    /// Opens whatever the host needs, on the main thread.
    public virtual void Open(Runtime runtime) { }

    /// Tells the runtime of size, focus and quit, and collects what the player did.
    public virtual void Poll(Runtime runtime) { }

    /// Draws the frame; also keeps the pace of the chosen frame rate.
    public virtual void Draw(Runtime runtime) { }

    public virtual void Close() { }

    /// Saves what was drawn last as a PNG; false when nothing is drawn or the file cannot be written.
    public virtual bool Capture(string file) => false;

    /// What other programs see as copied text.
    public virtual string Clipboard { get; set; } = "";

    /// Null: sounds only take their time.
    protected internal virtual AudioDevice? Audio => null;

    /// The graphics card's name; empty when nothing is drawn.
    public virtual string Graphics => "";

    /// Shows a web page in the player's browser; the address has been checked.
    protected internal virtual bool OpenAddress(Uri address) => true;

    /// Puts pixels on the graphics card; makes the texture there when it has none.
    protected internal virtual void SetTexture(Texture texture, int x, int y, int width, int height, ReadOnlySpan<byte> pixels) { }

    protected internal virtual void FreeTexture(Texture texture) { }

    protected static void SetSize(Runtime runtime, Vector2 size)
    {
        if (size == runtime.Screen.Size || size.X < 1 || size.Y < 1) return;
        runtime.Screen.Size = size;
        runtime.Screen.ChangedAt = runtime.Clock.Frame;
    }

    protected static void SetFocus(Runtime runtime, bool focus)
    {
        if (focus == runtime.Screen.HasFocus) return;
        runtime.Screen.HasFocus = focus;
        runtime.Screen.FocusChanged.Raise(focus);
    }
}
