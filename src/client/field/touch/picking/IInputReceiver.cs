using System.Numerics;

namespace Verdanth;

/// <summary>
/// A component through which touches find a pickable thing: any object with an `AreaShape` around what can be touched and one of these.
/// </summary>
public interface IInputReceiver
{
    /// <summary>Where several lie under a finger, the lowest is meant. Map objects answer the square of their distance.</summary>
    float GetPickPriority(Vector2 fieldPoint);

    bool IsInteractable(Vector2 screenPoint) => true;

    IInputProcessable? CreateProxy();
}

/// <summary>Stands for the finger while something is dragged: the end of lines that have no target.</summary>
public sealed class FieldInputGrabbableProxy : IInputVisualizableProxy
{
    private Vector2 _position;

    public void UpdatePosition(Vector2 position) => _position = position;

    public long GetIdentification() => long.MinValue;

    public Vector2 GetWorldPosition() => _position;

    public float GetVisualRadius() => 0;

    public float GetIndicatorOffsetY() => 3;
}
