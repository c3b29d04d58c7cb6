namespace NetworkMessage;

public partial class BitCollection
{
    /// <summary>Bit 0 is the top bit of the first byte. A bit that the collection does not hold is not set.</summary>
    public bool Get(int index) =>
        index >= 0 && index < bitSize && index / 8 < rawValue.Length && (rawValue[index / 8] & 0x80 >> index % 8) != 0;
}
