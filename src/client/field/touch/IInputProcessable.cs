using System.Numerics;

namespace Verdanth;

/// What a finger can touch on the map: it is selected, picked up, or takes what is dropped on it.
public interface IInputProcessable : IInputVisualizableProxy
{
    /// Troops are held, chosen in numbers and sent; the others stand.
    bool IsTroop => false;

    bool IsGrabbableAtBeginTouch() => false;
    bool IsGrabbableAtLongpressed() => false;
    bool IsCancellableSelectionWhenTouchBegin() => true;

    /// A long press on it has begun.
    void OnPrepareGrab() { }

    /// Selects it. The answer is what took the selection: a troop that stays somewhere hands it to that place.
    IInputProcessable OnSelect2(Vector2 screenPosition) => this;

    void OnDeselect() { }
    void OnDblTouched() { }

    /// What is held hovers over it, and it would take it.
    void OnDroppingTargetIn(IReadOnlyList<IInputVisualizableProxy> grab) { }

    void OnDroppingTargetOut() { }
    bool CanDropBy(IReadOnlyList<IInputVisualizableProxy> grab) => !grab.Contains(this);

    /// What was held is let go over it.
    bool OnDrop(IReadOnlyList<IInputVisualizableProxy> grab) => false;

    bool IsDropTargetable(IReadOnlyList<IInputProcessable> grab) => !grab.Contains(this);

    /// A touch may select it now.
    bool IsSelectCandidatable() => true;

    /// Touched again it stays selected; others give way to what lies below them.
    bool IsIgnoreSelectRotation() => false;

    bool IsSelectableAtPinch() => false;
    bool IsCancelSelectionOnDblTouch() => true;
    bool CanSelectAtGrabbed() => false;

    /// A quick second touch selects all that `GetTroopsToSelectWith` names.
    bool CanDblTouch() => false;
    IReadOnlyList<IInputProcessable> GetTroopsToSelectWith() => [];
}
