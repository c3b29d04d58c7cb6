/*
 * Reduces the declaration of a marked type to strings, numbers and flags, keeping no Roslyn
 * symbols, so that the generator can compare one run with the next. `Of` passes the symbol and its
 * attribute to the constructor, which looks up further attributes through `Marks`, turns the
 * public instance fields into `WireField`s by way of `WireType.Of` and joins the results into
 * `_all`. Equality and hash code rest on that string. A field that can't be sent sets `Fault`,
 * which `WireSet.Faults` passes on.
 */
using System;
using System.Collections.Generic;
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Generators.Wire;

/// <summary>Finds the attributes of the net library by name, since the generator can't refer to that library.</summary>
internal static class Marks
{
    /// <summary>
    /// Compares the simple class name, so an attribute matches whatever its namespace.
    /// </summary>
    public static AttributeData? Find(ISymbol symbol, string name) =>
        symbol.GetAttributes().FirstOrDefault(mark => mark.AttributeClass?.Name == name + "Attribute");

    /// <summary>
    /// An argument that isn't written out gives null, even if the attribute has a default of its
    /// own, so callers supply one with `??`.
    /// </summary>
    public static object? Value(this AttributeData mark, string name) =>
        mark.NamedArguments.FirstOrDefault(argument => argument.Key == name).Value.Value;
}

internal enum CopyKind
{
    None,
    Clone,
    CloneAndCopyTo,
}

/// <summary>
/// The numbers from 0 up come by cast from the argument of `Copied` and must match the numbers
/// there; -1 marks a field without that attribute.
/// </summary>
internal enum FieldCopy
{
    ByType = -1,
    Shared,
    Cloned,
    Left,
}

internal sealed class WireField(string name, WireType type, bool secret, FieldCopy copy)
{
    public string Name => name;
    public WireType Type => type;
    public bool Secret => secret;
    public FieldCopy Copy => copy;

    public override string ToString() => $"{name}:{type.Kind}:{type.Name}:{type.Cast}:{secret}:{copy}";
}

/// <summary>What the declaration of a record or message says. Two are equal when the same code is generated for them.</summary>
internal sealed class WireModel : IEquatable<WireModel>
{
    private readonly string _all;

    private WireModel(INamedTypeSymbol type, AttributeData mark)
    {
        Name = type.Name;
        IsMessage = mark.AttributeClass!.Name == "MessageAttribute";
        IsStruct = type.IsValueType;
        Base = type.BaseType is { } parent && Marks.Find(parent, "Record") != null ? parent.Name : null;
        // An Id that is absent or 0 gives way to the checksum, so renaming such a type changes its
        // id.
        Id = (ushort)(mark.Value("Id") ?? (ushort)0) is > 0 and var id ? id : Crc(Name);
        Tagged = (bool)(mark.Value("Tagged") ?? false);
        Copy = (CopyKind)(int)(mark.Value("Copy") ?? 0);
        Reply = (mark.Value("Reply") as INamedTypeSymbol)?.Name;
        Gap = (int)(mark.Value("Gap") ?? 0);
        var marks = new List<string>();
        if (Marks.Find(type, "AllowGuest") != null)
            marks.Add("MessageMarks.AllowGuest");
        if (Marks.Find(type, "IgnoreFlowControl") != null)
            marks.Add("MessageMarks.IgnoreFlowControl");
        if (mark.Value("IgnoreReconnect") is true)
            marks.Add("MessageMarks.IgnoreReconnect");
        SessionMarks = string.Join(" | ", marks);

        var fields = new List<WireField>();
        var places = new HashSet<SyntaxTree>();
        // Inherited fields aren't among these members; `WireSet.Fields` puts them in front.
        foreach (var field in type.GetMembers().OfType<IFieldSymbol>())
        {
            if (field.IsStatic || field.IsConst || field.IsImplicitlyDeclared || field.DeclaredAccessibility != Accessibility.Public)
                continue;
            places.Add(field.DeclaringSyntaxReferences[0].SyntaxTree);
            if (WireType.Of(field.Type) is { } wire)
                fields.Add(new WireField(field.Name, wire, Marks.Find(field, "Secret") != null, CopyOf(field)));
            else
                Fault = $"{Name}.{field.Name} is of a type that has no form on the wire";
        }
        // Replaces a fault found in the loop above, so a type reports one fault at a time.
        if (places.Count > 1)
            Fault = $"The fields of {Name} stand in several files, so their order is not defined";
        Fields = fields.ToImmutableArray();
        // Whatever affects the generated code has to show in this string, or a change to it leaves
        // the models equal and the old output in use.
        _all = string.Join(";", [Name, IsMessage, IsStruct, Base, Id, Tagged, Copy, Reply, Gap, SessionMarks, Fault, .. fields]);
    }

    public string Name { get; }
    public bool IsMessage { get; }
    public bool IsStruct { get; }
    public string? Base { get; }
    public ushort Id { get; }
    public bool Tagged { get; }
    public CopyKind Copy { get; }
    public string? Reply { get; }
    public int Gap { get; }
    public string SessionMarks { get; }
    public string? Fault { get; }
    public ImmutableArray<WireField> Fields { get; }

    public static WireModel Of(GeneratorAttributeSyntaxContext context) =>
        new((INamedTypeSymbol)context.TargetSymbol, context.Attributes[0]);

    private static FieldCopy CopyOf(IFieldSymbol field) =>
        Marks.Find(field, "Copied") is { } copied ? (FieldCopy)(int)copied.ConstructorArguments[0].Value! : FieldCopy.ByType;

    // Returns the CRC-16/ARC of the name in UTF-16LE, which client and server use as the type's id.
    private static ushort Crc(string name)
    {
        // The low byte of each letter goes first. For the name "A" the byte 0x41 gives 0x30C0, and
        // the 0x00 after it turns that into the id 0x5030.
        int crc = 0;
        foreach (char letter in name)
        {
            foreach (int value in new[] { letter & 0xFF, letter >> 8 })
            {
                crc ^= value;
                for (int bit = 0; bit < 8; bit++)
                    crc = (crc & 1) != 0 ? crc >> 1 ^ 0xA001 : crc >> 1;
            }
        }
        return (ushort)crc;
    }

    public bool Equals(WireModel? other) => other?._all == _all;

    public override bool Equals(object? other) => Equals(other as WireModel);

    public override int GetHashCode() => _all.GetHashCode();
}
