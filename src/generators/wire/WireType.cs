/*
 * Maps a C# type to the form in which its values are sent. `Of` is the way in, since the
 * constructor is private: it tries arrays, then enumerations, then generic lists, then simple and
 * named types, and calls itself for the integer behind an enumeration and the item of a list. A
 * null from an inner call makes the outer result null too, which `WireModel` turns into a fault.
 */
using Microsoft.CodeAnalysis;

namespace Generators.Wire;

/// <summary>
/// The order matters: `Width` gives 8 bytes to each kind up to `ObjectId` that it doesn't list by
/// itself, and 0 to those after it. A kind without a fixed length therefore belongs after
/// `ObjectId`.
/// </summary>
internal enum WireKind
{
    Bool,
    Byte,
    Int16,
    UInt16,
    Int32,
    Int64,
    Single,
    Double,
    Vector,
    Position,
    Date,
    ObjectId,
    Text,
    Bytes,
    Array,
    List,
    SharedList,
    Record,
}

/// <summary>How the values of a field are sent.</summary>
internal sealed class WireType
{
    private WireType(WireKind kind, string name, string? cast = null, WireType? item = null) =>
        (Kind, Name, Cast, Item) = (kind, name, cast, item);

    public WireKind Kind { get; }

    /// <summary>The type's name as generated code writes it.</summary>
    public string Name { get; }

    /// <summary>The integer type behind an enumeration; null for other types.</summary>
    public string? Cast { get; }

    /// <summary>
    /// Set for `List` and `SharedList` only. For arrays it is null, as their kind already fixes the
    /// element type.
    /// </summary>
    public WireType? Item { get; }

    /// <summary>The bytes of a value whose length is fixed. 0 for texts, lists and records.</summary>
    public int Width =>
        Kind switch
        {
            WireKind.Bool or WireKind.Byte => 1,
            WireKind.Int16 or WireKind.UInt16 => 2,
            WireKind.Int32 or WireKind.Single => 4,
            <= WireKind.ObjectId => 8,
            _ => 0,
        };

    public bool IsList => Kind is WireKind.List or WireKind.SharedList;

    /// <summary>Returns null when values of this type can't be sent.</summary>
    public static WireType? Of(ITypeSymbol type)
    {
        if (type is IArrayTypeSymbol array)
        {
            return array.ElementType.SpecialType switch
            {
                SpecialType.System_Byte => new(WireKind.Bytes, "byte[]"),
                SpecialType.System_Int64 => new(WireKind.Array, "long[]"),
                _ => null,
            };
        }
        // An enumeration travels as its integer: `EAllianceJoinType : byte` gets the kind `Byte`,
        // the cast "byte" and a width of 1. One based on `uint` gives null, because the switch
        // below has no case for that type.
        if (type is INamedTypeSymbol { EnumUnderlyingType: { } under })
            return Of(under) is { } integer ? new(integer.Kind, type.Name, integer.Name) : null;
        if (type is INamedTypeSymbol { TypeArguments.Length: 1 } list)
        {
            WireKind? kind = list.Name switch
            {
                "List" => WireKind.List,
                "SharedList" => WireKind.SharedList,
                _ => null,
            };
            // Other generic types with one argument end here with null, such as `int?`, whose name
            // is "Nullable".
            return kind != null && Of(list.TypeArguments[0]) is { } item ? new(kind.Value, $"{list.Name}<{item.Name}>", null, item) : null;
        }
        return type.SpecialType switch
        {
            SpecialType.System_Boolean => new(WireKind.Bool, "bool"),
            SpecialType.System_Byte => new(WireKind.Byte, "byte"),
            SpecialType.System_Int16 => new(WireKind.Int16, "short"),
            SpecialType.System_UInt16 => new(WireKind.UInt16, "ushort"),
            SpecialType.System_Int32 => new(WireKind.Int32, "int"),
            SpecialType.System_Int64 => new(WireKind.Int64, "long"),
            SpecialType.System_Single => new(WireKind.Single, "float"),
            SpecialType.System_Double => new(WireKind.Double, "double"),
            SpecialType.System_String => new(WireKind.Text, "string"),
            SpecialType.System_DateTime => new(WireKind.Date, "DateTime"),
            _ => type.Name switch
            {
                "Vector2" => new(WireKind.Vector, "Vector2"),
                "OBaseVector2" => new(WireKind.Position, "OBaseVector2"),
                "ObjectIdType" => new(WireKind.ObjectId, "ObjectIdType"),
                _ => Marks.Find(type, "Record") != null ? new(WireKind.Record, type.Name) : null,
            },
        };
    }
}
