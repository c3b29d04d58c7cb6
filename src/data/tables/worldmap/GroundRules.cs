using DataCenter.FieldObjectSize;

namespace DataCenter;

/// <summary>How much ground map objects take, and which of them keep cities and buildings off it, for client and realm alike.</summary>
public static class GroundRules
{
    /// <summary>The measure of the sub-type, or else the one that holds for the whole kind. Null when nobody has said it.</summary>
    public static SizeNode? FindSize(IDataTables tables, EFieldObjectType type, string? subType, EFieldObjectSizeType sizeType)
    {
        var entries = tables.FieldObjectSize.GetDataNode(type)?.SubTypeList ?? [];
        return Find(entries, subType ?? "")?.GetSizeNode(sizeType) ?? Find(entries, "")?.GetSizeNode(sizeType);
    }

    /// <summary>Nothing can be placed on the ground of such an object. Scouts and carriages pass by, and everybody makes way for them.</summary>
    public static bool KeepsGround(EFieldObjectType type) => type is not (EFieldObjectType.Scout or EFieldObjectType.AssistCarriage);

    private static SubTypeNode? Find(SubTypeNode[] entries, string subType)
    {
        foreach (var entry in entries)
            if (subType.Equals(entry.SubType ?? "", StringComparison.OrdinalIgnoreCase))
                return entry;
        return null;
    }
}
