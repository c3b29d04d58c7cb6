namespace Engine;

/// <summary>
/// Marks a member that every template must set: `cook` refuses a template or scene with a component that leaves it out. In settings and
/// `[Inline]` objects, nothing checks it.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class RequiredAttribute : Attribute;

/// <summary>
/// Marks a list that fills itself with all components of its item type that the template has at or below the list's own component, inactive
/// ones too.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class BelowAttribute : Attribute;

/// <summary>
/// Marks a class or interface whose objects can be written inside a member, in a template, a scene or a settings file. It holds for all
/// derived classes, too.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Interface)]
public sealed class InlineAttribute : Attribute;

/// <summary>
/// Marks a string that must be a row's key in the design table `table`; "Text" stands for all tables of texts. `cook` reports unknown keys
/// in content files, in arguments for a marked parameter, and in what a marked property returns.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Parameter)]
public sealed class RowOfAttribute(string table) : Attribute
{
    public string Table { get; } = table;
}
