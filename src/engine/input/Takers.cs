using System.Numerics;

namespace Engine;

/// <summary>
/// A component that a finger can press. `OnUp` is called wherever the finger is by then, and also when the finger begins to drag another
/// object.
/// </summary>
public interface ITakesPress
{
    void OnDown(Finger finger);
    void OnUp(Finger finger);
}

/// <summary>A component that is clicked: down and up on the same object, without a drag between.</summary>
public interface ITakesClick
{
    void OnClick(Finger finger);
}

/// <summary>A component that can be dragged, even when the finger went down on something in it that can be pressed.</summary>
public interface ITakesDrag
{
    /// <summary>Called when a finger goes down, which may become a drag.</summary>
    void OnPossibleDrag(Finger finger) { }

    void OnBeginDrag(Finger finger);
    void OnDrag(Finger finger);
    void OnEndDrag(Finger finger);
}

/// <summary>A component that the wheel moves. Amounts are turns of the wheel, x to the right and y away from the player.</summary>
public interface ITakesWheel
{
    void OnWheel(Vector2 amount);
}

/// <summary>A turn of the wheel that no component has taken.</summary>
public readonly record struct WheelTurn(Vector2 Point, Vector2 Amount, bool IsOverUi);
