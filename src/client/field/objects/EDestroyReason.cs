namespace Verdanth;

/// Why an object leaves the client.
public enum EDestroyReason
{
    /// Its part of the map is out of reach.
    ChunkSync,
    /// It is gone from the world.
    DeleteLatest,
    /// It asked for it.
    OutOfViewSync,
}
