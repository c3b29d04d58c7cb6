using System.Numerics;
using NetworkMessage;

namespace Verdanth;

/// <summary>A map object that the client makes from a fixed spot, in place of a server's record.</summary>
public sealed record FieldObjectClientGenerateParam(
    EFieldObjectType Type,
    EFieldObjectDataType DataType,
    Vector2 Position,
    float Radius,
    long ClientObjectId
)
{
    public FieldObjectData ToRecord() =>
        new()
        {
            type = Type,
            dataType = DataType,
            position = Position,
            radius = Radius,
            objectId = ClientObjectId,
        };
}
