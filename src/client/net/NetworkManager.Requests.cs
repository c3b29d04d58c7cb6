using Engine;
using NetworkMessage;
using OBase.Network;

namespace ClientNetwork;

// Requests: who may send now, and who gets the reply. A request that is refused here is answered with false or nothing,
// and the player hears nothing of it.
public sealed partial class NetworkManager
{
    private readonly List<Request> _requests = [];

    /// <summary>A request that is still to be answered.</summary>
    private sealed class Request(INetworkSerializable message)
    {
        public INetworkSerializable Message => message;
        public Connector? Connector;
        public double Until;

        /// <summary>The ping that the game server was sent when the reply was due.</summary>
        public long? PingWhenDue;

        /// <summary>Its place among the requests that the game server counts.</summary>
        public long Number;

        /// <summary>No second request with this reply goes out while this one waits. 0 when it holds up none.</summary>
        public ushort Pair = MessagePair.GetPairType(message);

        /// <summary>What the callback or the task waits for; 0 when nobody does.</summary>
        public ushort Reply;
        public MsgReceiver? Receiver;
        public Completion<INetworkSerializable?>? Awaited;
        public bool HandlesErrors;
        public bool IgnoreTimeoutMsg = true;
    }

    /// <summary>Sends a request whose reply, if it has one, concerns nobody but its handler.</summary>
    public bool SendToServer(INetworkSerializable message, bool ignoreTimeoutMsg = true) =>
        TrySend(new Request(message) { IgnoreTimeoutMsg = ignoreTimeoutMsg });

    /// <summary>
    /// Sends a request. The receiver gets the next message of its reply's kind, after the handler of that kind; it gets
    /// nothing when the request is refused or no reply comes in time.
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
    /// Sends a request and gives its reply; null when the request is refused or no reply comes in time. While an earlier one
    /// with the same kind of reply is open it is refused too, or waits its turn: what the player does quickly one after
    /// the other, and must all arrive, waits.
    /// </summary>
    public async Task<T?> Send<T>(INetworkSerializable packet, bool waitForPrevPacketResponse = false, bool handlesErrors = false)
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
                HandlesErrors = handlesErrors,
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

    /// <summary>Comes before the message's handler, which may therefore ask again.</summary>
    internal void OnHandleMessage(Connector connector, INetworkSerializable message)
    {
        var id = message.GetTypeNum();
        if (_requests.Find(request => request.Pair == id) is { } answered)
        {
            answered.Pair = 0;
            if (answered.Reply == 0)
                _requests.Remove(answered);
        }
        // An order to a troop on the map has two kinds of answer. Where there is no path, the message that says so follows.
        if (message is SC_TROOP_MOVE_OBJECT or SC_TROOP_MOVE_POSITION && ((IHasResult)message).Result != EResultCS.FailedActionNoPass)
            Take(static request => request.Message is CS_TROOP_MOVE);
        connector.OnReceive(message);
    }

    /// <summary>
    /// Comes after the message's handler. One message answers one callback and one task. True when one of them shows a refusal itself.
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
    /// What the server refuses when it says that there is no path, which names no request: it answers in turn, so it is the oldest that needs
    /// one.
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

    // Until the game server has answered a later ping, or while its session is coming back, the reply may still be under way: it counts
    // whenever it comes.
    private bool IsLate(Request request) =>
        request.Until <= GameClock.RealTime
        && (request.Connector != SocialConnector || SocialConnector.HasAnswered(ref request.PingWhenDue));

    /// <summary>The session goes on: the server knows the requests up to this number, and answers them now.</summary>
    internal void OnResumed(long number)
    {
        DropRequests(SocialConnector, after: number);
        foreach (var request in _requests)
            if (request.Connector == SocialConnector)
                (request.Until, request.PingWhenDue) = (GameClock.RealTime + NetworkUtil.ReplyLimitSec, null);
    }

    // The game server may not have heard everything that the player wanted of it. What a guest may ask changes nothing.
    private bool IsOrderOpen => _requests.Exists(request => request.Connector == SocialConnector && !request.Message.IsAllowGuest());

    /// <summary>Those sent after this number will not be answered.</summary>
    private void DropRequests(Connector connector, long after = long.MinValue)
    {
        while (Take(request => request.Connector == connector && request.Number > after) is { } dropped)
            dropped.Awaited?.Complete(null);
    }
}
