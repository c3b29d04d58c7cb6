using System.Numerics;

namespace Verdanth;

/// <summary>An object that a finger can hold and move on the map. All positions are on the ground, in map units.</summary>
public interface IInputVisualizableProxy
{
    /// <summary>Returns the object's id.</summary>
    long GetIdentification();

    Vector2 GetWorldPosition();

    /// <summary>Returns where the object is drawn, which may be a little beside its own position.</summary>
    Vector2 GetVisualPosition() => GetWorldPosition();

    float GetVisualRadius();

    /// <summary>Whether the object draws a ring of its own while it is selected or held.</summary>
    bool WearsRing => false;

    float GetIndicatorOffsetY() => GetVisualRadius();

    /// <summary>Whether a drag that begins on this object picks it up, once it is selected.</summary>
    bool CanGrab() => true;

    void OnGrab() { }
    void OnReleaseGrab() { }

    /// <summary>Tells that the object was dropped on open ground.</summary>
    void OnDropTo(Vector2 worldPosition) { }

    /// <summary>
    /// Whether the held object can be dropped on other objects. If so, the game looks for a target under the finger, and the map scrolls
    /// when the finger reaches the screen's edge.
    /// </summary>
    bool IsDroppable() => false;

    /// <summary>Whether `OnMove` is called while a finger drags the object. Only matters if `IsDroppable` returns false.</summary>
    bool IsMovableAtGrabbed() => false;

    void OnMove(Vector2 worldPosition, Vector2 deltaScreen) { }

    bool IsReleaseGrabNSelectWhenDrop() => false;
    bool IsReleaseGrabWhenPinchStart() => true;
    bool IsReleaseGrabWhenTargetingByCamera() => true;

    /// <summary>
    /// Whether a badge at the finger shows the distance from the held object while no target is under the finger. The line to the finger is
    /// always shown.
    /// </summary>
    bool ShowPathPreviewWhenDropTargetNull() => true;

    bool ShowGrabCancelNotifier() => true;
}
