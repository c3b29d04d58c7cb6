namespace Engine;

/// <summary>Sorts the frame hooks of a component class: lower first, 0 unless stated, equal ones by creation.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class FrameOrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}
