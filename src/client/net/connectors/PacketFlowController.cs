namespace ClientNetwork;

/// <summary>Counts what both ends of a resumable session have heard, so that nothing is lost or taken twice over a broken line.</summary>
internal sealed class PacketFlowController
{
    /// <summary>So many requests may wait for the server's acknowledgement.</summary>
    public const long MaxSendPacketCountWithoutAck = 1023;

    public long SendPacketIndex { get; private set; }
    public long ReceivedPacketIndex { get; private set; }
    public long LastServerAckIndex { get; private set; }

    public bool CanSend => SendPacketIndex - LastServerAckIndex < MaxSendPacketCountWithoutAck;

    public void Reset() => SendPacketIndex = ReceivedPacketIndex = LastServerAckIndex = 0;

    public void OnSend() => SendPacketIndex++;

    /// <summary>The number to acknowledge.</summary>
    public long OnReceive() => ++ReceivedPacketIndex;

    /// <summary>The server confirms one request after the other; false when it has lost count.</summary>
    public bool OnAck(long index)
    {
        if (index != LastServerAckIndex + 1 || index > SendPacketIndex)
            return false;
        LastServerAckIndex = index;
        return true;
    }

    /// <summary>The server resumes after so many requests; those sent after them were lost with the line and are forgotten.</summary>
    public bool Resume(long index)
    {
        if (index < LastServerAckIndex || index > SendPacketIndex)
            return false;
        SendPacketIndex = LastServerAckIndex = index;
        return true;
    }
}
