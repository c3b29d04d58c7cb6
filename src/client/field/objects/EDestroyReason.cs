namespace Verdanth;

/// <summary>Why the client removes an object.</summary>
public enum EDestroyReason
{
    /// <summary>
    /// The object still exists, but it is too far from the point that the camera looks at, the player has left its map, or the server's
    /// newer data is about to replace it.
    /// </summary>
    ChunkSync,

    /// <summary>
    /// The server says that the object has left the map. Also used when all objects are removed, after a lost connection or because the
    /// player goes to another world. `FieldObjectContextManager.IsGoneForGood` is false then.
    /// </summary>
    DeleteLatest,

    /// <summary>The client made the object itself and needs it no longer.</summary>
    OutOfViewSync,
}
