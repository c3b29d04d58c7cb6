/*
 * Tests the framing of messages on a byte stream, from FrameWriter into a buffer and back through
 * FrameReader. A frame is a four-byte little-endian length, a two-byte message id and the body;
 * the length counts id and body but not itself. The reader is fed by copying bytes into Free,
 * reporting them with Received and then calling Next, which keeps partial frames and
 * half-assembled pages between calls. Receive does this for a whole buffer in chunks, and Frame
 * produces the bytes of a single message.
 */
using System.Buffers;
using NetworkMessage;
using OBase.Network;
using Xunit;

namespace Tests.Net;

public class FrameTests
{
    [Fact]
    public void FramesArriveInOrderHoweverTheyAreCut()
    {
        var output = new ArrayBufferWriter<byte>();
        for (int i = 0; i < 300; i++)
            Assert.True(FrameWriter.TryWrite(output, new SC_ACK { lastReceivedIndex = i }, false, out _));
        // The length 10 is two bytes of id plus the eight of a long, so each of these frames takes
        // 14 bytes.
        Assert.Equal([10, 0, 0, 0, 0x5F, 0x06], output.WrittenSpan[..6].ToArray());
        // The 300 frames fill 4200 bytes. Chunks of 1 split even the length field, 7 halves each
        // frame, 3000 ends inside one, and 100000 offers the whole stream at once.
        foreach (int size in (int[])[1, 7, 3000, 100000])
        {
            Assert.Equal(
                Enumerable.Range(0, 300),
                Receive(output.WrittenSpan, size).Select(message => (int)((SC_ACK)message).lastReceivedIndex)
            );
        }
    }

    [Fact]
    public void ALongMessageTravelsInPages()
    {
        // The body is a four-byte count and 3000 buildings of 24 bytes; with the two-byte id that
        // makes 72006.
        var message = new SC_INIT_BUILDING_DATA();
        for (int i = 0; i < 3000; i++)
            message.buildings.Add(new BuildingData { objectId = new(i), x = i });
        var output = new ArrayBufferWriter<byte>();
        // Without leave to page, an oversized message is refused before anything reaches the
        // output, so the stream stays usable.
        Assert.False(FrameWriter.TryWrite(output, message, false, out var error));
        Assert.Equal("SC_INIT_BUILDING_DATA was not sent: it takes 72006 bytes.", error);
        Assert.Equal(0, output.WrittenCount);

        Assert.True(FrameWriter.TryWrite(output, message, true, out _));
        // A message behind the last page shows that the reader leaves its paging state once the
        // announced length is reached.
        FrameWriter.TryWrite(output, new SC_PONG(), true, out _);
        Assert.Equal(8188, BitConverter.ToInt32(output.WrittenSpan));
        // Offset 6 lies past the frame length and the id of the start page, where its first field
        // announces the size of the whole message.
        Assert.Equal(72006, BitConverter.ToInt32(output.WrittenSpan[6..]));
        var received = Receive(output.WrittenSpan, 5000);
        Assert.Equal(Samples.Bytes(message), Samples.Bytes(received[0]));
        Assert.IsType<SC_PONG>(Assert.Single(received.Skip(1)));
    }

    [Fact]
    public void TheStartPageMayHoldEverything()
    {
        // Bytes begins with the message id but has no frame length, which is the form that pages
        // carry.
        var inner = Samples.Bytes(new SC_ACK { lastReceivedIndex = 5 });
        Assert.Equal(
            5,
            (
                (SC_ACK)Assert.Single(Receive(Frame(new EE_START_PAGING_MESSAGE { length = inner.Length, data = inner }), 100))
            ).lastReceivedIndex
        );
    }

