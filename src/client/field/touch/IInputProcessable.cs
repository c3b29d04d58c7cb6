using System.Numerics;

namespace Verdanth;

/// <summary>What a finger can touch on the map: it is selected, picked up, or takes what is dropped on it.</summary>
public interface IInputProcessable : IInputVisualizableProxy
{
    /// <summary>Troops are held, chosen in numbers and sent; the others stand.</summary>
    bool IsTroop => false;

    /// <summary>What is dropped on it goes to that place on the ground, as if nothing were there.</summary>
    bool IsGround => false;

    bool IsGrabbableAtBeginTouch() => false;
    bool IsGrabbableAtLongpressed() => false;
    bool IsCancellableSelectionWhenTouchBegin() => true;

    /// <summary>A finger has gone down on it; then it has left, or moves the map.</summary>
    void OnPress(bool isDown) { }

    /// <summary>A long press on it has begun.</summary>
    void OnPrepareGrab() { }

    /// <summary>Selects it. The answer is what took the selection: a troop that stays somewhere hands it to that place.</summary>
    IInputProcessable OnSelect2(Vector2 screenPosition) => this;

    void OnDeselect() { }
    void OnDblTouched() { }

    /// <summary>It is being placed on the map, and the player has tapped this place beside it.</summary>
    void OnCalledTo(Vector2 worldPosition) { }

    /// <summary>What is held hovers over it, and it would take it.</summary>
    void OnDroppingTargetIn(IReadOnlyList<IInputVisualizableProxy> grab) { }

    void OnDroppingTargetOut() { }
    bool CanDropBy(IReadOnlyList<IInputVisualizableProxy> grab) => !grab.Contains(this);

    /// <summary>What was held is let go over it.</summary>
    bool OnDrop(IReadOnlyList<IInputVisualizableProxy> grab) => false;

    bool IsDropTargetable(IReadOnlyList<IInputProcessable> grab) => !grab.Contains(this);

    /// <summary>A touch may select it now.</summary>
    bool IsSelectCandidatable() => true;

    /// <summary>Touched again it stays selected; others give way to what lies below them.</summary>
    bool IsIgnoreSelectRotation() => false;

    bool IsSelectableAtPinch() => false;
    bool IsCancelSelectionOnDblTouch() => true;
    bool CanSelectAtGrabbed() => false;

    /// <summary>A quick second touch selects all that `GetTroopsToSelectWith` names.</summary>
    bool CanDblTouch() => false;
    IReadOnlyList<IInputProcessable> GetTroopsToSelectWith() => [];
}
