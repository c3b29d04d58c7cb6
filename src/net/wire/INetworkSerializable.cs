using NetworkMessage;

namespace OBase.Network;

/// <summary>What every message can do, whichever way it travels.</summary>
public interface INetworkSerializable
{
    ushort GetTypeNum();

    /// <summary>Bytes of the frame's body: the id and the fields as they are now.</summary>
    int GetRealLength();

    /// <summary>Writes the id and the fields.</summary>
    void Write(ref WireWriter writer);

    internal void AppendFields(LogText text);
}
