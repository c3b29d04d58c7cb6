/*
 * Writes C# text for static methods that create objects and set their members by number, without
 * reflection in the generated calls. WriteMethod collects a class's settable members and picks a
 * way to reach each: plain access, an UnsafeAccessor beside the method, or one in a generic helper
 * class. The helpers gather in _containers over several calls, so GenericContainers has to be read
 * after the last WriteMethod.
 */
using System.Collections.Generic;
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;

namespace Generators.Templates;

/// <summary>
/// Writes one method for each class. The method makes an object of the class or, if it gets one, sets a member that the class itself
/// declares.
/// </summary>
internal sealed class AccessorWriter(AuthoredTypes authored)
{
    /// <summary>
    /// The key is the open definition, so Box&lt;int&gt; and Box&lt;string&gt; share one helper.
    /// Each body stays without its closing brace, which GenericContainers adds, so that accessors
    /// can still be appended.
    /// </summary>
    private readonly Dictionary<INamedTypeSymbol, (string Name, StringBuilder Body)> _containers = new(SymbolEqualityComparer.Default);

    /// <summary>
    /// Helper classes for the private members of generic classes, which only a class with the same type parameters can reach.
    /// </summary>
    public string GenericContainers => string.Join("", _containers.Values.Select(container => container.Body + "}\n"));

    /// <summary>Writes the method and returns the members' names. A member's number in the method is its index in this list.</summary>
    public List<string> WriteMethod(StringBuilder methods, INamedTypeSymbol type, int number)
    {
        var names = new List<string>();
        var cases = new StringBuilder();
        var externs = new StringBuilder();
        var calls = new StringBuilder();
        // A generic base class gets no method of its own, so its members are set by the method of the class derived from it.
        for (
            var owner = type;
            owner is not null && (owner.Equals(type, SymbolEqualityComparer.Default) || owner.IsGenericType);
            owner = owner.BaseType
        )
        {
            // A generic class known only from a compiled assembly has no syntax here, and ends the
            // walk together with its bases.
            if (owner.IsGenericType && owner.OriginalDefinition.DeclaringSyntaxReferences.IsEmpty)
                break;
            foreach (var member in owner.GetMembers())
            {
                // The walk starts at the class itself, so when a base has a member of the same
                // name, the derived one wins and names stay unique.
                if (MemberType(member) is not { } holds || !authored.CanHold(holds) || names.Contains(member.Name))
                    continue;
                // Both kinds of accessor return a ref, so the call can stand on the left of the
                // assignment, as in `A3_1(t) = (int)v`.
                var target = (IsOpen(member), owner.IsGenericType) switch
                {
                    (true, _) => $"t.@{member.Name}",
                    (_, true) => Generic(owner, member),
                    _ => Private(externs, type, number, names.Count, member),
                };
                if (!IsOpen(member))
                    calls.Append($" {target};");
                // The case number is the count before the name is added, and so equals the name's
                // index in the returned list.
                cases.Append($"            case {names.Count}: {target} = ({AuthoredTypes.Text(holds)})v; break;\n");
                names.Add(member.Name);
            }
        }

        // Creation may add a constructor accessor to externs, so it must run before they are
        // appended.
        var creation = Creation(externs, type, number);
        methods.Append(externs);
        methods.Append($"    static object T{number}(object o, int m, object v)\n    {{\n        if (o == null) return {creation};\n");
        // This case calls each accessor once and assigns nothing, so the object keeps its values.
        if (calls.Length > 0)
            cases.Append($"            case TemplateType.Rehearsal:{calls} break;\n");
        // A class without settable members gets no switch, and its method can only create.
        if (names.Count > 0)
            methods.Append($"        var t = ({AuthoredTypes.Text(type)})o;\n        switch (m)\n        {{\n{cases}        }}\n");
        methods.Append("        return null;\n    }\n");
        return names;
    }

    /// <summary>
    /// Null means that the member can't be set. Of a component base class only Enabled counts.
    /// Backing fields are left out as implicitly declared, because their properties stand for them.
    /// </summary>
    private ITypeSymbol? MemberType(ISymbol member) =>
        member switch
        {
            { IsStatic: true } => null,
            { ContainingType: { } owner } when authored.IsComponentBase(owner) => member is IPropertySymbol { Name: "Enabled" } own
                ? own.Type
                : null,
            IFieldSymbol { IsReadOnly: false, IsImplicitlyDeclared: false } field => field.Type,
            IPropertySymbol
            {
                // A property with an init or unreachable setter still counts if it has a backing
                // field, which the accessor then writes. Without one it is left out.
                IsIndexer: false,
                IsOverride: false,
                SetMethod: not null,
                ExplicitInterfaceImplementations.IsEmpty: true
            } property when IsOpen(property) || StoreOf(property) is not null => property.Type,
            _ => null,
        };

