using System.Net.Sockets;
using OBase.Network;

namespace ClientNetwork;

public enum EConnector
{
    Gateway,

    /// <summary>The game server.</summary>
    Social,
    Utility,
}

public enum ConnectStatus
{
    SessionClosed,
    Connecting,
    SessionConnected,
}

/// <summary>
/// Keeps the connection to one server: opens it, notices its loss and opens it again. Everything but the opening itself runs on the main
/// thread.
/// </summary>
public abstract class Connector
{
    // Runs the time limit of an attempt to connect, or the pause before the next attempt.
    private readonly Lifetime _attempt = new();
    private readonly MessagePrefix _expected;
    private readonly HandlerBinder _binder;
    private ushort _port;

    protected Connector(NetworkManager manager, MessagePrefix expected)
    {
        Manager = manager;
        _expected = expected;
        _binder = new HandlerBinder(this);
    }

    public NetworkManager Manager { get; }

    /// <summary>The last connection, even after it has ended.</summary>
    public Session? Session { get; private set; }

    public ConnectStatus Status { get; private set; }

    protected NetworkRun Run { get; } = NetworkRun.Current;
    protected ConnectionInfo Info => Run.ConnectionInfo;
    protected NetworkGame Game => Run.Game;

    /// <summary>Opens a connection. Another one that is open or being opened is dropped.</summary>
    protected void Start(string address, ushort port)
    {
        Drop();
        Status = ConnectStatus.Connecting;
        _port = port;
        After(NetworkUtil.ConnectionTimeOutSec, () => OnConnected(null));
        var token = _attempt.Token;
        Run.Meter?.Begin();
        Task.Run(() => Open(address, port, token));
    }

    /// <summary>Ends the connection, or the pause before the next attempt.</summary>
    public virtual void Disconnect() => Drop();

    /// <summary>False for a session that has been replaced or given up. Its messages are ignored.</summary>
    internal bool IsCurrent(Session session) => session == Session && Status == ConnectStatus.SessionConnected;

    /// <summary>Called when a session has ended, after its last message. Does nothing for one that has been replaced or given up.</summary>
    internal void OnClose(Session session)
    {
        if (!IsCurrent(session))
            return;
        Status = ConnectStatus.SessionClosed;
        OnDisconnect();
    }

    /// <summary>
    /// Handles the session's end, if it has ended. Call this after dropping waiting messages, since the news of the end may have been among
    /// them.
    /// </summary>
    internal void CheckSession()
    {
        if (Session is { HasEnded: true } session)
            OnClose(session);
    }

    protected abstract void OnSessionConnected();

    /// <summary>
    /// Called when no connection could be opened: the server's name has no address, or the server refuses or does not answer in time.
    /// </summary>
    protected abstract void OnSessionConnectFailed();

    protected abstract void OnDisconnect();

    /// <summary>Called before the message's handler.</summary>
    internal virtual void OnReceive(INetworkSerializable message) { }

    internal virtual bool CanSendMeesage(INetworkSerializable message) => true;

    internal virtual bool Send(INetworkSerializable message) => Session?.Send(message) ?? false;

    /// <summary>Runs the action after a time, unless the connection changes before.</summary>
    protected void After(double seconds, Action action)
    {
        _attempt.Clear();
        _attempt.Run(async token =>
        {
            await Wait.RealSeconds(seconds, token);
            action();
        });
    }

    private void Drop()
    {
        _attempt.Clear();
        Status = ConnectStatus.SessionClosed;
        Session?.Close();
    }

    private async Task Open(string address, ushort port, CancellationToken token)
    {
        Socket? socket = null;
        try
        {
            if (await NetworkUtil.GetIPAddress(address, token) is { } ip)
            {
                socket = new Socket(ip.AddressFamily, SocketType.Stream, ProtocolType.Tcp)
                {
                    ReceiveBufferSize = 65536,
                    SendBufferSize = 65536,
                };
                await socket.ConnectAsync(ip, port, token);
            }
        }
        catch (Exception e) when (e is SocketException or OperationCanceledException)
        {
            socket?.Dispose();
            socket = null;
        }
        FrameLoop.Post(() =>
        {
            if (token.IsCancellationRequested)
                socket?.Dispose();
            else
                OnConnected(socket);
        });
        Run.Meter?.End();
    }

    private void OnConnected(Socket? socket)
    {
        _attempt.Clear();
        if (socket == null)
        {
            Status = ConnectStatus.SessionClosed;
            OnSessionConnectFailed();
            return;
        }
        Session = new Session(socket, _port, _expected, _binder);
        Status = ConnectStatus.SessionConnected;
        Session.Start();
        OnSessionConnected();
    }
}
