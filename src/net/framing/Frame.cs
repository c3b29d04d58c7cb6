namespace NetworkMessage;

/// <summary>A frame is the length of its body as a 32-bit number, then the body: a message's id and fields.</summary>
public static class Frame
{
    public const int Header = 4;

    /// <summary>Both ends receive into 8192 bytes.</summary>
    public const int MostBody = 8192 - Header;

    /// <summary>The longest message that may come in pages.</summary>
    public const int MostPaged = 16 << 20;
}
