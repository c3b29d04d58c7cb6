namespace NetworkMessage;

/// A frame is the length of its body as a 32-bit number, then the body: a message's id and fields.
public static class Frame
{
    public const int Header = 4;

    /// Both ends receive into 8192 bytes.
    public const int MostBody = 8192 - Header;

    /// The longest message that may come in pages.
    public const int MostPaged = 16 << 20;
}
