/*
 * Reads a component class's frame order and overridden frame hooks by reflection; the `Component`
 * constructor fetches the cached result through `Of`, so instances of a class share it.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>What the frame loop needs to know of a component class, looked up once for each class.</summary>
internal sealed class ComponentKind
{
    private static readonly ConcurrentDictionary<Type, ComponentKind> Known = new();

    public readonly int Order;
    public readonly bool HasFirstFrame,
        HasFrame,
        HasLateFrame;

    private ComponentKind(Type type)
    {
        Order = type.GetCustomAttribute<FrameOrderAttribute>()?.Order ?? 0;
        HasFirstFrame = Overrides(type, nameof(Component.OnFirstFrame));
        HasFrame = Overrides(type, nameof(Component.OnFrame));
        HasLateFrame = Overrides(type, nameof(Component.OnLateFrame));
    }

    public static ComponentKind Of(Type component) => Known.GetOrAdd(component, static type => new ComponentKind(type));

    /// <summary>
    /// `GetMethod` finds the most derived version of the hook, so an override inherited from an
    /// intermediate class counts too; only an untouched hook is still declared by `Component`.
    /// </summary>
    private static bool Overrides(Type type, string hook) =>
        type.GetMethod(hook, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, Type.EmptyTypes)!.DeclaringType
        != typeof(Component);
}
