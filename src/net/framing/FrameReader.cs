using System.Buffers.Binary;
using OBase.Network;

namespace NetworkMessage;

public enum FrameState
{
    /// The next frame has not arrived whole.
    Incomplete,
    /// A message is there.
    Message,
    /// A frame was refused and skipped; the next one can be read.
    Refused,
    /// No frame can be found any more: the connection has to be closed.
    Broken,
}

/// Cuts what a connection receives into frames, joins pages and decodes the messages. One for each connection; it is
/// used by the thread that receives.
public sealed class FrameReader(MessagePrefix expected)
{
    private readonly byte[] _received = new byte[Frame.Header + Frame.MostBody];
    private readonly PagedMessageReader _pages = new();
    private int _start;
    private int _end;

    /// Where the next received bytes go. Read all complete frames first, then there is always room.
    public Memory<byte> Free
    {
        get
        {
            if (_start > 0)
            {
                _received.AsSpan(_start.._end).CopyTo(_received);
                (_start, _end) = (0, _end - _start);
            }
            return _received.AsMemory(_end);
        }
    }

    /// So many bytes were put into Free.
    public void Received(int count) => _end += count;

    /// What was wrong with the frame that was refused last, with the message's name.
    public string Fault { get; private set; } = "";

    public FrameState Next(out INetworkSerializable? message)
    {
        message = null;
        while (BinaryPrimitives.TryReadInt32LittleEndian(_received.AsSpan(_start.._end), out int length))
        {
            if (length is < 2 or > Frame.MostBody)
            {
                Fault = $"A frame announces {length} bytes.";
                return FrameState.Broken;
            }
            if (_end - _start < Frame.Header + length) break;
            ReadOnlySpan<byte> body = _received.AsSpan(_start + Frame.Header, length);
            _start += Frame.Header + length;
            if (_pages.Takes(body))
            {
                if (!_pages.TryAdd(body, out var fault))
                {
                    Fault = fault;
                    return FrameState.Refused;
                }
                if (!_pages.IsComplete) continue;
                body = _pages.End();
            }
            if (MessageReader.TryRead(body, expected, out message, out var refusal)) return FrameState.Message;
            Fault = refusal;
            return FrameState.Refused;
        }
        return FrameState.Incomplete;
    }
}
