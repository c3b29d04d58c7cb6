using System.Buffers;
using System.Net;
using System.Net.Sockets;
using System.Threading.Channels;
using OBase.Network;

namespace Realm;

/// <summary>A connection to a client. It passes the messages that arrive on to the realm's thread, and sends those of the realm.</summary>
internal sealed class Peer
{
    // A client that leaves more bytes than this unread is disconnected, so that they can't fill the memory.
    private const int MostWaiting = 32 << 20;

    private readonly RealmHost _realm;
    private readonly Socket _socket;
    private readonly Channel<byte[]> _sending = Channel.CreateUnbounded<byte[]>(new UnboundedChannelOptions { SingleReader = true });
    private readonly ArrayBufferWriter<byte> _frame = new(1024);
    private readonly TrafficMeter.Line? _line;
    private long _waiting;
    private int _closed;
    private bool _isCut;

    public Peer(RealmHost realm, Socket socket)
    {
        _realm = realm;
        _socket = socket;
        socket.NoDelay = true;
        _line = realm.Meter?.LineOf(PortOf(socket.RemoteEndPoint), PortOf(socket.LocalEndPoint), isClient: false);
    }

    /// <summary>
    /// Whether the client has logged in. Guests and accounts without a city only count at the utility server. Of all other connections,
    /// only the latest stay open.
    /// </summary>
    public bool IsKnown { get; set; }

    public Action<INetworkSerializable>? Received;
    public Action? Closed;

    public void Start(MessagePrefix expected)
    {
        _ = Receive(new FrameReader(expected));
        _ = SendWaiting();
    }

    /// <summary>Sends a message. Call it on the realm's thread only.</summary>
    public void Send(INetworkSerializable message)
    {
        if (_closed != 0 || IsCut())
            return;
        _frame.ResetWrittenCount();
        if (!FrameWriter.TryWrite(_frame, message, mayPage: true, out var error))
        {
            _realm.Log(error);
            return;
        }
        _realm.LogTraffic("->", message);
        _line?.Begin(_frame.WrittenCount);
        if (Interlocked.Add(ref _waiting, _frame.WrittenCount) > MostWaiting)
        {
            Close();
            return;
        }
        var bytes = _frame.WrittenSpan.ToArray();
        _realm.Outbox.Add(() => _sending.Writer.TryWrite(bytes), Close);
    }

    public void Close()
    {
        if (Interlocked.Exchange(ref _closed, 1) != 0)
            return;
        _line?.Begin(1);
        _sending.Writer.TryComplete();
        try
        {
            _socket.Shutdown(SocketShutdown.Both);
        }
        catch (SocketException) { }
        _socket.Dispose();
        _realm.Post(() => Closed?.Invoke());
    }

    private static int PortOf(EndPoint? end) => ((IPEndPoint)end!).Port;

    private void Hear(INetworkSerializable message)
    {
        if (_realm.IsFrozen)
            _realm.Unheard.Enqueue(() => Hear(message));
        else if (!IsCut())
            Received?.Invoke(message);
    }

    // Whether a test has cut this connection. Messages from before the cut still arrive.
    private bool IsCut()
    {
        if (_isCut || !_realm.IsCutDue(out var isSilent))
            return _isCut;
        if (!isSilent)
            _realm.Outbox.Add(() => _sending.Writer.TryComplete());
        _isCut = true;
        return true;
    }

    private async Task Receive(FrameReader reader)
    {
        try
        {
            var state = FrameState.Incomplete;
            while (state != FrameState.Broken && await _socket.ReceiveAsync(reader.Free) is > 0 and var count)
            {
                reader.Received(count);
                while (true)
                {
                    state = reader.Next(out var message);
                    if (state == FrameState.Refused)
                        _realm.Complaints.Add(reader.Fault);
                    else if (state == FrameState.Message)
                        _realm.Post(() => Hear(message!));
                    else
                        break;
                }
                if (state == FrameState.Broken)
                    _realm.Complaints.Add(reader.Fault);
                // `Post` fails once the realm has ended. A connection made just then would stay open forever if it weren't closed here.
                if (!_realm.Post(() => _line?.End(count)))
                    break;
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException) { }
        Close();
        _line?.Close();
    }

    private async Task SendWaiting()
    {
        try
        {
            await foreach (var bytes in _sending.Reader.ReadAllAsync())
            {
                for (int sent = 0; sent < bytes.Length; )
                    sent += await _socket.SendAsync(bytes.AsMemory(sent));
                Interlocked.Add(ref _waiting, -bytes.Length);
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException) { }
        Close();
    }
}
