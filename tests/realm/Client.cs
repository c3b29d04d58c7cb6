using System.Buffers;
using System.Net.Sockets;
using NetworkMessage;
using OBase.Network;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>A client without a game. It sends messages, and waits for one kind of message at a time.</summary>
public sealed class Client : IDisposable
{
    private readonly TcpClient _connection;
    private readonly FrameReader _reader;

    public Client(int port, MessagePrefix expected)
    {
        _connection = new TcpClient("127.0.0.1", port) { ReceiveTimeout = 30_000 };
        _reader = new FrameReader(expected);
    }

    /// <summary>The buildings of which the login has told.</summary>
    public List<BuildingData> Buildings { get; private set; } = [];

    /// <summary>Logs in, from the gateway to the login's last message.</summary>
    public static Client Login(RealmHost realm, long account) => Login(realm, account, out _, out _);

    public static Client Login(int gatewayPort, long account) => Login(gatewayPort, account, out _, out _);

    /// <summary>Logs in, and also returns the decorations of which the login tells.</summary>
    public static Client Login(
        RealmHost realm,
        long account,
        out SC_INIT_DECORATION_HOLDING_DATA held,
        out SC_INIT_DECORATION_LAYOUT_DATA placed
    ) => Login(realm.GatewayPort, account, out held, out placed);

    private static Client Login(int port, long account, out SC_INIT_DECORATION_HOLDING_DATA held, out SC_INIT_DECORATION_LAYOUT_DATA placed)
    {
        var client = Enter(account, Ask(port, account));
        client.Buildings = client.Await<SC_INIT_BUILDING_DATA>().buildings;
        held = client.Await<SC_INIT_DECORATION_HOLDING_DATA>();
        placed = client.Await<SC_INIT_DECORATION_LAYOUT_DATA>();
        client.Await<SC_LOGIN_END>();
        return client;
    }

    /// <summary>Asks the gateway for a login. The answer has the address of the game's server, or the reason for a refusal.</summary>
    public static GC_AUTH Ask(int gatewayPort, long account, string token = "mine")
    {
        using var gateway = new Client(gatewayPort, MessagePrefix.GC);
        gateway.Send(
            new CG_AUTH
            {
                publishserId = account,
                bpToken = token,
                bpaCode = "",
            }
        );
        return gateway.Await<GC_AUTH>();
    }

    /// <summary>
    /// Connects to the game's server that the gateway has named, and begins the login. All of the login's messages are still to be awaited.
    /// </summary>
    public static Client Enter(long account, GC_AUTH address)
    {
        var client = new Client(address.socialListenPort, MessagePrefix.SC);
        client.Send(
            new CS_AUTH
            {
                publisherId = account,
                oneTimeKey = address.oneTimeKey,
                clientInfo = new ClientInfo(),
            }
        );
        return client;
    }

    public void Send(INetworkSerializable message)
    {
        var buffer = new ArrayBufferWriter<byte>();
        Assert.True(FrameWriter.TryWrite(buffer, message, mayPage: false, out var error), error);
        _connection.GetStream().Write(buffer.WrittenSpan);
    }

    /// <summary>Runs a cheat command and returns its answer.</summary>
    public string Command(string command, string arguments = "")
    {
        Send(new CS_CMD { cmd = command, arg = arguments });
        return Await<SC_CMD>().message;
    }

    public T Await<T>()
        where T : INetworkSerializable
    {
        while (true)
        {
            while (_reader.Next(out var message) is not FrameState.Incomplete and var state)
            {
                Assert.Equal(FrameState.Message, state);
                if (message is T wanted)
                    return wanted;
            }
            int count = _connection.GetStream().Read(_reader.Free.Span);
            Assert.NotEqual(0, count);
            _reader.Received(count);
        }
    }

    public void Dispose() => _connection.Dispose();
}
