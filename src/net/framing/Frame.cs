namespace NetworkMessage;

/// <summary>
/// The form in which a message is sent: the body's length as a 32-bit number, then the body, which is the message's id and fields.
/// </summary>
public static class Frame
{
    public const int Header = 4;

    /// <summary>The most bytes of a body. Client and server receive into buffers of 8192 bytes.</summary>
    public const int MaxBodyBytes = 8192 - Header;

    /// <summary>The most bytes of a message that is split into several frames, called pages.</summary>
    public const int MaxPagedBytes = 16 << 20;
}
