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
