using OBase.Network;

namespace ClientNetwork;

// Sends requests and passes on their replies. If a request may not be sent now, the caller gets false or null, and the player is not told.
public sealed partial class NetworkManager
{
    private readonly List<Request> _requests = [];

    /// <summary>A request whose reply has not arrived yet.</summary>
    private sealed class Request(INetworkSerializable message)
    {
        public INetworkSerializable Message => message;
        public Connector? Connector;

        /// <summary>When the reply is due, in seconds of real time.</summary>
        public double Until;

        /// <summary>Number of the ping that was sent to the game server when the reply was due; null before that.</summary>
        public long? PingWhenDue;

        /// <summary>
        /// How many requests the session had sent when this request was sent, including this one. After a reconnect the server tells how
        /// many requests it has received.
        /// </summary>
        public long Number;

        /// <summary>
        /// Type of the server's reply. While this request waits for the reply, no other request with the same type of reply is sent. 0 if
        /// this request blocks no other.
        /// </summary>
        public ushort Pair = MessagePair.GetPairType(message);

        /// <summary>Type of the message that the callback or the task waits for; 0 if neither does.</summary>
        public ushort Reply;
        public MsgReceiver? Receiver;
        public Completion<INetworkSerializable?>? Awaited;
        public bool HandlesErrors;
        public bool IsAutomatic;
        public bool IgnoreTimeoutMsg = true;
    }

    /// <summary>
    /// Sends a request whose reply, if any, only goes to the reply's handler. Returns false when the request is not sent.
    /// </summary>
    public bool SendToServer(INetworkSerializable message, bool ignoreTimeoutMsg = true) =>
        TrySend(new Request(message) { IgnoreTimeoutMsg = ignoreTimeoutMsg });

    /// <summary>
    /// Sends a request with a callback, which gets the next message of the reply's type, after that message's handler. The callback is not
    /// called when the request is not sent or no reply comes in time.
    /// </summary>
    public bool Send(MsgReceiver msgReceiver, bool ignoreTimeoutMsg = true) =>
        TrySend(
            new Request(msgReceiver.Message)
            {
                Reply = msgReceiver.Reply,
                Receiver = msgReceiver,
                HandlesErrors = msgReceiver.HandlesErrors,
                IgnoreTimeoutMsg = ignoreTimeoutMsg,
            }
        );

    /// <summary>
    /// Sends a request and returns its reply; null when the request is not sent or no reply comes in time. While another request waits for
    /// the same type of reply, this one is not sent. With `waitForPrevPacketResponse` it waits instead, for actions that the player repeats
    /// quickly and that must all arrive. With `isAutomatic`, the player is told neither of a refusal nor when the request is lost: for
    /// requests that the game repeats by itself.
    /// </summary>
    public async Task<T?> Send<T>(
        INetworkSerializable packet,
        bool waitForPrevPacketResponse = false,
        bool handlesErrors = false,
        bool isAutomatic = false
    )
        where T : class, INetworkSerializable
    {
        var reply = MessageRegistry.Of<T>().Id;
        var pair = MessagePair.GetPairType(packet);
        while (IsAwaited())
        {
            if (!waitForPrevPacketResponse)
                return null;
            await Wait.Until(() => !IsAwaited(), _disposables.Token);
        }
        var awaited = new Completion<INetworkSerializable?>();
        return TrySend(
            new Request(packet)
            {
                Reply = reply,
                Awaited = awaited,
                HandlesErrors = handlesErrors || isAutomatic,
                IsAutomatic = isAutomatic,
            }
        )
            ? (T?)await awaited.Task
            : null;

        bool IsAwaited() =>
            _requests.Exists(request => request.Awaited != null && request.Reply == reply || pair != 0 && request.Pair == pair);
    }

    private bool TrySend(Request request)
    {
        var connector = ConnectorOf(
            MessageRegistry.Of(request.Message).Prefix switch
            {
                MessagePrefix.CG => EConnector.Gateway,
                MessagePrefix.CU => EConnector.Utility,
                _ => EConnector.Social,
            }
        );
        if (connector.Status != ConnectStatus.SessionConnected || !Game.IsInGame || !connector.CanSendMeesage(request.Message))
            return false;
        if (request.Pair != 0 && _requests.Exists(waiting => waiting.Pair == request.Pair))
            return false;
        if (!connector.Send(request.Message))
            return false;
        if (request.Pair == 0 && request.Reply == 0 && !NeedsPath(request))
            return true;
        request.Connector = connector;
        request.Number = SocialConnector.SentRequests;
        request.Until = GameClock.RealTime + NetworkUtil.ReplyLimitSec;
        _requests.Add(request);
        return true;
    }

