using NetworkMessage;
using OBase.Network;

namespace Realm;

/// <summary>
/// A player's stay at the game server. It outlives a lost connection for a while: both ends count what they receive, and what the client
/// had not counted is sent again.
/// </summary>
internal sealed class GameSession(Player player)
{
    // A client that confirms nothing must not fill the memory.
    private const int MostUnconfirmed = 20_000;

    private readonly Queue<INetworkSerializable> _unconfirmed = new();
    private Peer? _peer;
    private long _received,
        _confirmed;
    private bool _isCounting,
        _isCountingRequests,
        _isResuming;

    public Player Player => player;

    /// <summary>True from the end of the login on.</summary>
    public bool IsLoggedIn { get; private set; }

    /// <summary>The connection was lost then; null while there is one.</summary>
    public DateTimeOffset? LostAt { get; private set; }

    public void Attach(Peer peer)
    {
        _peer?.Close();
        _peer = peer;
        LostAt = null;
    }

    /// <summary>False for a connection that a newer one has replaced.</summary>
    public bool IsHeardOn(Peer peer) => _peer == peer;

    public void Lose(Peer peer, DateTimeOffset now)
    {
        if (_peer != peer)
            return;
        _peer = null;
        LostAt = now;
    }

    public void Cut() => _peer?.Close();

    public void End()
    {
        var peer = _peer;
        _peer = null;
        peer?.Close();
    }

    public void Send(INetworkSerializable message)
    {
        if (_unconfirmed.Count == MostUnconfirmed)
            GiveUp();
        if (_isCounting && IsCounted(message))
        {
            _unconfirmed.Enqueue(message);
            // What the client missed comes first.
            if (_isResuming)
                return;
        }
        _peer?.Send(message);
    }

    /// <summary>Both ends count the realm's messages from the one after this.</summary>
    public void EndLogin(SC_LOGIN_END message, bool canResume = true)
    {
        if (canResume)
            Send(new SC_RECONNECT_CONTROL_INIT());
        Send(message);
        IsLoggedIn = true;
        _isCounting = canResume;
    }

    /// <summary>The client has heard that the session can resume: it counts its requests from here on.</summary>
    public void CountRequests() => _isCountingRequests = true;

    /// <summary>A request reached the realm; the client counts the answers to know what arrived.</summary>
    public void Confirm(INetworkSerializable request)
    {
        if (_isCountingRequests && !MessageRegistry.Of(request).Marks.HasFlag(MessageMarks.IgnoreFlowControl))
            Send(new SC_ACK { lastReceivedIndex = ++_received });
    }

    /// <summary>The client has received so many counted messages.</summary>
    public void Forget(long count)
    {
        while (_confirmed < count && _unconfirmed.TryDequeue(out _))
            _confirmed++;
    }

    /// <summary>Goes on with a new connection, if the client's count fits.</summary>
    public bool CanResume(long count) => IsLoggedIn && count >= _confirmed && count <= _confirmed + _unconfirmed.Count;

    public void Resume(Peer peer, long count)
    {
        Forget(count);
        Attach(peer);
        _isResuming = true;
        Send(new SC_RECONNECT_CONTROL_START { lastReceivedIndex = _received });
    }

    /// <summary>The client is ready for what it missed.</summary>
    public void Repeat()
    {
        if (!_isResuming)
            return;
        _isResuming = false;
        foreach (var message in _unconfirmed)
            _peer?.Send(message);
    }

    // The client has to log in anew.
    private void GiveUp()
    {
        (IsLoggedIn, _isCounting) = (false, false);
        _unconfirmed.Clear();
        Cut();
    }

    private static bool IsCounted(INetworkSerializable message) =>
        (MessageRegistry.Of(message).Marks & (MessageMarks.IgnoreFlowControl | MessageMarks.IgnoreReconnect)) == 0;
}
