using System.Buffers;
using System.Diagnostics.CodeAnalysis;
using OBase.Network;

namespace NetworkMessage;

/// <summary>
/// Turns messages into frames. A session does this on the thread that sends the message and queues the bytes, so a later change of the
/// message has no effect.
/// </summary>
public static class FrameWriter
{
    private const int PageHeader = 2 + 4;
    private const int StartPageHeader = PageHeader + 4;

    /// <summary>
    /// Writes the message as one frame, or as several if it is too long and the receiver can join pages. Returns false and writes nothing
    /// if the message can't be sent; `error` then says why.
    /// </summary>
    public static bool TryWrite(
        IBufferWriter<byte> output,
        INetworkSerializable message,
        bool mayPage,
        [NotNullWhen(false)] out string? error
    )
    {
        error = null;
        try
        {
            int length = message.GetRealLength();
            if (length <= Frame.MaxBodyBytes)
            {
                var frame = output.GetSpan(Frame.Header + length)[..(Frame.Header + length)];
                Fill(frame, message, length);
                output.Advance(frame.Length);
            }
            else if (!mayPage || length > Frame.MaxPagedBytes)
                error = $"{MessageRegistry.Of(message).Name} was not sent: it takes {length} bytes.";
            else
                WritePages(output, message, length);
        }
        catch (Exception fault) when (fault is NullReferenceException or InvalidOperationException)
        {
            error = $"{MessageRegistry.Of(message).Name} was not sent: a record is missing, or another thread changed it.";
        }
        return error == null;
    }

    private static void Fill(Span<byte> frame, INetworkSerializable message, int length)
    {
        var writer = new WireWriter(frame);
        writer.Take(Frame.Header).Put(0, length);
        message.Write(ref writer);
        if (writer.Left != 0)
            throw new InvalidOperationException("The message shrank while it was written.");
    }

    private static void WritePages(IBufferWriter<byte> output, INetworkSerializable message, int length)
    {
        var whole = ArrayPool<byte>.Shared.Rent(Frame.Header + length);
        try
        {
            Fill(whole.AsSpan(0, Frame.Header + length), message, length);
            var rest = whole.AsSpan(Frame.Header, length);
            var first = rest[..(Frame.MaxBodyBytes - StartPageHeader)];
            var start = Page(output, EE_START_PAGING_MESSAGE.packetID, StartPageHeader + first.Length);
            start.Take(4).Put(0, length);
            End(ref start, first);
            for (rest = rest[first.Length..]; !rest.IsEmpty; )
            {
                var piece = rest[..Math.Min(rest.Length, Frame.MaxBodyBytes - PageHeader)];
                var page = Page(output, EE_PAGING_MESSAGE.packetID, PageHeader + piece.Length);
                End(ref page, piece);
                rest = rest[piece.Length..];
            }
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(whole);
        }

        static WireWriter Page(IBufferWriter<byte> output, ushort id, int length)
        {
            var page = new WireWriter(output.GetSpan(Frame.Header + length));
            output.Advance(Frame.Header + length);
            page.Take(4).Put(0, length);
            page.Take(2).Put(0, id);
            return page;
        }

        static void End(ref WireWriter page, ReadOnlySpan<byte> data)
        {
            page.Take(4).Put(0, data.Length);
            data.CopyTo(page.TakeSpan(data.Length));
        }
    }
}
