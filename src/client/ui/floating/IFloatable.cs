using Engine;
using R3;

namespace Verdanth;

/// <summary>Anything in the world that interface can hang over.</summary>
public interface IFloatable
{
    /// <summary>The object that the interface follows; null or destroyed when the target is gone.</summary>
    SceneObject? GetTargetTransform();

    /// <summary>What the interface points at, such as the enemy that this one fights; null for nothing.</summary>
    ICameraFocusable? GetDirectionTarget() => null;

    bool IsInBattle() => false;

    /// <summary>Whether the target is shown; null when it always is.</summary>
    ReadOnlyReactiveProperty<bool>? OnActiveChanged { get; }

    /// <summary>True at the zoom levels where no interface hangs over the target; null when there are no such levels.</summary>
    ReadOnlyReactiveProperty<bool>? UIHideState => null;
}
