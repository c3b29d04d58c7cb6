namespace Engine;

/// <summary>The steps of one frame, in their order. Parts of the engine add their work to a step with `Runtime.At`.</summary>
public enum FrameStep
{
    /// <summary>Reads the window's events: focus, size and quit. Fingers, wheel, keys and text are collected for `Input`.</summary>
    Poll,

    /// <summary>Runs the actions that were posted by any thread.</summary>
    Posted,

    /// <summary>Passes fingers, wheel, keys and text to the components that take them.</summary>
    Input,
    Early,
    Timers,
    Observables,
    Tasks,

    /// <summary>Moves tweens, clips and flip-books.</summary>
    Motion,
    Frames,
    Contacts,
    LateFrames,
    LateTasks,

    /// <summary>Lays out the rectangles and texts that have changed.</summary>
    Layout,

    /// <summary>Runs actions that need final sizes, once each (`FrameLoop.AtEnd`).</summary>
    End,

    /// <summary>Lays out what `End` has changed.</summary>
    EndLayout,
    Destroy,
    Draw,
}

/// <summary>Where in a frame a waiting task goes on.</summary>
public enum FramePoint
{
    Update,
    Early,
    Late,
    End,
}
