using System.Numerics;

namespace Verdanth;

/// <summary>An object in the map or the city that fingers can select or pick up, or on which they can drop something.</summary>
public interface IInputProcessable : IInputVisualizableProxy
{
    /// <summary>Whether the object is a troop. Only troops can be selected together and sent.</summary>
    bool IsTroop => false;

    /// <summary>Whether the object counts as ground: what is dropped on it goes to that position, as if no object were there.</summary>
    bool IsGround => false;

    bool IsGrabbableAtBeginTouch() => false;
    bool IsGrabbableAtLongpressed() => false;
    bool IsCancellableSelectionWhenTouchBegin() => true;

    /// <summary>Tells that a finger has been put on the object, or that it has been lifted or moves the map instead.</summary>
    void OnPress(bool isDown) { }

    /// <summary>Tells that a long press on the object has begun.</summary>
    void OnPrepareGrab() { }

    /// <summary>
    /// Selects the object. Returns the object that is selected in the end: a troop that stays in a place selects that place.
    /// </summary>
    IInputProcessable OnSelect2(Vector2 screenPosition) => this;

    void OnDeselect() { }
    void OnDblTouched() { }

    /// <summary>Tells an object that is being placed on the map that the player has tapped this position beside it.</summary>
    void OnCalledTo(Vector2 worldPosition) { }

    /// <summary>Called when a finger holds something over the object that the object would accept.</summary>
    void OnDroppingTargetIn(IReadOnlyList<IInputVisualizableProxy> grab) { }

    void OnDroppingTargetOut() { }
    bool CanDropBy(IReadOnlyList<IInputVisualizableProxy> grab) => !grab.Contains(this);

    /// <summary>Called when something has been dropped on the object.</summary>
    bool OnDrop(IReadOnlyList<IInputVisualizableProxy> grab) => false;

    bool IsDropTargetable(IReadOnlyList<IInputProcessable> grab) => !grab.Contains(this);

    /// <summary>Whether a touch can select the object now.</summary>
    bool IsSelectCandidatable() => true;

    /// <summary>
    /// Whether the object stays selected when it is touched again; otherwise the selection goes on to the next object at that point.
    /// </summary>
    bool IsIgnoreSelectRotation() => false;

    bool IsSelectableAtPinch() => false;
    bool IsCancelSelectionOnDblTouch() => true;
    bool CanSelectAtGrabbed() => false;

    /// <summary>Whether a quick second touch also selects the troops that `GetTroopsToSelectWith` returns.</summary>
    bool CanDblTouch() => false;
    IReadOnlyList<IInputProcessable> GetTroopsToSelectWith() => [];
}
