using System.Buffers.Binary;
using System.Diagnostics.CodeAnalysis;

namespace NetworkMessage;

/// <summary>
/// Joins the pages of a message that was too long for one frame. Memory grows with what arrives, not with what is
/// announced, and any fault drops the pages collected so far.
/// </summary>
internal sealed class PagedMessageReader
{
    // Pages reuse the memory of earlier ones up to this size.
    private const int MostKept = 1 << 20;

    private byte[] _bytes = [];
    private int _count;
    private int _length = -1;

    public bool IsComplete => _count == _length;

    public bool Takes(ReadOnlySpan<byte> body) =>
        BinaryPrimitives.ReadUInt16LittleEndian(body) is EE_START_PAGING_MESSAGE.packetID or EE_PAGING_MESSAGE.packetID;

    /// <summary>A page that no start page announced is passed over.</summary>
    public bool TryAdd(ReadOnlySpan<byte> body, [NotNullWhen(false)] out string? fault)
    {
        fault = null;
        var reader = new WireReader(body);
        if (reader.Take(2).UInt16(0) == EE_START_PAGING_MESSAGE.packetID)
        {
            _count = 0;
            if (_bytes.Length > MostKept)
                _bytes = [];
            _length = reader.Take(4).Int32(0);
            if (_length is < 2 or > Frame.MostPaged)
                reader.Fail($"it announces {_length} bytes");
        }
        else if (_length < 0)
        {
            return true;
        }
        var data = reader.BytesSpan();
        if (data.Length > _length - _count)
            reader.Fail("it holds more than was announced");
        if (reader.Fault != null)
        {
            _length = -1;
            fault = $"A page was refused: {reader.Fault}.";
            return false;
        }
        if (_bytes.Length < _count + data.Length)
            Array.Resize(ref _bytes, Math.Max(_count + data.Length, 2 * _bytes.Length));
        data.CopyTo(_bytes.AsSpan(_count));
        _count += data.Length;
        return true;
    }

    /// <summary>The joined message, valid until the next page.</summary>
    public ReadOnlySpan<byte> End()
    {
        _length = -1;
        return _bytes.AsSpan(0, _count);
    }
}
