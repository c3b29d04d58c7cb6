using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Generators.Tables;

/// <summary>A column of a table: one property of a row class, with its type and its attributes.</summary>
internal sealed class Column
{
    private static readonly SymbolDisplayFormat FullName = SymbolDisplayFormat.FullyQualifiedFormat;

    public Column(IPropertySymbol property)
    {
        Name = property.Name;
        Declared = property.Type.ToDisplayString(
            FullName.AddMiscellaneousOptions(SymbolDisplayMiscellaneousOptions.IncludeNullableReferenceTypeModifier)
        );
        IsOptional = property.NullableAnnotation == NullableAnnotation.Annotated;
        foreach (var mark in property.GetAttributes())
        {
            switch (mark.AttributeClass?.Name)
            {
                case "KeyAttribute":
                    IsKey = true;
                    break;
                case "IndexAttribute":
                    IsIndex = true;
                    break;
                case "UniqueAttribute":
                    IsUnique = true;
                    break;
                case "AssetAttribute":
                    IsAsset = true;
                    break;
                case "CapitalAttribute":
                    IsCapital = true;
                    break;
                case "ReferenceAttribute":
                    Reference = (string?)mark.ConstructorArguments[0].Value;
                    break;
            }
        }

        var type = property.Type;
        if (type is INamedTypeSymbol { OriginalDefinition.SpecialType: SpecialType.System_Nullable_T } optional)
        {
            type = optional.TypeArguments[0];
            Type = type.ToDisplayString(FullName) + "?";
        }
        else
            Type = type.WithNullableAnnotation(NullableAnnotation.None).ToDisplayString(FullName);

        var orNull = Type.EndsWith("?") ? "OrNull" : "";
        if (type is IArrayTypeSymbol list)
        {
            Kind = "List";
            Node = list.ElementType.ToDisplayString(FullName);
            // Reads only the columns that are marked as keys, second keys or unique. Others may be lists of the same class, and reading
            // those would never end.
            var members = Inherited((INamedTypeSymbol)list.ElementType).ToList();
            var row = members.Where(IsMarked).Select(member => new Column(member)).ToList();
            RowKey = KeyOf(row)?.Type;
            RowIndex = row.Find(member => member.IsIndex)?.Type;
            RowUnique = [.. row.Where(member => member.IsUnique).Select(member => member.Name)];
            var lookup = list.ElementType.GetAttributes().FirstOrDefault(mark => mark.AttributeClass?.Name == "LookupAttribute");
            RowLookup = lookup is null
                ? []
                :
                [
                    .. lookup
                        .ConstructorArguments[0]
                        .Values.Select(column => new Column(members.First(member => member.Name == (string)column.Value!))),
                ];
        }
        else if (type.TypeKind == TypeKind.Enum)
        {
            Kind = "Enum" + orNull;
            Cast = $"({Type})";
            EnumGeneric = $"<{type.ToDisplayString(FullName)}>";
        }
        else if (type.TypeKind == TypeKind.Class && type.SpecialType != SpecialType.System_String)
        {
            Kind = "Node";
            Node = type.WithNullableAnnotation(NullableAnnotation.None).ToDisplayString(FullName);
        }
        else
        {
            Kind =
                type.Name switch
                {
                    "String" => "Text",
                    "Int32" => "Int",
                    "Int64" => "Long",
                    "Single" => "Float",
                    "Double" => "Double",
                    "Boolean" => "Bool",
                    "Vector3" => "Vector",
                    _ => type.Name + "_is_no_type_of_a_column",
                } + orNull;
        }
    }

    public string Name { get; }

    /// <summary>The full name of the type, with `?` only on a value type that may be missing.</summary>
    public string Type { get; }

    /// <summary>The type as the property declares it.</summary>
    public string Declared { get; }

    /// <summary>The name of the method that reads or writes this type. The readers and the writer use the same names.</summary>
    public string Kind { get; }

    public string Cast { get; } = "";
    public string EnumGeneric { get; } = "";

    /// <summary>The class of a single node or of a list's rows; null for plain values.</summary>
    public string? Node { get; }

    /// <summary>The type of the rows' key in a list; null when its rows have none. The list gets a dictionary by this key.</summary>
    public string? RowKey { get; }

    /// <summary>
    /// The type of the rows' second key in a list; null when its rows have none. The list gets another dictionary by this key.
    /// </summary>
    public string? RowIndex { get; }

    /// <summary>The columns that together find a row of this list, from the attribute `[Lookup]`.</summary>
    public Column[] RowLookup { get; } = [];

    /// <summary>The columns marked as unique: in each of them, no two rows of this list may have the same value.</summary>
    public string[] RowUnique { get; } = [];

    public bool IsOptional { get; }
    public bool IsKey { get; }
    public bool IsIndex { get; }
    public bool IsUnique { get; }
    public bool IsAsset { get; }
    public string? Reference { get; }

    /// <summary>The name of the field behind the property.</summary>
    public string Field => "_" + char.ToLowerInvariant(Name[0]) + Name.Substring(1);

    public string Generic => Node is null ? "" : $"<{Node}>";

    /// <summary>The name without `List` or `Node` at its end. Sheets use it for the element, and dictionaries are named after it.</summary>
    public string Stem => Name.Substring(0, Name.Length - 4);

    /// <summary>The name of the column's attribute in a sheet.</summary>
    public string Attribute => IsCapital ? Name : char.ToLowerInvariant(Name[0]) + Name.Substring(1);

    /// <summary>The name as a parameter of a method.</summary>
    public string Parameter => "@" + char.ToLowerInvariant(Name[0]) + Name.Substring(1);

    private bool IsCapital { get; }

    /// <summary>Returns the type of a row's key and the code that reads the key; null for rows without one.</summary>
    public static (string Type, string Value)? KeyOf(List<Column> members)
    {
        var keys = members.Where(member => member.IsKey).ToList();
        return keys.Count switch
        {
            0 => null,
            1 => (keys[0].Type, keys[0].Field),
            _ => ($"({string.Join(", ", keys.Select(key => key.Type))})", $"({string.Join(", ", keys.Select(key => key.Field))})"),
        };
    }

    private static bool IsMarked(IPropertySymbol member) =>
        member.GetAttributes().Any(mark => mark.AttributeClass?.Name is "KeyAttribute" or "IndexAttribute" or "UniqueAttribute");

    public static IEnumerable<IPropertySymbol> Inherited(INamedTypeSymbol type)
    {
        for (var at = type; at is not null && at.SpecialType != SpecialType.System_Object; at = at.BaseType)
        {
            foreach (
                var property in at.GetMembers()
                    .OfType<IPropertySymbol>()
                    .Where(property => property.IsPartialDefinition || property.SetMethod is not null)
            )
            {
                yield return property;
            }
        }
    }
}
