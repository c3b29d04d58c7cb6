using Engine;
using R3;

namespace Verdanth;

/// Anything in the world that interface can hang over.
public interface IFloatable
{
    /// What the interface follows; null or dead when there is nothing any more.
    SceneObject? GetTargetTransform();

    /// What the interface points at: for instance the one that this one fights.
    ICameraFocusable? GetDirectionTarget() => null;

    bool IsInBattle() => false;

    /// Null when it is always shown.
    ReadOnlyReactiveProperty<bool>? OnActiveChanged { get; }

    /// Holds at the zoom levels where nothing hangs over it; null when there are none.
    ReadOnlyReactiveProperty<bool>? UIHideState => null;
}
