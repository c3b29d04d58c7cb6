using System.Buffers.Binary;
using OBase.Network;

namespace NetworkMessage;

public enum FrameState
{
    /// <summary>The next frame has not arrived completely.</summary>
    Incomplete,

    /// <summary>A message was read.</summary>
    Message,

    /// <summary>A frame was invalid and was skipped. The next one can be read.</summary>
    Refused,

    /// <summary>
    /// The connection must be closed: the frame's length is invalid, so that the next frame can't be found, or a client has sent a page of
    /// a long message, which only servers may do.
    /// </summary>
    Broken,
}

/// <summary>
/// Splits the bytes that a connection receives into frames, joins the pages of long messages, and decodes the messages. Each connection has
/// its own reader, used only by the thread that receives.
/// </summary>
public sealed class FrameReader(MessagePrefix expected)
{
    private readonly byte[] _received = new byte[Frame.Header + Frame.MaxBodyBytes];
    private readonly PagedMessageReader _pages = new();
    private int _start;
    private int _end;

    /// <summary>
    /// The part of the buffer into which the next bytes are received. It is never empty if all complete frames were read before.
    /// </summary>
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

    /// <summary>Tells the reader that `count` bytes were received into `Free`.</summary>
    public void Received(int count) => _end += count;

    /// <summary>What was wrong with the last invalid frame, with the message's name.</summary>
    public string Fault { get; private set; } = "";

    public FrameState Next(out INetworkSerializable? message)
    {
        message = null;
        while (BinaryPrimitives.TryReadInt32LittleEndian(_received.AsSpan(_start.._end), out int length))
        {
            if (length is < 2 or > Frame.MaxBodyBytes)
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
