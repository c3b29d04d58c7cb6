using R3;

namespace Verdanth;

/// <summary>Anything in the world that a name tag, a bar or a balloon can hang over.</summary>
public interface IFloatable
{
    /// <summary>Returns the scene object over which the name tag or bar hangs; null or destroyed when that is gone.</summary>
    SceneObject? GetTargetTransform();

    /// <summary>Returns the object that this one fights; null for none.</summary>
    ICameraFocusable? GetDirectionTarget() => null;

    bool IsInBattle() => false;

    /// <summary>Whether the target is shown; null when it always is.</summary>
    ReadOnlyReactiveProperty<bool>? OnActiveChanged { get; }

    /// <summary>
    /// True while nothing may hang over the target: at some zoom levels, or while clouds hide the city. Null when that never happens.
    /// </summary>
    ReadOnlyReactiveProperty<bool>? UIHideState => null;
}
