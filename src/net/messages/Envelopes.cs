namespace NetworkMessage;

/// <summary>A compressed message. It belongs to the protocol, but neither client nor server sends it.</summary>
[Message]
public partial class EE_COMPRESSED_MESSAGE { public byte[] data; }

/// <summary>A further part of a message that is too long for one frame.</summary>
[Message]
public partial class EE_PAGING_MESSAGE { public byte[] data; }

/// <summary>The first part of a message that is too long for one frame.</summary>
[Message]
public partial class EE_START_PAGING_MESSAGE
{
    /// <summary>The length in bytes of the whole message, with its id.</summary>
    public int length;
    public byte[] data;
}
