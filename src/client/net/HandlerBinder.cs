using Engine;
using NetworkMessage;
using OBase.Network;
using Verdanth;

namespace ClientNetwork;

/// <summary>
/// Brings each message of one connection to the main thread and there to everybody it concerns, always in the same order.
/// </summary>
internal sealed class HandlerBinder(Connector connector) : IHandlerBinder
{
    private readonly TimeSliceThrottler _throttler = TimeSliceThrottler.NetInstance;
    private readonly NetworkRun _run = NetworkRun.Current;

    // Whoever asked for the message at hand shows its refusal.
    private bool _isToldByAsker;

    private NetworkManager Manager => connector.Manager;

    public void OnMessage(Session session, INetworkSerializable message) => Reserve(() => Handle(session, message));

    public void OnClose(Session session) => Reserve(() => connector.OnClose(session));

    // What arrives during a frame waits for the next one.
    private void Reserve(Action action) => FrameLoop.Post(() => _throttler.ReserveAction(action));

    private void Handle(Session session, INetworkSerializable message)
    {
        // A login may begin before the game has quite started. Pings are sent and counted at any time.
        if (!connector.IsCurrent(session) || message is not SC_PONG && !_run.Game.IsInGame && !Manager.IsLoggingIn)
            return;
        _run.LogTraffic("<-", message);
        using var trace = TraceWriter.IsOn ? TraceWriter.Scope(MessageRegistry.Of(message).Name, "net") : default;
        Guarded(message, Manager.OnHandleMessage, connector);
        if (_run.Handlers[message.GetTypeNum()] is { } handler)
            Guarded(message, static (handler, message) => handler(message), handler);
        _isToldByAsker = false;
        Guarded(message, static (binder, message) => binder._isToldByAsker = binder.Manager.OnReceive(message), this);
        if (message is IHasResult { Result: not EResultCS.Success and var code })
            OnFailure(message, code, _isToldByAsker || _run.Handlers.TellsRefusal(message.GetTypeNum(), code));
    }

    private void OnFailure(INetworkSerializable message, EResultCS code, bool isToldByOthers)
    {
        var isTold = true;
        var isLogin = message is GC_AUTH or SC_AUTH or SC_GUEST_AUTH;
        // A choice that is refused would be refused at every further login too.
        var wasChosen = isLogin && StaticNetworkInfo.LoginType != StaticNetworkInfo.ELoginType.Default;
        if (wasChosen)
            StaticNetworkInfo.Reset();
        switch (code)
        {
            // The player never hears of the road to the utility server; it is tried again.
            case var _ when message is GC_REGISTER_UTILITY or UC_AUTH:
                return;

            // Somebody else has logged in to this account.
            case EResultCS.FailedInvalidOneTimeKey:
                Manager.DisconnectAll();
                _run.Game.ShowPopup("UIDuplicateAccountLoginPopup", () => _run.Game.Flush(EFlushMode.Restart));
                return;

            case EResultCS.FailedInvalidCharacter
                when !Manager.IsLoggingIn || wasChosen || _run.ConnectionInfo.GetLocalSavedCharacterId() != 0:
                // A remembered character that is gone would be refused for ever.
                if (Manager.IsLoggingIn && !wasChosen)
                    _run.ConnectionInfo.SetCharacterId(0);
                Manager.StartAgain();
                return;

            // The server has forgotten the session, and the game logs in anew: the player need not know.
            case var _ when message is SC_RECONNECT_CONTROL_START:
                return;

            case EResultCS.FailedAllianceServerNotAlive:
                _run.Game.ShowServerError(code);
                Manager.OnNetworkErrorEvent.OnNext(code);
                break;

            case EResultCS.FailedChattingServerIsDown
            or EResultCS.FailedBattlePassNotRunning
            or EResultCS.FailedMoveSvSServer
            or EResultCS.FailedReturnServer:
                isTold = false;
                break;

            default:
                if (!isToldByOthers)
                    _run.Game.ShowServerError(code);
                Manager.OnNetworkErrorEvent.OnNext(code);
                break;
        }
        if (isLogin)
            Manager.Fail(isTold);
    }

    // What one listener does wrong is not the others' loss.
    private static void Guarded<T>(INetworkSerializable message, Action<T, INetworkSerializable> listener, T state)
    {
        try
        {
            listener(state, message);
        }
        catch (Exception e)
        {
            Log.Exception(e, MessageRegistry.Of(message).Name);
        }
    }
}
