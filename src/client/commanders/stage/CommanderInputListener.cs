using System.Numerics;

namespace Verdanth;

/// <summary>The area of the stage in which a drag turns the commander's figure, and a tap makes it gesture.</summary>
public sealed class CommanderInputListener : Component, ITakesClick, ITakesDrag
{
    /// <summary>Raised when a dragging finger moves, with its movement in canvas units.</summary>
    public Signal<Vector2> OnDrag { get; } = new();
    public Signal OnDragEnded { get; } = new();
    public Signal OnClick { get; } = new();

    void ITakesClick.OnClick(Finger finger) => OnClick.Raise();

    void ITakesDrag.OnBeginDrag(Finger finger) { }

    void ITakesDrag.OnDrag(Finger finger) => OnDrag.Raise(finger.Delta / UIManager.Instance.RootCanvas.Scale);

    void ITakesDrag.OnEndDrag(Finger finger) => OnDragEnded.Raise();
}
