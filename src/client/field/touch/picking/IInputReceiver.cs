using System.Numerics;

namespace Verdanth;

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

    public long GetIdentification() => long.MinValue;
    public Vector2 GetWorldPosition() => _position;
    public float GetVisualRadius() => 0;

    public float GetIndicatorOffsetY() => 3;
}
