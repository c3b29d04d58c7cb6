namespace NetworkMessage;

/// A packed message. Nobody sends one.
[Message]
public partial class EE_COMPRESSED_MESSAGE { public byte[] data; }

/// The next piece.
[Message]
public partial class EE_PAGING_MESSAGE { public byte[] data; }

/// The first piece of a message that is too long for one frame.
[Message]
public partial class EE_START_PAGING_MESSAGE
{
    /// Bytes of the joined message, its id included.
    public int length;
    public byte[] data;
}
