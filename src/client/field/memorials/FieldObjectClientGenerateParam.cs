using System.Numerics;

namespace Verdanth;

/// <summary>The data of a map object that the client creates itself at a fixed spot, instead of getting it from the server.</summary>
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
