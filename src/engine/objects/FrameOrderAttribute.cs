namespace Engine;

/// <summary>
/// The order in which the frame hooks of a component class are called: lower numbers first, and by age when they are equal. Without the
/// attribute it is 0.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class FrameOrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}