    /// <summary>
    /// For a property the setter decides, not the property's own accessibility. An init setter
    /// can't be called on a finished object, so it isn't open.
    /// </summary>
    private bool IsOpen(ISymbol member) =>
        member is IPropertySymbol property
            ? property.SetMethod is { IsInitOnly: false } setter && authored.IsReachable(setter)
            : authored.IsReachable(member);

    private static IFieldSymbol? StoreOf(IPropertySymbol property) =>
        property
            .ContainingType.GetMembers()
            .OfType<IFieldSymbol>()
            .FirstOrDefault(field => SymbolEqualityComparer.Default.Equals(field.AssociatedSymbol, property));

    /// <summary>
    /// The class number and the member's place keep names unique: member 1 of class 3 is reached by
    /// A3_1.
    /// </summary>
    private static string Private(StringBuilder externs, INamedTypeSymbol type, int number, int place, ISymbol member)
    {
        WriteExtern(externs, $"A{number}_{place}", type, member);
        return $"A{number}_{place}(t)";
    }

    private string Generic(INamedTypeSymbol owner, ISymbol member)
    {
        var definition = owner.OriginalDefinition;
        var name = $"{member.Name}_";
        if (!_containers.TryGetValue(definition, out var container))
        {
            var parameters = string.Join(", ", definition.TypeParameters.Select(one => one.Name));
            container = (
                $"G{_containers.Count}",
                new StringBuilder(
                    $"static class G{_containers.Count}<{parameters}>{string.Concat(definition.TypeParameters.Select(Constraints))}\n{{\n"
                )
            );
            _containers[definition] = container;
        }
        // A second closed form of the same class finds its accessor already written. The space and
        // the parenthesis make the whole name match, so "Id_" isn't found in "GridId_(". The
        // member is taken from the open definition, so that its type is written as `T` and not as
        // `int`.
        if (!container.Body.ToString().Contains($" {name}("))
            WriteExtern(container.Body, name, definition, definition.GetMembers(member.Name).First());
        return $"{container.Name}<{string.Join(", ", owner.TypeArguments.Select(AuthoredTypes.Text))}>.{name}(t)";
    }

    private static void WriteExtern(StringBuilder source, string name, INamedTypeSymbol owner, ISymbol member)
    {
        // Never null here: a property that isn't open only gets past MemberType if it has a
        // backing field.
        var field = member as IFieldSymbol ?? StoreOf((IPropertySymbol)member)!;
        source.Append(
            $"    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = \"{field.MetadataName}\")] internal static extern ref {AuthoredTypes.Text(field.Type)} {name}({AuthoredTypes.Text(owner)} t);\n"
        );
    }

    private string Creation(StringBuilder externs, INamedTypeSymbol type, int number)
    {
        // With "null" the generated method returns null when asked for a new object.
        if (type.IsAbstract || type.InstanceConstructors.FirstOrDefault(one => one.Parameters.IsEmpty) is not { } constructor)
            return "null";
        var mustSet = false;
        // A required member anywhere in the chain forbids a plain `new T()` without an
        // initializer. The constructor accessor isn't bound by that rule, and also reaches a
        // private constructor.
        for (var one = type; one is not null; one = one.BaseType)
            mustSet |= one.GetMembers().Any(member => member is IFieldSymbol { IsRequired: true } or IPropertySymbol { IsRequired: true });
        if (!mustSet && authored.IsReachable(constructor))
            return $"new {AuthoredTypes.Text(type)}()";
        externs.Append($"    [UnsafeAccessor(UnsafeAccessorKind.Constructor)] static extern {AuthoredTypes.Text(type)} New{number}();\n");
        return $"New{number}()";
    }

    /// <summary>
    /// The helper passes its type parameters on to the class, so it must repeat the class's
    /// constraints or it won't compile.
    /// </summary>
    private static string Constraints(ITypeParameterSymbol parameter)
    {
        var all = new List<string>();
        if (parameter.HasReferenceTypeConstraint)
            all.Add("class");
        // Unmanaged is tested first because it implies struct, and C# doesn't allow both together.
        if (parameter.HasUnmanagedTypeConstraint)
            all.Add("unmanaged");
        else if (parameter.HasValueTypeConstraint)
            all.Add("struct");
        if (parameter.HasNotNullConstraint)
            all.Add("notnull");
        all.AddRange(parameter.ConstraintTypes.Select(AuthoredTypes.Text));
        // C# wants `new()` after the other constraints here.
        if (parameter.HasConstructorConstraint)
            all.Add("new()");
        return all.Count == 0 ? "" : $" where {parameter.Name} : {string.Join(", ", all)}";
    }
}
