namespace Engine;

/// <summary>The steps of one frame, in their order. Parts of the engine hook into them with `Runtime.At`.</summary>
public enum FrameStep
{
    /// <summary>The window's news: focus, size, quit; fingers, wheel, keys and text are collected.</summary>
    Poll,

    /// <summary>Actions posted from anywhere.</summary>
    Posted,

    /// <summary>Fingers, wheel, keys and text reach their takers.</summary>
    Input,
    Early,
    Timers,
    Observables,
    Tasks,

    /// <summary>Tweens, clips and flip-books.</summary>
    Motion,
    Frames,
    Contacts,
    LateFrames,
    LateTasks,

    /// <summary>Rectangles and texts that changed.</summary>
    Layout,

    /// <summary>One-shot work that needs final sizes.</summary>
    End,

    /// <summary>Layout of what `End` changed.</summary>
    EndLayout,
    Destroy,
    Draw,
}

/// <summary>Where in a frame a wait resumes.</summary>
public enum FramePoint
{
    Update,
    Early,
    Late,
    End,
}
