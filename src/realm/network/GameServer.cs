using OBase.Network;

namespace Realm;

/// <summary>The server that players play on: it logs them in, resumes their sessions and passes their requests on.</summary>
internal sealed class GameServer(RealmHost realm)
{
    private readonly Dictionary<long, GameSession> _sessions = [];

    // Connections of new players who still choose a civilization, and have no session yet.
    private readonly HashSet<Peer> _newcomers = [];

    // The last guest's number. Guests have no account, so their sessions are stored under numbers below 0.
    private long _lastGuest;

    public IEnumerable<GameSession> Sessions => _sessions.Values;

    public void Welcome(Peer peer)
    {
        GameSession? session = null;
        long newcomer = 0;
        peer.Received = message =>
        {
            if (message is not (CS_PING or CS_ACK))
                realm.LogTraffic("<-", message);
            switch (message)
            {
                case CS_PING:
                    realm.Outbox.AddPassing(() => peer.Send(new SC_PONG()));
                    break;
                case CS_AUTH auth:
                    Leave();
                    session = Login(peer, auth, out newcomer);
                    break;
                case CS_GUEST_AUTH:
                    Leave();
                    session = WelcomeGuest(peer);
                    break;
                case CS_CREATE_ACCOUNT create when newcomer != 0 && create.publisherId == newcomer:
                    session = Create(peer, create);
                    if (session != null)
                        newcomer = 0;
                    break;
                case CS_RECONNECT_CONTROL_START start:
                    Leave();
                    session = Resume(peer, start);
                    break;
                case CS_RECONNECT_CONTROL_ESTABLISH:
                    session?.Repeat();
                    if (session is not null)
                        foreach (var feature in realm.Features)
                            feature.Resumed(session.Player);
                    break;
                case CS_RECONNECT_CONTROL_INIT:
                    session?.CountRequests();
                    break;
                case CS_ACK ack:
                    session?.Forget(ack.lastReceivedIndex);
                    break;
                default:
                    if (session?.IsHeardOn(peer) != true)
                    {
                        realm.Complaints.Add($"{MessageRegistry.Of(message).Name} came without a login.");
                        break;
                    }
                    session.Confirm(message);
                    if (session.Player.IsGuest && !message.IsAllowGuest())
                        break;
                    realm.Requests.Handle(session.Player, message);
                    break;
            }
        };
        peer.Closed = () =>
        {
            _newcomers.Remove(peer);
            session?.Lose(peer, realm.Now);
        };

        // Ends the session that was begun on this connection, since the client logs in anew.
        void Leave()
        {
            if (session?.IsHeardOn(peer) != true)
                return;
            session.Lose(peer, realm.Now);
            End(session.Player.AccountId, session);
        }
    }

    /// <summary>Ends the sessions whose clients have been gone too long.</summary>
    public void Sweep()
    {
        foreach (var (account, session) in _sessions)
            if (session.LostAt is { } lost && realm.Now - lost > SessionRules.LongestBreak)
                End(account, session);
    }

    /// <summary>Ends all sessions with their connections, and disconnects new players who still choose a civilization.</summary>
    public void Close()
    {
        foreach (var (account, session) in _sessions)
            End(account, session);
        foreach (var peer in _newcomers)
            peer.Close();
    }

    public void End(Player player)
    {
        if (player.Session is { } session)
            End(player.AccountId, session);
    }

    private GameSession? Login(Peer peer, CS_AUTH auth, out long newcomer)
    {
        newcomer = 0;
        var accountId = auth.publisherId;
        if (!realm.Accounts.Opens(accountId, auth.oneTimeKey))
        {
            peer.Send(new SC_AUTH { result = EResultCS.FailedInvalidOneTimeKey });
            return null;
        }
        peer.Send(new SC_AUTH());
        var player = realm.PlayerOf(accountId);
        if (player == null && realm.Options.NewcomersChoose)
        {
            newcomer = accountId;
            _newcomers.Add(peer);
            peer.Send(new SC_NEED_CREATE_ACCOUNT());
            return null;
        }
        player ??= realm.CreatePlayer(accountId, "", ECivilizationType.None, auth.languageCode);
        player.Language = auth.languageCode;
        return Enter(peer, player);
    }

