namespace Engine;

/// <summary>
/// Tells when a buffer that is filled anew in each frame has become far too large. A single rare frame can make it grow far beyond what the
/// others need.
/// </summary>
internal struct RecentNeed
{
    // Smaller buffers are not worth shrinking.
    private const int MinLength = 1 << 14;

    private int _most;

    /// <summary>Returns the length to reserve when this much is used: the next frames may need somewhat more.</summary>
    public static int WithSpare(int used) => used + used / 2;

    /// <summary>
    /// Whether the frames of the last seconds all used far less than the buffer's length. Must be called once each time the buffer is
    /// filled.
    /// </summary>
    public bool IsFarBelow(int room, int used)
    {
        _most = Math.Max(used, _most - (_most >> 8));
        return room > MinLength && room / 4 > _most;
    }
}
