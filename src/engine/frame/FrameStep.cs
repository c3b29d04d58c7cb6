namespace Engine;

/// The steps of one frame, in their order. Parts of the engine hook into them with `Runtime.At`.
public enum FrameStep
{
    /// The window's news: focus, size, quit; fingers, wheel, keys and text are collected.
    Poll,
    /// Actions posted from anywhere.
    Posted,
    /// Fingers, wheel, keys and text reach their takers.
    Input,
    Early,
    Timers,
    Observables,
    Tasks,
    /// Tweens, clips and flip-books.
    Motion,
    Frames,
    Contacts,
    LateFrames,
    LateTasks,
    /// Rectangles and texts that changed.
    Layout,
    /// One-shot work that needs final sizes.
    End,
    /// Layout of what `End` changed.
    EndLayout,
    Destroy,
    Draw,
}

/// Where in a frame a wait resumes.
public enum FramePoint { Update, Early, Late, End }