    // Logs in a player of another world who only looks at this one. No account is needed.
    private GameSession WelcomeGuest(Peer peer)
    {
        peer.Send(new SC_AUTH());
        var guest = new Player(0, --_lastGuest, "");
        var session = Begin(peer, guest);
        foreach (var feature in realm.Features)
            feature.Visit(guest);
        session.EndLogin(LoginEnd(), canResume: false);
        return session;
    }

    private GameSession? Create(Peer peer, CS_CREATE_ACCOUNT create)
    {
        // The account has been forgotten because many others came since, so the city would belong to nobody. The client has to log in anew.
        if (!realm.Accounts.Has(create.publisherId))
        {
            peer.Close();
            return null;
        }
        // The account may have founded a city on another connection meanwhile.
        if (create.civilType <= ECivilizationType.None || realm.PlayerOf(create.publisherId) is not null)
        {
            peer.Send(new SC_CREATE_ACCOUNT { result = EResultCS.FailedCreateCharacter });
            return null;
        }
        // The client proposes the same name to every player, so it may be taken.
        var name = realm.CheckName(create.characterName) == EResultCS.Success ? create.characterName : "";
        var player = realm.CreatePlayer(create.publisherId, name, create.civilType, create.languageCode);
        peer.Send(new SC_CREATE_ACCOUNT { characterId = player.CharacterId, characterName = player.Name });
        return Enter(peer, player);
    }

    private GameSession Enter(Peer peer, Player player)
    {
        realm.Accounts.Settle(player.AccountId, player.CharacterId);
        // A second login ends the session of the first. That client can't resume it, since the account has a new key.
        if (_sessions.TryGetValue(player.AccountId, out var old))
            End(player.AccountId, old);
        _newcomers.Remove(peer);
        var session = Begin(peer, player);
        foreach (var feature in realm.Features)
            feature.Login(player);
        session.EndLogin(LoginEnd());
        realm.Raise(player, DeedKind.LoggedIn);
        return session;
    }

    private GameSession Begin(Peer peer, Player player)
    {
        peer.IsKnown = !player.IsGuest;
        var session = new GameSession(player);
        _sessions[player.AccountId] = session;
        player.Session = session;
        session.Attach(peer);
        var greeting = new SC_SERVER_INFO
        {
            id = realm.WorldId,
            originId = realm.WorldId,
            now = realm.Now.UtcDateTime,
            mapIndex = realm.MapIndex,
        };
        realm.Features.OfType<SeasonFeature>().FirstOrDefault()?.Place(player, greeting);
        session.Send(greeting);
        return session;
    }

    private SC_LOGIN_END LoginEnd() => new() { revisionNum = 1, now = realm.Now.UtcDateTime };

    private GameSession? Resume(Peer peer, CS_RECONNECT_CONTROL_START start)
    {
        if (
            realm.Accounts.Opens(start.publisherId, start.oneTimeKey)
            && _sessions.TryGetValue(start.publisherId, out var session)
            && session.CanResume(start.lastReceivedIndex)
        )
        {
            peer.IsKnown = true;
            session.Resume(peer, start.lastReceivedIndex);
            return session;
        }
        // With a wrong key, the account has logged in elsewhere. Otherwise the session is gone, and the client may log in anew.
        bool isTaken = realm.Accounts.Has(start.publisherId) && !realm.Accounts.Opens(start.publisherId, start.oneTimeKey);
        peer.Send(new SC_RECONNECT_CONTROL_START { result = isTaken ? EResultCS.FailedInvalidOneTimeKey : EResultCS.FailedUnknownReason });
        return null;
    }

    private void End(long account, GameSession session)
    {
        _sessions.Remove(account);
        if (session.Player.Session == session)
            session.Player.Session = null;
        session.End();
    }
}
