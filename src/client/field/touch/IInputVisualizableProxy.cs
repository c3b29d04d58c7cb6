using System.Numerics;

namespace Verdanth;

/// <summary>
/// What a finger can hold on the map: where it is, and how it takes being held, moved and let go. Points are on the ground.
/// </summary>
public interface IInputVisualizableProxy
{
    /// <summary>Equal ids are the same object.</summary>
    long GetIdentification();

    Vector2 GetWorldPosition();

    /// <summary>Where it is drawn, which may be a little beside its place.</summary>
    Vector2 GetVisualPosition() => GetWorldPosition();

    float GetVisualRadius();

    /// <summary>It shows by a ring of its own that it is selected or held.</summary>
    bool WearsRing => false;

    float GetIndicatorOffsetY() => GetVisualRadius();

    /// <summary>A selected object may go with the finger when it begins to pan.</summary>
    bool CanGrab() => true;

    void OnGrab() { }
    void OnReleaseGrab() { }

    /// <summary>Let go over open ground.</summary>
    void OnDropTo(Vector2 worldPosition) { }

    /// <summary>While it is held, targets are looked for under the finger, and the map moves at the screen's edge.</summary>
    bool IsDroppable() => false;

    /// <summary>A held object that is not droppable follows the finger through `OnMove`.</summary>
    bool IsMovableAtGrabbed() => false;

    void OnMove(Vector2 worldPosition, Vector2 deltaScreen) { }

    bool IsReleaseGrabNSelectWhenDrop() => false;
    bool IsReleaseGrabWhenPinchStart() => true;
    bool IsReleaseGrabWhenTargetingByCamera() => true;

    /// <summary>A path and a distance lead to the finger while nothing is under it.</summary>
    bool ShowPathPreviewWhenDropTargetNull() => true;

    bool ShowGrabCancelNotifier() => true;
}
