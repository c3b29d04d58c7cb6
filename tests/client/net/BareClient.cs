using System.Buffers;
using System.Net.Sockets;
using NetworkMessage;
using OBase.Network;
using Xunit;

namespace Verdanth.Tests;

/// <summary>A second client at the same realm, which only sends and receives messages.</summary>
internal sealed class BareClient(int port, MessagePrefix expected) : IDisposable
{
    private readonly TcpClient _connection = new("127.0.0.1", port) { ReceiveTimeout = 30_000 };
    private readonly FrameReader _reader = new(expected);

    public T Ask<T>(INetworkSerializable request)
        where T : INetworkSerializable
    {
        var buffer = new ArrayBufferWriter<byte>();
        Assert.True(FrameWriter.TryWrite(buffer, request, mayPage: false, out var error), error);
        _connection.GetStream().Write(buffer.WrittenSpan);
        return Await<T>();
    }

    /// <summary>Returns the next message of this kind, and ignores all that come before.</summary>
    public T Await<T>()
        where T : INetworkSerializable
    {
        while (true)
        {
            while (_reader.Next(out var message) == FrameState.Message)
                if (message is T wanted)
                    return wanted;
            var count = _connection.GetStream().Read(_reader.Free.Span);
            Assert.NotEqual(0, count);
            _reader.Received(count);
        }
    }

    public void Dispose() => _connection.Dispose();
}
