namespace ClientNetwork;

/// <summary>
/// Counts the messages that both ends of a session have received. When a broken connection is replaced, the server sends again what the
/// client has missed, and the client learns which of its requests were lost.
/// </summary>
internal sealed class PacketFlowController
{
    /// <summary>The most requests that may wait for the server's acknowledgement.</summary>
    public const long MaxSendPacketCountWithoutAck = 1023;

    public long SendPacketIndex { get; private set; }
    public long ReceivedPacketIndex { get; private set; }
    public long LastServerAckIndex { get; private set; }

    public bool CanSend => SendPacketIndex - LastServerAckIndex < MaxSendPacketCountWithoutAck;

    public void Reset() => SendPacketIndex = ReceivedPacketIndex = LastServerAckIndex = 0;

    public void OnSend() => SendPacketIndex++;

    /// <summary>Counts a received message, and returns the number to acknowledge.</summary>
    public long OnReceive() => ++ReceivedPacketIndex;

    /// <summary>
    /// Counts a request that the server has acknowledged. Returns false when the number is not the next one, since the counts no longer
    /// agree.
    /// </summary>
    public bool OnAck(long index)
    {
        if (index != LastServerAckIndex + 1 || index > SendPacketIndex)
            return false;
        LastServerAckIndex = index;
        return true;
    }

    /// <summary>
    /// Goes on after a reconnect. `index` is the number of requests that the server has received; those sent later were lost and are no
    /// longer counted. Returns false when the number is impossible.
    /// </summary>
    public bool Resume(long index)
    {
        if (index < LastServerAckIndex || index > SendPacketIndex)
            return false;
        SendPacketIndex = LastServerAckIndex = index;
        return true;
    }
}
