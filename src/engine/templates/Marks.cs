namespace Engine;

/// `cook` refuses a template that leaves this member out.
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class RequiredAttribute : Attribute;

/// On a list: filled with everything of its class that the template has at or below the component, inactive ones too, once each.
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class BelowAttribute : Attribute;

/// On a class or interface: objects of it, and of all classes below it, can stand inside a member of a template, a scene or a settings file.
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Interface)]
public sealed class InlineAttribute : Attribute;

/// On a text: the key of a row in that design table, or of a text when the table is "Text". `cook` refuses one that is not there,
/// in a content file as in the code: on a parameter it looks at the texts of all calls.
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Parameter)]
public sealed class RowOfAttribute(string table) : Attribute
{
    public string Table { get; } = table;
}
