using System.Numerics;

namespace Verdanth;

/// <summary>
/// A component that makes an object touchable. An `AreaShape` tells where the object can be touched; it must be on the same object as this
/// component, or on an object below it.
/// </summary>
public interface IInputReceiver
{
    /// <summary>
    /// Returns a number by which one of the objects under a finger is chosen: the object with the lowest number. Most map objects return
    /// the square of their distance from the finger.
    /// </summary>
    float GetPickPriority(Vector2 fieldPoint);

    bool IsInteractable(Vector2 screenPoint) => true;

    IInputProcessable? CreateProxy();
}

/// <summary>The position of a dragging finger. Lines from held objects end here while no target is under the finger.</summary>
public sealed class FieldInputGrabbableProxy : IInputVisualizableProxy
{
    private Vector2 _position;

    public void UpdatePosition(Vector2 position) => _position = position;

    public long GetIdentification() => long.MinValue;

    public Vector2 GetWorldPosition() => _position;

    public float GetVisualRadius() => 0;

    public float GetIndicatorOffsetY() => 3;
}
