using System.Numerics;

namespace Engine;

/// <summary>A component that fingers press. It hears the up wherever the finger is by then.</summary>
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

/// <summary>A component that is dragged, although something on it may have been pressed.</summary>
public interface ITakesDrag
{
    /// <summary>The finger went down, and may begin to drag.</summary>
    void OnPossibleDrag(Finger finger) { }

    void OnBeginDrag(Finger finger);
    void OnDrag(Finger finger);
    void OnEndDrag(Finger finger);
}

/// <summary>A component that the wheel moves; amounts are turns to the right and away from the player.</summary>
public interface ITakesWheel
{
    void OnWheel(Vector2 amount);
}

/// <summary>A turn of the wheel that no component took.</summary>
public readonly record struct WheelTurn(Vector2 Point, Vector2 Amount, bool IsOverUi);
