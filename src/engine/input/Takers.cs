using System.Numerics;

namespace Engine;

/// A component that fingers press. It hears the up wherever the finger is by then.
public interface ITakesPress
{
    void OnDown(Finger finger);
    void OnUp(Finger finger);
}

/// A component that is clicked: down and up on the same object, without a drag between.
public interface ITakesClick
{
    void OnClick(Finger finger);
}

/// A component that is dragged, although something on it may have been pressed.
public interface ITakesDrag
{
    /// The finger went down, and may begin to drag.
    void OnPossibleDrag(Finger finger) { }

    void OnBeginDrag(Finger finger);
    void OnDrag(Finger finger);
    void OnEndDrag(Finger finger);
}

/// A component that the wheel moves; amounts are turns to the right and away from the player.
public interface ITakesWheel
{
    void OnWheel(Vector2 amount);
}

/// A turn of the wheel that no component took.
public readonly record struct WheelTurn(Vector2 Point, Vector2 Amount, bool IsOverUi);
