using System.Numerics;

namespace Verdanth;

/// <summary>An object that a finger can hold and move on the map. All positions are on the ground, in map units.</summary>
public interface IInputVisualizableProxy
{
    /// <summary>The object's id: two proxies with the same id stand for the same object.</summary>
    long GetIdentification();

    Vector2 GetWorldPosition();

    /// <summary>Returns where the object is drawn, which may be a little beside its own position.</summary>
    Vector2 GetVisualPosition() => GetWorldPosition();

    float GetVisualRadius();

    /// <summary>Whether the object draws a ring of its own while it is selected or held.</summary>
    bool WearsRing => false;

    float GetIndicatorOffsetY() => GetVisualRadius();

    /// <summary>Whether a finger that begins to pan takes the selected object along.</summary>
    bool CanGrab() => true;

    void OnGrab() { }
    void OnReleaseGrab() { }

    /// <summary>Tells that the object was dropped on open ground.</summary>
    void OnDropTo(Vector2 worldPosition) { }

    /// <summary>
    /// Whether the held object can be dropped on others. The finger then looks for targets, and the map scrolls at the screen's edge.
    /// </summary>
    bool IsDroppable() => false;

    /// <summary>Whether the held object follows the finger through `OnMove`. Only asked if it is not droppable.</summary>
    bool IsMovableAtGrabbed() => false;

    void OnMove(Vector2 worldPosition, Vector2 deltaScreen) { }

    bool IsReleaseGrabNSelectWhenDrop() => false;
    bool IsReleaseGrabWhenPinchStart() => true;
    bool IsReleaseGrabWhenTargetingByCamera() => true;

    /// <summary>Whether a line and a distance are shown up to the finger while no target is under it.</summary>
    bool ShowPathPreviewWhenDropTargetNull() => true;

    bool ShowGrabCancelNotifier() => true;
}
