using OBase.Network;
using Verdanth;

namespace ClientNetwork;

/// <summary>
/// Lets the game server's session outlive its connection: both ends count their messages, and a new connection goes on where the old one
/// broke. If that is impossible, the game logs in again.
/// </summary>
internal sealed class ReconnectController(SocialConnector connector)
{
    public const int MaxReconnectTryCount = 9;

    public enum State
    {
        /// <summary>The server does not keep the session when the connection is lost.</summary>
        NotInitialized,

        /// <summary>The login is not over.</summary>
        ReconnectInitalizing,

        /// <summary>The connection is lost, and the next one is not open yet.</summary>
        ReconnectWait,

        /// <summary>A new connection is open, and the server has been asked to resume the session.</summary>
        ReconnectHandshake,
        Established,
    }

    private readonly PacketFlowController _flowControl = new();
    private IDisposable? _blockedInput;

    public State CurrentState { get; private set; }
    public int ReconnectTryCount { get; private set; }

    public long SentRequests => _flowControl.SendPacketIndex;

    public bool IsReconnectAvailable => CurrentState is State.Established or State.ReconnectWait or State.ReconnectHandshake;

    /// <summary>True while the connection is lost but the session has not been given up.</summary>
    public bool IsComingBack => CurrentState is State.ReconnectWait or State.ReconnectHandshake;

    private static NetworkGame Game => NetworkRun.Current.Game;

    public void Reset()
    {
        CurrentState = State.NotInitialized;
        End();
    }

    /// <summary>Accepts the server's offer to keep the session. Returns false when the server has offered that before.</summary>
    public bool Initialize()
    {
        if (CurrentState != State.NotInitialized)
            return false;
        CurrentState = State.ReconnectInitalizing;
        SendUncounted(new CS_RECONNECT_CONTROL_INIT());
        return true;
    }

    /// <summary>Called when the login is over. Client and server begin to count their messages here.</summary>
    public void EstablishFirstLogin()
    {
        _flowControl.Reset();
        if (CurrentState == State.ReconnectInitalizing)
            CurrentState = State.Established;
    }

    /// <summary>
    /// Sends a message. Returns false when it was not sent. It is not sent later either, so the caller must decide what to do.
    /// </summary>
    public bool Send(INetworkSerializable message)
    {
        if (CurrentState == State.NotInitialized || message.IsIgnoreFlowControl())
            return SendUncounted(message);
        if (CurrentState != State.Established || !_flowControl.CanSend || !SendUncounted(message))
            return false;
        _flowControl.OnSend();
        return true;
    }

    /// <summary>Counts and acknowledges a message, before anything else handles it.</summary>
    public void OnReceive(INetworkSerializable message)
    {
        if (CurrentState == State.Established && !message.IsIgnoreFlowControl() && !message.IsIgnoreReconnect())
            SendUncounted(new CS_ACK { lastReceivedIndex = _flowControl.OnReceive() });
    }

    /// <summary>Counts a request that the server has acknowledged. Returns false when the server has counted differently.</summary>
    public bool OnAck(long index) => CurrentState == State.Established && _flowControl.OnAck(index);

    /// <summary>
    /// Opens the next connection after a short pause, when one was lost or could not be opened. After the last attempt, the player is
    /// offered a restart.
    /// </summary>
    public void TryToReconnect()
    {
        if (ReconnectTryCount == MaxReconnectTryCount)
        {
            Reset();
            Game.ShowPopup("UIReconnectFailPopup", () => Game.Flush(EFlushMode.Restart));
            connector.Search();
            return;
        }
        _blockedInput ??= Game.BlockInput("The connection is lost and made again.");
        CurrentState = State.ReconnectWait;
        ReconnectTryCount++;
        connector.ConnectAgain();
    }

    /// <summary>Makes the present attempt the last one.</summary>
    public void EndAttempts() => ReconnectTryCount = MaxReconnectTryCount;

    /// <summary>Asks the server to resume the session over the new connection.</summary>
    public void ReconnectStart()
    {
        CurrentState = State.ReconnectHandshake;
        var info = NetworkRun.Current.ConnectionInfo;
        var question = new CS_RECONNECT_CONTROL_START();
        question.SetData(info.IdByPublisher, info.AccountName, info.OneTimeKey, _flowControl.ReceivedPacketIndex);
        SendUncounted(question);
        connector.LimitHandshake();
    }

    /// <summary>
    /// Resumes the session. `index` is the number of requests that the server has received. Returns false when it cannot be resumed.
    /// </summary>
    public bool Establish(long index)
    {
        if (CurrentState != State.ReconnectHandshake || !_flowControl.Resume(index))
            return false;
        CurrentState = State.Established;
        SendUncounted(new CS_RECONNECT_CONTROL_ESTABLISH());
        End();
        return true;
    }

    private bool SendUncounted(INetworkSerializable message) => connector.Session!.Send(message);

    private void End()
    {
        ReconnectTryCount = 0;
        _blockedInput?.Dispose();
        _blockedInput = null;
    }
}
