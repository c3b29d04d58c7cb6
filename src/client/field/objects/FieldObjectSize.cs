using DataCenter;
using DataCenter.FieldObjectSize;
using NetworkMessage;

namespace Verdanth;

/// <summary>How much room map objects take, in map units.</summary>
public static class FieldObjectSize
{
    /// <summary>The measure of the sub-type, or else the one that holds for the whole kind. Null when nobody has said it.</summary>
    public static SizeNode? GetSizeNode(EFieldObjectType type, string? subType, EFieldObjectSizeType sizeType) =>
        GroundRules.FindSize(DataContext.Tables, type, subType, sizeType);
}
