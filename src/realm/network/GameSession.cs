using OBase.Network;

namespace Realm;

/// <summary>
/// A player's login at the game server. It lasts for a while after the connection is lost: both sides count the messages that they receive,
/// and what the client has missed is sent again.
/// </summary>
internal sealed class GameSession(Player player)
{
    // With more messages than this unconfirmed, the session ends, so that they can't fill the memory.
    private const int MostUnconfirmed = 20_000;

    private readonly Queue<INetworkSerializable> _unconfirmed = new();
    private Peer? _peer;
    private long _received,
        _confirmed;
    private bool _isCounting,
        _isCountingRequests,
        _isResuming;

    public Player Player => player;

    /// <summary>Whether the login is complete.</summary>
    public bool IsLoggedIn { get; private set; }

    /// <summary>When the connection was lost; null while there is one.</summary>
    public DateTimeOffset? LostAt { get; private set; }

    public void Attach(Peer peer)
    {
        _peer?.Close();
        _peer = peer;
        LostAt = null;
    }

    /// <summary>Whether this is the session's present connection, not one that was replaced.</summary>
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
            // While the session resumes, `Repeat` sends the missed messages first, and this one after them.
            if (_isResuming)
                return;
        }
        _peer?.Send(message);
    }

    /// <summary>
    /// Tells the client that the login is complete. From the next message on, both sides count what the realm sends, unless `canResume` is
    /// false.
    /// </summary>
    public void EndLogin(SC_LOGIN_END message, bool canResume = true)
    {
        if (canResume)
            Send(new SC_RECONNECT_CONTROL_INIT());
        Send(message);
        IsLoggedIn = true;
        _isCounting = canResume;
    }

    /// <summary>Starts counting the client's requests, as the client does from now on.</summary>
    public void CountRequests() => _isCountingRequests = true;

    /// <summary>Tells the client how many of its requests have arrived.</summary>
    public void Confirm(INetworkSerializable request)
    {
        if (_isCountingRequests && !MessageRegistry.Of(request).Marks.HasFlag(MessageMarks.IgnoreFlowControl))
            Send(new SC_ACK { lastReceivedIndex = ++_received });
    }

    /// <summary>Forgets the messages that the client has received. `count` is the client's count of them since the login.</summary>
    public void Forget(long count)
    {
        while (_confirmed < count && _unconfirmed.TryDequeue(out _))
            _confirmed++;
    }

    /// <summary>Whether the session can go on with a new connection: the messages that the client has missed are all still there.</summary>
    public bool CanResume(long count) => IsLoggedIn && count >= _confirmed && count <= _confirmed + _unconfirmed.Count;

    public void Resume(Peer peer, long count)
    {
        Forget(count);
        Attach(peer);
        _isResuming = true;
        Send(new SC_RECONNECT_CONTROL_START { lastReceivedIndex = _received });
    }

    /// <summary>Sends the messages that the client has missed.</summary>
    public void Repeat()
    {
        if (!_isResuming)
            return;
        _isResuming = false;
        foreach (var message in _unconfirmed)
            _peer?.Send(message);
    }

    // Ends the session, so that the client has to log in anew.
    private void GiveUp()
    {
        (IsLoggedIn, _isCounting) = (false, false);
        _unconfirmed.Clear();
        Cut();
    }

    private static bool IsCounted(INetworkSerializable message) =>
        (MessageRegistry.Of(message).Marks & (MessageMarks.IgnoreFlowControl | MessageMarks.IgnoreReconnect)) == 0;
}
