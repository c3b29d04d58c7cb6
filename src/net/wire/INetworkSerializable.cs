using NetworkMessage;

namespace OBase.Network;

/// <summary>What every message can do: measure, write and describe itself.</summary>
public interface INetworkSerializable
{
    ushort GetTypeNum();

    /// <summary>The length in bytes of the frame's body, which is the message's id and its fields with their current values.</summary>
    int GetRealLength();

    /// <summary>Writes the message's id and its fields.</summary>
    void Write(ref WireWriter writer);

    internal void AppendFields(LogText text);
}
