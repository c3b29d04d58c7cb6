namespace Verdanth;

/// <summary>Why the client removes an object.</summary>
public enum EDestroyReason
{
    /// <summary>The object is too far from the point that the camera looks at, or the server is about to send it again.</summary>
    ChunkSync,

    /// <summary>The server says that the object has left the map.</summary>
    DeleteLatest,

    /// <summary>The client made the object itself and needs it no longer.</summary>
    OutOfViewSync,
}
