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

    /// <summary>
    /// Called with true when a finger is put on the object. Called with false when the finger is lifted or begins to drag, or when a second
    /// finger is put down.
    /// </summary>
    void OnPress(bool isDown) { }

    /// <summary>Called when a finger begins a long press on the object.</summary>
    void OnPrepareGrab() { }

    /// <summary>
    /// Selects the object, and returns the object that is selected afterwards. For a troop that stays inside another object, this is the
    /// other object.
    /// </summary>
    IInputProcessable OnSelect2(Vector2 screenPosition) => this;

    void OnDeselect() { }
    void OnDblTouched() { }

    /// <summary>Tells an object that is being placed on the map that the player has tapped this position beside it.</summary>
    void OnCalledTo(Vector2 worldPosition) { }

    /// <summary>Called while a finger holds something over this object, if this object would accept it.</summary>
    void OnDroppingTargetIn(IReadOnlyList<IInputVisualizableProxy> grab) { }

    void OnDroppingTargetOut() { }
    bool CanDropBy(IReadOnlyList<IInputVisualizableProxy> grab) => !grab.Contains(this);

    /// <summary>Called when something has been dropped on the object.</summary>
    bool OnDrop(IReadOnlyList<IInputVisualizableProxy> grab) => false;

    bool IsDropTargetable(IReadOnlyList<IInputProcessable> grab) => !grab.Contains(this);

    /// <summary>Whether a touch can select the object now.</summary>
    bool IsSelectCandidatable() => true;

    /// <summary>
    /// Whether the object stays selected when it is touched again. If not, the touch selects the next object at that point.
    /// </summary>
    bool IsIgnoreSelectRotation() => false;

    bool IsSelectableAtPinch() => false;
    bool IsCancelSelectionOnDblTouch() => true;
    bool CanSelectAtGrabbed() => false;

    /// <summary>Whether a quick second touch also selects the troops that `GetTroopsToSelectWith` returns.</summary>
    bool CanDblTouch() => false;
    IReadOnlyList<IInputProcessable> GetTroopsToSelectWith() => [];
}
