using Engine;
using NetworkMessage;
using OBase.Network;
using Verdanth;

namespace ClientNetwork;

/// <summary>
/// Lets the game server's session outlive its connection: both ends count what they hear, and a new connection goes on
/// where the old one broke. What cannot be resumed is logged in anew.
/// </summary>
internal sealed class ReconnectController(SocialConnector connector)
{
    public const int MaxReconnectTryCount = 9;

    public enum State
    {
        /// <summary>The server keeps no session for a lost connection.</summary>
        NotInitialized,

        /// <summary>The login is not over.</summary>
        ReconnectInitalizing,

        /// <summary>The next connection is awaited.</summary>
        ReconnectWait,

        /// <summary>A new connection is there; the server is asked to go on.</summary>
        ReconnectHandshake,
        Established,
    }

    private readonly PacketFlowController _flowControl = new();
    private IDisposable? _blockedInput;

    public State CurrentState { get; private set; }
    public int ReconnectTryCount { get; private set; }

    public long SentRequests => _flowControl.SendPacketIndex;

    public bool IsReconnectAvailable => CurrentState is State.Established or State.ReconnectWait or State.ReconnectHandshake;

    /// <summary>The connection is lost, and the session not yet given up.</summary>
    public bool IsComingBack => CurrentState is State.ReconnectWait or State.ReconnectHandshake;

    private static NetworkGame Game => NetworkRun.Current.Game;

    public void Reset()
    {
        CurrentState = State.NotInitialized;
        End();
    }

    /// <summary>The server offers to keep the session; false when it has done so before.</summary>
    public bool Initialize()
    {
        if (CurrentState != State.NotInitialized)
            return false;
        CurrentState = State.ReconnectInitalizing;
        Say(new CS_RECONNECT_CONTROL_INIT());
        return true;
    }

    /// <summary>The login is over: both ends count from here.</summary>
    public void EstablishFirstLogin()
    {
        _flowControl.Reset();
        if (CurrentState == State.ReconnectInitalizing)
            CurrentState = State.Established;
    }

    /// <summary>False when the request did not go out. It never does later either: who sent it decides what to do.</summary>
    public bool Send(INetworkSerializable message)
    {
        if (CurrentState == State.NotInitialized || message.IsIgnoreFlowControl())
            return Say(message);
        if (CurrentState != State.Established || !_flowControl.CanSend || !Say(message))
            return false;
        _flowControl.OnSend();
        return true;
    }

    /// <summary>Comes before everything else that the message brings about.</summary>
    public void OnReceive(INetworkSerializable message)
    {
        if (CurrentState == State.Established && !message.IsIgnoreFlowControl() && !message.IsIgnoreReconnect())
            Say(new CS_ACK { lastReceivedIndex = _flowControl.OnReceive() });
    }

    /// <summary>False when server and client no longer agree.</summary>
    public bool OnAck(long index) => CurrentState == State.Established && _flowControl.OnAck(index);

    /// <summary>The connection is lost, or could not be made: waits a little and makes the next.</summary>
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

    /// <summary>The next loss is the last.</summary>
    public void EndAttempts() => ReconnectTryCount = MaxReconnectTryCount;

    /// <summary>Asks the server to go on with this new connection.</summary>
    public void ReconnectStart()
    {
        CurrentState = State.ReconnectHandshake;
        var info = NetworkRun.Current.ConnectionInfo;
        var question = new CS_RECONNECT_CONTROL_START();
        question.SetData(info.IdByPublisher, info.AccountName, info.OneTimeKey, _flowControl.ReceivedPacketIndex);
        Say(question);
        connector.LimitHandshake();
    }

    /// <summary>The server goes on after so many requests; false when that cannot be.</summary>
    public bool Establish(long index)
    {
        if (CurrentState != State.ReconnectHandshake || !_flowControl.Resume(index))
            return false;
        CurrentState = State.Established;
        Say(new CS_RECONNECT_CONTROL_ESTABLISH());
        End();
        return true;
    }

    private bool Say(INetworkSerializable message) => connector.Session!.Send(message);

    private void End()
    {
        ReconnectTryCount = 0;
        _blockedInput?.Dispose();
        _blockedInput = null;
    }
}
