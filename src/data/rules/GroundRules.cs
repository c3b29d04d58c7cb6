using DataCenter.FieldObjectSize;

namespace DataCenter;

/// <summary>
/// How large map objects are, and which of them keep the ground below them free of cities and buildings. Client and realm both use these
/// rules.
/// </summary>
public static class GroundRules
{
    /// <summary>Returns the object's size for its sub-type, or else for its whole type; null when the table has neither.</summary>
    public static SizeNode? FindSize(IDataTables tables, EFieldObjectType type, string? subType, EFieldObjectSizeType sizeType)
    {
        var entries = tables.FieldObjectSize.GetDataNode(type)?.SubTypeList ?? [];
        return Find(entries, subType ?? "")?.GetSizeNode(sizeType) ?? Find(entries, "")?.GetSizeNode(sizeType);
    }

    /// <summary>
    /// Whether nothing can be built where such an object is. Scouts and carriages only pass by, so they don't keep anything from being
    /// built.
    /// </summary>
    public static bool KeepsGround(EFieldObjectType type) => type is not (EFieldObjectType.Scout or EFieldObjectType.AssistCarriage);

    private static SubTypeNode? Find(SubTypeNode[] entries, string subType)
    {
        foreach (var entry in entries)
            if (subType.Equals(entry.SubType ?? "", StringComparison.OrdinalIgnoreCase))
                return entry;
        return null;
    }
}