    /// <summary>
    /// Allows the next request of the kind to which this message replies. Called before the message's handler, so that the handler may send
    /// the same request again.
    /// </summary>
    internal void OnHandleMessage(Connector connector, INetworkSerializable message)
    {
        var id = message.GetTypeNum();
        if (_requests.Find(request => request.Pair == id) is { } answered)
        {
            answered.Pair = 0;
            if (answered.Reply == 0)
                _requests.Remove(answered);
        }
        // The server replies to a troop's move on the map with one of these two messages, so either ends the wait. If there is no path, the
        // request waits for `SC_FAILED_CALC_PATH`, which follows.
        if (message is SC_TROOP_MOVE_OBJECT or SC_TROOP_MOVE_POSITION && ((IHasResult)message).Result != EResultCS.FailedActionNoPass)
            Take(static request => request.Message is CS_TROOP_MOVE);
        connector.OnReceive(message);
    }

    /// <summary>
    /// Passes a message to one callback and one task that wait for it. Called after the message's handler. Returns true when one of the two
    /// tells the player of a refusal itself.
    /// </summary>
    internal bool OnReceive(INetworkSerializable message)
    {
        if (_requests.Count == 0)
            return false;
        var handlesErrors = false;
        var id = message.GetTypeNum();
        if (Take(request => request.Awaited != null && request.Reply == id) is { } awaited)
        {
            handlesErrors = awaited.HandlesErrors;
            awaited.Awaited!.Complete(message);
        }
        if (Take(request => request.Receiver != null && request.Reply == id) is { } received)
        {
            handlesErrors |= received.HandlesErrors;
            received.Receiver!.OnReceive(message);
        }
        if (message is SC_FAILED_CALC_PATH)
            Take(NeedsPath)?.Awaited?.Complete(null);
        return handlesErrors;
    }

    /// <summary>
    /// The request that `SC_FAILED_CALC_PATH` refuses. That message names no request, but the server answers in order, so it means the
    /// oldest request that needs a path.
    /// </summary>
    public INetworkSerializable? NextWithPath => _requests.Find(NeedsPath)?.Message;

    private static bool NeedsPath(Request request) =>
        request.Message
            is CS_MOVE_CALC_PATH
                or CS_TROOP_GATHER
                or CS_TROOP_MAKE
                or CS_TROOP_MOVE
                or CS_RALLY_START
                or CS_RALLY_PARTICIPATION
                or CS_RALLY_PARTICIPATION_TROOP;

    private Request? Take(Predicate<Request> which)
    {
        var found = _requests.Find(which);
        if (found != null)
            _requests.Remove(found);
        return found;
    }

    private void DropLateRequests()
    {
        while (_requests.Count > 0 && Take(IsLate) is { } late)
        {
            late.Awaited?.Complete(null);
            if (!late.IgnoreTimeoutMsg)
                Game.ShowPopup("UINoServerResponsePopup", StartAgain);
        }
    }

    // Whether the reply is overdue and can no longer come. The game server answers in order, so until it has answered a later ping, or
    // while a lost session is being resumed, the reply may still be on its way.
    private bool IsLate(Request request) =>
        request.Until <= GameClock.RealTime
        && (request.Connector != SocialConnector || SocialConnector.HasAnswered(ref request.PingWhenDue));

    /// <summary>
    /// Called when a lost session goes on. The server answers the requests up to `number`; it has not received those after it, so they are
    /// dropped.
    /// </summary>
    internal void OnResumed(long number)
    {
        DropRequests(SocialConnector, after: number);
        foreach (var request in _requests)
            if (request.Connector == SocialConnector)
                (request.Until, request.PingWhenDue) = (GameClock.RealTime + NetworkUtil.ReplyLimitSec, null);
    }

    /// <summary>
    /// Whether an action of the player waits for the game server's reply. Automatic requests don't count, nor those that a visitor may send:
    /// they only ask for data.
    /// </summary>
    public bool IsOrderOpen =>
        _requests.Exists(request => request.Connector == SocialConnector && !request.IsAutomatic && !request.Message.IsAllowGuest());

    /// <summary>Whether a request of this type waits for its reply.</summary>
    public bool IsOpen<T>()
        where T : INetworkSerializable => _requests.Exists(static request => request.Message is T);

    // Ends the wait for the replies to all requests sent after request number `after`.
    private void DropRequests(Connector connector, long after = long.MinValue)
    {
        while (Take(request => request.Connector == connector && request.Number > after) is { } dropped)
            dropped.Awaited?.Complete(null);
    }
}
