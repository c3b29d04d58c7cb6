using System.Buffers.Binary;
using OBase.Network;

namespace NetworkMessage;

public enum FrameState
{
    /// <summary>The next frame has not arrived whole.</summary>
    Incomplete,

    /// <summary>A message is there.</summary>
    Message,

    /// <summary>A frame was refused and skipped; the next one can be read.</summary>
    Refused,

    /// <summary>No frame can be found any more: the connection has to be closed.</summary>
    Broken,
}

/// <summary>
/// Cuts what a connection receives into frames, joins pages and decodes the messages. One for each connection; it is
/// used by the thread that receives.
/// </summary>
public sealed class FrameReader(MessagePrefix expected)
{
    private readonly byte[] _received = new byte[Frame.Header + Frame.MostBody];
    private readonly PagedMessageReader _pages = new();
    private int _start;
    private int _end;

    /// <summary>Where the next received bytes go. Read all complete frames first, then there is always room.</summary>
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

    /// <summary>So many bytes were put into Free.</summary>
    public void Received(int count) => _end += count;

    /// <summary>What was wrong with the frame that was refused last, with the message's name.</summary>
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
            if (_end - _start < Frame.Header + length)
                break;
            ReadOnlySpan<byte> body = _received.AsSpan(_start + Frame.Header, length);
            _start += Frame.Header + length;
            if (_pages.Takes(body))
            {
                if (expected is MessagePrefix.CG or MessagePrefix.CS or MessagePrefix.CU)
                {
                    Fault = "A client sends no pages.";
                    return FrameState.Broken;
                }
                if (!_pages.TryAdd(body, out var fault))
                {
                    Fault = fault;
                    return FrameState.Refused;
                }
                if (!_pages.IsComplete)
                    continue;
                body = _pages.End();
            }
            if (MessageReader.TryRead(body, expected, out message, out var refusal))
                return FrameState.Message;
            Fault = refusal;
            return FrameState.Refused;
        }
        return FrameState.Incomplete;
    }
}
