namespace Verdanth;

/// <summary>Why an object leaves the client.</summary>
public enum EDestroyReason
{
    /// <summary>Its part of the map is out of reach.</summary>
    ChunkSync,

    /// <summary>It is gone from the world.</summary>
    DeleteLatest,

    /// <summary>It asked for it.</summary>
    OutOfViewSync,
}
