using System.Numerics;

namespace Verdanth;

/// Something on the map that lines, rings and tags can point to, and that can be held and dropped.
public interface IInputVisualizableProxy
{
    /// Equal numbers are the same object.
    long GetIdentification() => long.MinValue;

    Vector2 GetWorldPosition();

    /// Where rings around it and lines to it lie; a negative radius shows no ring.
    float GetVisualRadius() => 0;

    /// How high above its place a tag stands.
    float GetIndicatorOffsetY() => GetVisualRadius();

    /// Once selected, a drag may begin on it.
    bool CanGrab => true;

    /// A finger holds it; `OnReleaseGrab` comes when it does no longer, also after a long press that held nothing.
    void OnGrab() { }
    void OnReleaseGrab() { }

    /// Held, it looks for a target to be dropped on; at the screen's edge it moves the map.
    bool IsDroppable => false;

    /// It was let go over open ground.
    void OnDropTo(Vector2 worldPosition) { }

    /// Held and not droppable, it follows the finger by `OnMove`.
    bool IsMovableAtGrabbed => false;

    /// The finger is over that place, and has moved by so many pixels.
    void OnMove(Vector2 worldPosition, Vector2 deltaScreen) { }

    /// While nothing lies under the finger, the way to the finger is shown.
    bool ShowPathPreviewWhenDropTargetNull => true;

    /// After a while of dragging, a toast says how to give up.
    bool ShowGrabCancelNotifier => true;
}

/// Something on the map that can be touched: map objects, the fog, buildings. Everything that fingers do to it arrives here, and nowhere else. The answers given here are those of an ordinary thing that can be tapped.
public interface IInputProcessable : IInputVisualizableProxy
{
    /// Troops are held, chosen in numbers and sent; the others stand.
    bool IsTroop => false;

    /// Takes part in touches at all.
    bool IsSelectCandidatable => true;

    /// Selected, it stays the one that is meant when things lie on top of one another; otherwise each touch takes the next.
    bool IsIgnoreSelectRotation => false;

    /// Touched again while selected, it is let go; otherwise it is selected anew.
    bool IsCancelSelectionOnDblTouch => true;

    /// A second touch right after the first selects all that `GetTroopsToSelectWith` names.
    bool CanDblTouch => false;
    IReadOnlyList<IInputProcessable> GetTroopsToSelectWith() => [];

    /// A finger holds it as soon as it touches it, or after half a second.
    bool IsGrabbableAtBeginTouch => false;
    bool IsGrabbableAtLongpressed => false;

    /// The half second has begun.
    void OnPrepareGrab() { }

    /// Selects it. The point of the screen tells areas such as the fog which part is meant. Answers who took the selection: a troop inside a city hands it on.
    IInputProcessable? OnSelect2(Vector2 screenPoint);

    /// May come twice.
    void OnDeselect() { }

    /// Would take what is held. It may still be dropped here: `OnDrop` decides what comes of it.
    bool IsDropTargetable(IReadOnlyList<IInputProcessable> grab) => !grab.Contains(this);

    /// What is held hangs over it, told with each move; and it has gone.
    void OnDroppingTargetIn(IReadOnlyList<IInputVisualizableProxy> grab) { }
    void OnDroppingTargetOut() { }

    bool OnDrop(IReadOnlyList<IInputVisualizableProxy> grab) => false;
}

/// A component through which touches find a pickable thing: any object with an `AreaShape` around what can be touched and one of these.
public interface IInputReceiver
{
    /// Where several lie under a finger, the lowest is meant. Map objects answer the square of their distance.
    float GetPickPriority(Vector2 fieldPoint);

    bool IsInteractable(Vector2 screenPoint) => true;

    IInputProcessable? CreateProxy();
}

/// Stands for the finger while something is dragged: the end of lines that have no target.
public sealed class FieldInputGrabbableProxy : IInputVisualizableProxy
{
    private Vector2 _position;

    public void UpdatePosition(Vector2 position) => _position = position;

    public Vector2 GetWorldPosition() => _position;

    public float GetIndicatorOffsetY() => 3;
}
