namespace NetworkMessage;

[Message]
public partial class EE_COMPRESSED_MESSAGE { public byte[] data; }

[Message]
public partial class EE_PAGING_MESSAGE { public byte[] data; }

[Message]
public partial class EE_START_PAGING_MESSAGE
{
    public int length;
    public byte[] data;
}
