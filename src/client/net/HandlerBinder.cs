using OBase.Network;
using Verdanth;

namespace ClientNetwork;

/// <summary>
/// Passes on the messages of one connection, on the main thread. Each message goes first to the connector, then to the message's handler,
/// and then to the code that awaits the reply.
/// </summary>
internal sealed class HandlerBinder(Connector connector) : IHandlerBinder
{
    private readonly TimeSliceThrottler _throttler = TimeSliceThrottler.NetInstance;
    private readonly NetworkRun _run = NetworkRun.Current;

    // True when the code that awaits the present message tells the player of a refusal itself.
    private bool _callerShowsRefusal;

    private NetworkManager Manager => connector.Manager;

    public void OnMessage(Session session, INetworkSerializable message) => Reserve(() => Handle(session, message));

    public void OnClose(Session session) => Reserve(() => connector.OnClose(session));

    // Messages that arrive during a frame are handled in the next one, or later when there are many.
    private void Reserve(Action action) => FrameLoop.Post(() => _throttler.ReserveAction(action));

    private void Handle(Session session, INetworkSerializable message)
    {
        // Drops messages of an earlier connection. While the game starts or is torn down, only pongs and the messages of a login are
        // handled.
        if (!connector.IsCurrent(session) || message is not SC_PONG && !_run.Game.IsInGame && !Manager.IsLoggingIn)
            return;
        _run.LogTraffic("<-", message);
        using var trace = TraceWriter.IsOn ? TraceWriter.Scope(MessageRegistry.Of(message).Name, "net") : default;
        Guarded(message, Manager.OnHandleMessage, connector);
        if (_run.Handlers[message.GetTypeNum()] is { } handler)
            Guarded(message, static (handler, message) => handler(message), handler);
        _callerShowsRefusal = false;
        Guarded(message, static (binder, message) => binder._callerShowsRefusal = binder.Manager.OnReceive(message), this);
        if (message is IHasResult { Result: not EResultCS.Success and var code })
            OnFailure(message, code, _callerShowsRefusal || _run.Handlers.TellsRefusal(message.GetTypeNum(), code));
    }

    private void OnFailure(INetworkSerializable message, EResultCS code, bool isShownElsewhere)
    {
        var isTold = true;
        var isLogin = message is GC_AUTH or SC_AUTH or SC_GUEST_AUTH;
        // Forgets the character that the player has chosen, since the server would refuse it at every further login, too.
        var wasChosen = isLogin && StaticNetworkInfo.LoginType != StaticNetworkInfo.ELoginType.Default;
        if (wasChosen)
            StaticNetworkInfo.Reset();
        switch (code)
        {
            // A refusal by the utility server is not shown to the player, since the connection is tried again.
            case var _ when message is GC_REGISTER_UTILITY or UC_AUTH:
                return;

            // Somebody else has logged in to this account.
            case EResultCS.FailedInvalidOneTimeKey:
                Manager.DisconnectAll();
                _run.Game.ShowPopup("UIDuplicateAccountLoginPopup", () => _run.Game.Flush(EFlushMode.Restart));
                return;

            case EResultCS.FailedInvalidCharacter
                when !Manager.IsLoggingIn || wasChosen || _run.ConnectionInfo.GetLocalSavedCharacterId() != 0:
                // Forgets the remembered character. It no longer exists, and every further login would be refused.
                if (Manager.IsLoggingIn && !wasChosen)
                    _run.ConnectionInfo.SetCharacterId(0);
                Manager.StartAgain();
                return;

            // The server has forgotten the session. `SocialConnector.OnResumed` logs in again without telling the player.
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
                if (!isShownElsewhere)
                    _run.Game.ShowServerError(code);
                Manager.OnNetworkErrorEvent.OnNext(code);
                break;
        }
        if (isLogin)
            Manager.Fail(isTold);
    }

    // Logs an exception, so that the other listeners still get the message.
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
