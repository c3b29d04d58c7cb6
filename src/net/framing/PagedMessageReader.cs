using System.Buffers.Binary;
using System.Diagnostics.CodeAnalysis;

namespace NetworkMessage;

/// <summary>
/// Joins the pages of a message that was too long for one frame. The buffer grows with the bytes that arrive, not to the announced length,
/// so that a false length takes no memory. After an error the pages received so far are dropped.
/// </summary>
internal sealed class PagedMessageReader
{
    // The buffer is kept for the next paged message unless it is longer than this, in bytes.
    private const int MaxKeptBytes = 1 << 20;

    private byte[] _bytes = [];
    private int _count;
    private int _length = -1;

    public bool IsComplete => _count == _length;

    public bool Takes(ReadOnlySpan<byte> body) =>
        BinaryPrimitives.ReadUInt16LittleEndian(body) is EE_START_PAGING_MESSAGE.packetID or EE_PAGING_MESSAGE.packetID;

    /// <summary>Adds a page. Returns false when it is invalid. A page without a start page before it is ignored.</summary>
    public bool TryAdd(ReadOnlySpan<byte> body, [NotNullWhen(false)] out string? fault)
    {
        fault = null;
        var reader = new WireReader(body);
        if (reader.Take(2).UInt16(0) == EE_START_PAGING_MESSAGE.packetID)
        {
            _count = 0;
            if (_bytes.Length > MaxKeptBytes)
                _bytes = [];
            _length = reader.Take(4).Int32(0);
            if (_length is < 2 or > Frame.MaxPagedBytes)
                reader.Fail($"it announces {_length} bytes");
        }
        else if (_length < 0)
            return true;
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

    /// <summary>Returns the joined message, which is valid until the next page is added.</summary>
    public ReadOnlySpan<byte> End()
    {
        _length = -1;
        return _bytes.AsSpan(0, _count);
    }
}
