/*
 * Answers questions about type symbols for one compilation, using engine types looked up once. In
 * is the way to get an instance, and its callers must handle null. Has and IsAuthored judge a
 * class that content describes, while CanHold judges the type of a member and calls itself for
 * elements, nullable values and map arguments. Symbols passed in should come from the same
 * compilation, because symbols declared in source do not compare equal across compilations.
 */
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Generators.Templates;

/// <summary>Tells which classes a content file can name, and which types of members it can set.</summary>
internal sealed class AuthoredTypes
{
    private readonly Compilation _compilation;
    private readonly INamedTypeSymbol _component,
        _settings,
        _inline,
        _asset,
        _map,
        _object;

    private AuthoredTypes(Compilation compilation, INamedTypeSymbol component)
    {
        _compilation = compilation;
        _component = component;
        // GetTypeByMetadataName returns null for a missing type. In has checked only
        // Engine.Component, so the others are taken to exist beside it.
        _settings = compilation.GetTypeByMetadataName("Engine.Settings")!;
        _inline = compilation.GetTypeByMetadataName("Engine.InlineAttribute")!;
        _asset = compilation.GetTypeByMetadataName("Engine.IAsset")!;
        _map = compilation.GetTypeByMetadataName("Engine.Map`2")!;
        _object = compilation.GetTypeByMetadataName("Engine.SceneObject")!;
    }

    /// <summary>Returns null for an assembly that does not use the engine.</summary>
    public static AuthoredTypes? In(Compilation compilation) =>
        compilation.GetTypeByMetadataName("Engine.Component") is { } component ? new AuthoredTypes(compilation, component) : null;

    public static string Text(ITypeSymbol type) => type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat);

    public bool IsComponentBase(INamedTypeSymbol type) => SymbolEqualityComparer.Default.Equals(type, _component);

    /// <summary>
    /// Stricter than IsAuthored: an authored class that is generic, static or private within
    /// another class is refused here. An abstract class passes.
    /// </summary>
    public bool Has(INamedTypeSymbol type) =>
        type is { TypeKind: TypeKind.Class, IsStatic: false } && !IsGeneric(type) && IsReachable(type) && IsAuthored(type);

    /// <summary>Whether the class is a component, a settings class, or one that can be a part of these.</summary>
    public bool IsAuthored(INamedTypeSymbol type) => Derives(type, _component) || Derives(type, _settings) || IsInline(type);

    public bool IsReachable(ISymbol symbol) => _compilation.IsSymbolAccessibleWithin(symbol, _compilation.Assembly);

    /// <summary>Whether a content file can set a member of this type.</summary>
    public bool CanHold(ITypeSymbol type)
    {
        if (type is IArrayTypeSymbol { Rank: 1 } array)
            return CanHold(array.ElementType);
        // Type parameters, pointers and arrays of several dimensions end here: int[][] is
        // unwrapped twice above, but int[,] is refused.
        if (type is not INamedTypeSymbol named || !IsReachable(type))
            return false;
        // The range relies on the order of the SpecialType enum: bool, char, the integers of 8 to
        // 64 bits, decimal, float, double and string.
        if (named.TypeKind == TypeKind.Enum || named.SpecialType is >= SpecialType.System_Boolean and <= SpecialType.System_String)
            return true;
        if (named.OriginalDefinition.SpecialType == SpecialType.System_Nullable_T)
            return CanHold(named.TypeArguments[0]);
        var space = named.ContainingNamespace?.ToDisplayString();
        // The namespace settles the answer, so a Dictionary is refused here and does not reach the
        // checks below.
        if (space == "System.Collections.Generic")
            return named.Name is "List" or "IReadOnlyList" && CanHold(named.TypeArguments[0]);
        if (space == "System.Numerics")
            return named.Name is "Vector2" or "Vector3" or "Vector4" or "Quaternion";
        if (IsInline(named) || Derives(named, _component) || Same(named, _object))
            return true;
        if (named.TypeKind == TypeKind.Interface)
            return Same(named.ContainingAssembly, _compilation.Assembly) || Same(named.ContainingAssembly, _component.ContainingAssembly);
        // Original definitions are compared, as Map<string, int> does not equal Map`2. For a class
        // Prices : Map<string, int> the match comes one step up, and both string and int must pass
        // CanHold.
        for (var one = named; one is not null; one = one.BaseType)
            if (Same(one.OriginalDefinition, _map))
                return one.TypeArguments.All(CanHold);
        return named.AllInterfaces.Any(one => Same(one, _asset)) || IsText(named);
    }

    // Whether the type has a `Parse` method, so that a text can stand for its value, as for colours, curves, times and addresses.
    private static bool IsText(INamedTypeSymbol type) =>
        type.GetMembers("Parse")
            .OfType<IMethodSymbol>()
            .Any(method =>
                method is { IsStatic: true, DeclaredAccessibility: Accessibility.Public, Parameters.Length: 1 }
                && method.Parameters[0].Type.SpecialType == SpecialType.System_String
                && Same(method.ReturnType, type)
            );

    /// <summary>
    /// GetAttributes lists only the marks on the type itself, so the base classes are walked here.
    /// AllInterfaces already includes inherited interfaces.
    /// </summary>
    private bool IsInline(INamedTypeSymbol type)
    {
        for (var one = type; one is not null; one = one.BaseType)
            if (IsMarked(one))
                return true;
        return type.AllInterfaces.Any(IsMarked);

        bool IsMarked(INamedTypeSymbol one) => one.GetAttributes().Any(mark => Same(mark.AttributeClass, _inline));
    }

    private static bool IsGeneric(INamedTypeSymbol type) => type.IsGenericType || type.ContainingType is { } outer && IsGeneric(outer);

    /// <summary>
    /// The walk starts at the type itself, so the component class counts as derived from itself.
    /// </summary>
    private static bool Derives(INamedTypeSymbol type, INamedTypeSymbol from)
    {
        for (var one = type; one is not null; one = one.BaseType)
            if (Same(one, from))
                return true;
        return false;
    }

    private static bool Same(ISymbol? a, ISymbol? b) => SymbolEqualityComparer.Default.Equals(a, b);
}
