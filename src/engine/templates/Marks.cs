namespace Engine;

/// <summary>`cook` refuses a template that leaves this member out.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class RequiredAttribute : Attribute;

/// <summary>
/// On a list: filled with everything of its class that the template has at or below the component, inactive ones too, once each.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class BelowAttribute : Attribute;

/// <summary>
/// On a class or interface: objects of it, and of all classes below it, can stand inside a member of a template, a scene or a settings
/// file.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Interface)]
public sealed class InlineAttribute : Attribute;

/// <summary>
/// On a text: the key of a row in that design table, or of a text when the table is "Text". `cook` refuses one that is not there,
/// in a content file as in the code: on a parameter it looks at the texts of all calls, on a property at those that it returns.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Parameter)]
public sealed class RowOfAttribute(string table) : Attribute
{
    public string Table { get; } = table;
}
