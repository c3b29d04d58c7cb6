using System.Numerics;

namespace Verdanth;

/// What a finger can hold on the map: where it is, and how it takes being held, moved and let go. Points are on the ground.
public interface IInputVisualizableProxy
{
    /// Equal ids are the same object.
    long GetIdentification();

    Vector2 GetWorldPosition();
    float GetVisualRadius();
    float GetIndicatorOffsetY() => GetVisualRadius();

    /// A selected object may go with the finger when it begins to pan.
    bool CanGrab() => true;

    void OnGrab() { }
    void OnReleaseGrab() { }

    /// Let go over open ground.
    void OnDropTo(Vector2 worldPosition) { }

    /// While it is held, targets are looked for under the finger, and the map moves at the screen's edge.
    bool IsDroppable() => false;

    /// A held object that is not droppable follows the finger through `OnMove`.
    bool IsMovableAtGrabbed() => false;

    void OnMove(Vector2 worldPosition, Vector2 deltaScreen) { }

    bool IsReleaseGrabNSelectWhenDrop() => false;
    bool IsReleaseGrabWhenPinchStart() => true;
    bool IsReleaseGrabWhenTargetingByCamera() => true;

    /// A path and a distance lead to the finger while nothing is under it.
    bool ShowPathPreviewWhenDropTargetNull() => true;

    bool ShowGrabCancelNotifier() => true;
}
