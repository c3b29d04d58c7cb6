using NetworkMessage;

namespace OBase.Network;

/// What every message can do, whichever way it travels.
public interface INetworkSerializable
{
    ushort GetTypeNum();

    /// Bytes of the frame's body: the id and the fields as they are now.
    int GetRealLength();

    /// Writes the id and the fields.
    void Write(ref WireWriter writer);

    internal void AppendFields(LogText text);
}
