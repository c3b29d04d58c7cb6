namespace Verdanth;

/// <summary>A river or a ridge, and the kinds of map object that cannot stand on it.</summary>
public sealed record NavigationBlockZone(Course Course, IReadOnlyList<EFieldObjectType> FieldObjectType)
{
    public bool ContainsFieldObjectType(EFieldObjectType type) => FieldObjectType.Contains(type);
}
