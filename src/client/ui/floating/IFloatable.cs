using Engine;
using R3;

namespace Verdanth;

/// <summary>Anything in the world that interface can hang over.</summary>
public interface IFloatable
{
    /// <summary>What the interface follows; null or dead when there is nothing any more.</summary>
    SceneObject? GetTargetTransform();

    /// <summary>What the interface points at: for instance the one that this one fights.</summary>
    ICameraFocusable? GetDirectionTarget() => null;

    bool IsInBattle() => false;

    /// <summary>Null when it is always shown.</summary>
    ReadOnlyReactiveProperty<bool>? OnActiveChanged { get; }

    /// <summary>Holds at the zoom levels where nothing hangs over it; null when there are none.</summary>
    ReadOnlyReactiveProperty<bool>? UIHideState => null;
}
