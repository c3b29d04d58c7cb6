namespace NetworkMessage;

/// <summary>A packed message. Nobody sends one.</summary>
[Message]
public partial class EE_COMPRESSED_MESSAGE { public byte[] data; }

/// <summary>The next piece.</summary>
[Message]
public partial class EE_PAGING_MESSAGE { public byte[] data; }

/// <summary>The first piece of a message that is too long for one frame.</summary>
[Message]
public partial class EE_START_PAGING_MESSAGE
{
    /// <summary>Bytes of the joined message, its id included.</summary>
    public int length;
    public byte[] data;
}
