using System.Buffers;
using System.Net;
using System.Net.Sockets;
using OBase.Network;

namespace ClientNetwork;

/// <summary>
/// An open connection. Sends messages, and splits the received bytes into messages. Once closed, it is never opened again.
/// </summary>
public sealed class Session
{
    // The connection is cut when more than this waits to be sent: the server no longer reads, and memory would fill up.
    private const int MostWaitingBytes = 1 << 20;

    // A closed connection may take this long to send its last messages.
    private static readonly TimeSpan SendLimit = TimeSpan.FromSeconds(5);

    private readonly Socket _socket;
    private readonly FrameReader _reader;
    private readonly IHandlerBinder _binder;
    private readonly NetworkRun _run = NetworkRun.Current;
    private readonly TrafficMeter.Line? _line;
    private readonly TimeProvider _clock = GameClock.Provider;
    private readonly Lock _gate = new();
    private ArrayBufferWriter<byte> _waiting = new(1024),
        _sending = new(1024);
    private bool _isSending;
    private volatile bool _isClosed;
    private long _heardAt;
    private long _bytesHeard;

    public Session(Socket socket, ushort serverPort, MessagePrefix expected, IHandlerBinder binder)
    {
        _socket = socket;
        _reader = new FrameReader(expected);
        _binder = binder;
        _heardAt = _clock.GetTimestamp();
        if (socket.LocalEndPoint is IPEndPoint local)
        {
            IpAddress = local.Address.ToString();
            IsInsideMachine = IPAddress.IsLoopback(local.Address);
            Port = local.Port.ToString();
            _line = _run.Meter?.LineOf(local.Port, serverPort, isClient: true);
            MyIPVersion = local.AddressFamily == AddressFamily.InterNetwork ? "ipv4" : "ipv6";
        }
    }

    /// <summary>This computer's address in the connection.</summary>
    public string IpAddress { get; } = "";

    /// <summary>Whether the server is on this machine, so that the connection needs no network.</summary>
    public bool IsInsideMachine { get; }
    public string Port { get; } = "";

    /// <summary>"ipv4" or "ipv6".</summary>
    public string MyIPVersion { get; } = "";

    public bool IsClosed => _isClosed;

    /// <summary>True when no more messages will come.</summary>
    public bool HasEnded { get; private set; }

    /// <summary>Why received bytes could not be read, if that ended the connection; else null.</summary>
    public string? Fault { get; private set; }

    /// <summary>Time since the last byte arrived.</summary>
    public TimeSpan Silence => _clock.GetElapsedTime(Volatile.Read(ref _heardAt));

    /// <summary>How many bytes have arrived in all.</summary>
    public long BytesHeard => Volatile.Read(ref _bytesHeard);

    /// <summary>Begins to receive messages.</summary>
    public void Start() => Task.Run(Receive);

    /// <summary>
    /// Encodes the message at once, and sends it from another thread. Returns false when the connection is closed or the message cannot be
    /// encoded.
    /// </summary>
    public bool Send(INetworkSerializable message)
    {
        lock (_gate)
        {
            if (_isClosed)
                return false;
            var before = _waiting.WrittenCount;
            if (!FrameWriter.TryWrite(_waiting, message, mayPage: false, out var error))
            {
                Log.Error(error);
                return false;
            }
            _line?.Begin(_waiting.WrittenCount - before);
            _run.LogTraffic("->", message);
            if (!_isSending)
            {
                _isSending = true;
                ThreadPool.UnsafeQueueUserWorkItem(static session => _ = session.SendWaiting(), this, preferLocal: false);
            }
            if (_waiting.WrittenCount <= MostWaitingBytes)
                return true;
        }
        Cut();
        return false;
    }

    /// <summary>Closes the connection when all waiting messages have been sent.</summary>
    public void Close()
    {
        lock (_gate)
        {
            if (_isClosed)
                return;
            _isClosed = true;
            _line?.Begin(1);
            if (_isSending)
            {
                Task.Delay(SendLimit).ContinueWith(_ => Shut());
                return;
            }
        }
        Shut();
    }

    /// <summary>Closes a failed connection at once. Waiting messages are lost.</summary>
    public void Cut()
    {
        lock (_gate)
        {
            if (!_isClosed)
                _line?.Begin(1);
            _isClosed = true;
        }
        Shut();
    }

    private void Shut()
    {
        try
        {
            _socket.Shutdown(SocketShutdown.Both);
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException) { }
        _socket.Dispose();
    }

    private async Task SendWaiting()
    {
        try
        {
            while (true)
            {
                lock (_gate)
                {
                    if (_waiting.WrittenCount == 0)
                    {
                        _isSending = false;
                        if (!_isClosed)
                            return;
                        break;
                    }
                    (_waiting, _sending) = (_sending, _waiting);
                }
                for (var rest = _sending.WrittenMemory; !rest.IsEmpty; )
                    rest = rest[await _socket.SendAsync(rest)..];
                _sending.ResetWrittenCount();
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException) { }
        Shut();
    }

    private async Task Receive()
    {
        try
        {
            while (Fault == null && await _socket.ReceiveAsync(_reader.Free) is > 0 and var count)
            {
                Volatile.Write(ref _heardAt, _clock.GetTimestamp());
                Interlocked.Add(ref _bytesHeard, count);
                _reader.Received(count);
                while (Fault == null && _reader.Next(out var message) is not FrameState.Incomplete and var state)
                {
                    if (state == FrameState.Message)
                    {
                        _binder.OnMessage(this, message!);
                        continue;
                    }
                    Fault = _reader.Fault;
                    Cut();
                    Log.Error($"The connection is closed. {Fault}");
                }
                _line?.End(count);
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException) { }
        if (!_isClosed)
        {
            _isClosed = true;
            Shut();
        }
        HasEnded = true;
        // The end is reported through the same binder as the messages, so that it is handled after the last message.
        _binder.OnClose(this);
        _line?.Close();
    }
}