    [Fact]
    public void BadPagesAreDroppedAndTheNextMessageIsRead()
    {
        // One reader serves the whole sequence because each expectation depends on what the
        // earlier pages left behind.
        var reader = new FrameReader(MessagePrefix.SC);
        Assert.Equal(FrameState.Incomplete, Next(new EE_PAGING_MESSAGE { data = [1, 2, 3] }));
        // The announced length is refused at once; the reader does not wait for two gigabytes to
        // arrive.
        Assert.Equal(FrameState.Refused, Next(new EE_START_PAGING_MESSAGE { length = int.MaxValue, data = [1] }));
        Assert.Equal(FrameState.Incomplete, Next(new EE_START_PAGING_MESSAGE { length = 4, data = [1, 2] }));
        // Two bytes are already held, and three more make five where four were announced.
        Assert.Equal(FrameState.Refused, Next(new EE_PAGING_MESSAGE { data = [1, 2, 3] }));
        Assert.Equal("A page was refused: it holds more than was announced.", reader.Fault);
        // The refusal above also discarded the two bytes held. Had they been kept, this page would
        // complete four bytes and Next would not report Incomplete.
        Assert.Equal(FrameState.Incomplete, Next(new EE_PAGING_MESSAGE { data = [1, 2] }));
        // This reader accepts the SC prefix, so a CS message is refused, but the stream goes on
        // and the next message is read.
        Assert.Equal(FrameState.Refused, Next(new CS_PING()));
        Assert.Equal(FrameState.Message, Next(new SC_PONG()));
        var server = new FrameReader(MessagePrefix.CS);
        var page = Frame(new EE_START_PAGING_MESSAGE { length = 4, data = [1, 2] });
        page.CopyTo(server.Free.Span);
        server.Received(page.Length);
        // For a reader of CS messages a start page is not just refused: it breaks the stream.
        Assert.Equal(FrameState.Broken, server.Next(out _));
        // A length must at least cover the two-byte id, and 8189 is one more than the full page
        // seen in the paging test. Only the four length bytes are supplied, so the verdict must
        // come before any body does.
        foreach (int length in (int[])[-1, 0, 1, 8189])
        {
            var broken = new FrameReader(MessagePrefix.SC);
            BitConverter.TryWriteBytes(broken.Free.Span, length);
            broken.Received(4);
            Assert.Equal(FrameState.Broken, broken.Next(out _));
        }

        FrameState Next(INetworkSerializable message)
        {
            var frame = Frame(message);
            frame.CopyTo(reader.Free.Span);
            reader.Received(frame.Length);
            return reader.Next(out _);
        }
    }

    [Fact]
    public void AMessageWithoutItsRecordIsNotSent()
    {
        var output = new ArrayBufferWriter<byte>();
        // A null record inside a message must give an error text instead of an exception, and no
        // half-written frame.
        Assert.False(FrameWriter.TryWrite(output, new CS_AUTH { clientInfo = null! }, false, out var error));
        Assert.StartsWith("CS_AUTH was not sent", error);
        Assert.Equal(0, output.WrittenCount);
    }

    private static byte[] Frame(INetworkSerializable message)
    {
        var output = new ArrayBufferWriter<byte>();
        Assert.True(FrameWriter.TryWrite(output, message, false, out var error), error);
        return output.WrittenSpan.ToArray();
    }

    private static List<INetworkSerializable> Receive(ReadOnlySpan<byte> bytes, int size)
    {
        var reader = new FrameReader(MessagePrefix.SC);
        var messages = new List<INetworkSerializable>();
        while (!bytes.IsEmpty)
        {
            var free = reader.Free.Span;
            // A chunk is limited by the requested size, by the room the reader offers and by what
            // is left to send.
            int count = Math.Min(Math.Min(size, free.Length), bytes.Length);
            bytes[..count].CopyTo(free);
            bytes = bytes[count..];
            reader.Received(count);
            // One chunk may complete several messages, so Next is called until it reports
            // Incomplete. Any state other than Message fails the assertion, which also keeps a
            // refused or broken stream from looping here.
            while (true)
            {
                var state = reader.Next(out var message);
                if (state == FrameState.Incomplete)
                    break;
                Assert.Equal(FrameState.Message, state);
                messages.Add(message!);
            }
        }
        return messages;
    }
}
