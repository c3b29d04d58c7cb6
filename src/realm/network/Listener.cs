using System.Net;
using System.Net.Sockets;

namespace Realm;

/// <summary>Accepts connections on the loopback address only.</summary>
internal sealed class Listener : IDisposable
{
    private readonly Socket _socket = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);

    // The most connections that stay open without a login by a player with a city.
    private const int MostUnknownPeers = 200;

    private readonly RealmHost _realm;

    // The latest connections, the oldest first, whether logged in or not.
    private readonly Queue<Peer> _waiting = [];
    private volatile bool _isOver;

    public Listener(RealmHost realm, int port)
    {
        _realm = realm;
        _socket.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.ReuseAddress, true);
        _socket.Bind(new IPEndPoint(IPAddress.Loopback, port));
        _socket.Listen();
        Port = ((IPEndPoint)_socket.LocalEndPoint!).Port;
    }

    public int Port { get; }

    public async void Run(MessagePrefix expected, Action<Peer> welcome)
    {
        while (!_isOver)
        {
            try
            {
                var peer = new Peer(_realm, await _socket.AcceptAsync().ConfigureAwait(false));
                _realm.Post(() =>
                {
                    MakeRoom(peer);
                    welcome(peer);
                    peer.Start(expected);
                });
            }
            catch (Exception e) when (e is SocketException or ObjectDisposedException)
            {
                // The client may have disconnected already, or there are too many connections for a moment.
                if (!_isOver)
                    await Task.Delay(100).ConfigureAwait(false);
            }
        }
    }

    private void MakeRoom(Peer peer)
    {
        _waiting.Enqueue(peer);
        if (_waiting.Count > MostUnknownPeers && _waiting.Dequeue() is { IsKnown: false } stranger)
            stranger.Close();
    }

    public void Dispose()
    {
        _isOver = true;
        _socket.Dispose();
    }
}
