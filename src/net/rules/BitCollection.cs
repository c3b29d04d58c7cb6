namespace NetworkMessage;

public partial class BitCollection
{
    /// <summary>Returns whether a bit is set; false when the index is out of range. Bit 0 is the highest bit of the first byte.</summary>
    public bool Get(int index) =>
        index >= 0 && index < bitSize && index / 8 < rawValue.Length && (rawValue[index / 8] & 0x80 >> index % 8) != 0;
}
