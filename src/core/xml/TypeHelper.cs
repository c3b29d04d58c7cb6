using System.Reflection;

namespace Verdanth;

/// <summary>The type tests that XML export and import share.</summary>
[Listed]
public static class TypeHelper
{
    /// <summary>Whether a value of this type can be written as one XML attribute.</summary>
    public static bool IsPrimitiveType(Type type) =>
        type.IsPrimitive
        || type.IsEnum
        || type == typeof(decimal)
        || type == typeof(string)
        || type == typeof(DateTime)
        || type == typeof(TimeSpan)
        || type == typeof(DateTimeOffset);

    public static bool IsArrayType(Type type) => type.IsArray;

    public static bool IsGenericListType(Type type) => type.IsConstructedGenericType && type.GetGenericTypeDefinition() == typeof(List<>);

    [Listed]
    public static bool IsArrayOrGenericListType(Type type) => IsArrayType(type) || IsGenericListType(type);

    /// <summary>Finds the first public field whose type, or whose type's first type argument, has this name.</summary>
    public static FieldInfo? FindFieldByTypeName(Type type, string typeName) =>
        type.GetFields()
            .FirstOrDefault(field =>
                (field.FieldType.IsGenericType ? field.FieldType.GetGenericArguments()[0] : field.FieldType).Name == typeName
            );
}
