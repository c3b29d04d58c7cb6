using System.Buffers.Binary;
using System.Diagnostics.CodeAnalysis;
using OBase.Network;

namespace NetworkMessage;

public static class MessageReader
{
    /// <summary>
    /// Decodes a frame's body, which is a message's id and its fields. When any of it is wrong, returns false, and `fault` names the
    /// message and the error. Bytes after the last field are ignored, so that a newer server may add fields.
    /// </summary>
    public static bool TryRead(
        ReadOnlySpan<byte> body,
        MessagePrefix expected,
        [NotNullWhen(true)] out INetworkSerializable? message,
        [NotNullWhen(false)] out string? fault
    )
    {
        message = null;
        if (!BinaryPrimitives.TryReadUInt16LittleEndian(body, out var id))
        {
            fault = "A frame was refused: it is too short for an id.";
            return false;
        }
        if (MessageRegistry.Find(id) is not { } info || info.Prefix != expected)
        {
            fault = $"Message {id} was refused: no {expected} message has this id.";
            return false;
        }
        var reader = new WireReader(body[2..]);
        var read = info.Read(ref reader);
        fault = reader.Fault;
        if (fault == null)
            message = read;
        else
            fault = $"{info.Name} was refused: {fault}.";
        return fault == null;
    }
}
