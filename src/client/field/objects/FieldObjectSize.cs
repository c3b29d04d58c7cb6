using DataCenter;
using DataCenter.FieldObjectSize;

namespace Verdanth;

/// <summary>Looks up the sizes of objects on the map, in map units.</summary>
public static class FieldObjectSize
{
    /// <summary>Returns the size of the sub-type, or else that of the whole kind. Null when the tables have neither.</summary>
    public static SizeNode? GetSizeNode(EFieldObjectType type, string? subType, EFieldObjectSizeType sizeType) =>
        GroundRules.FindSize(DataContext.Tables, type, subType, sizeType);
}
