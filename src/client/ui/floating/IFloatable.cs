using Engine;
using R3;

namespace Verdanth;

/// Anything that interface can hang over.
public interface IFloatable
{
    /// What the interface follows; null or dead when there is nothing any more.
    SceneObject? GetTargetTransform();

    /// Null when it is always shown.
    ReadOnlyReactiveProperty<bool>? OnActiveChanged { get; }

    bool IsInBattle() => false;
}
