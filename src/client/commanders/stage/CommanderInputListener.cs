using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>The part of the stage where fingers turn the figure and tap it.</summary>
public sealed class CommanderInputListener : Component, ITakesClick, ITakesDrag
{
    /// <summary>Each step of a drag, in units of the interface.</summary>
    public Signal<Vector2> OnDrag { get; } = new();
    public Signal OnDragEnded { get; } = new();
    public Signal OnClick { get; } = new();

    void ITakesClick.OnClick(Finger finger) => OnClick.Raise();

    void ITakesDrag.OnBeginDrag(Finger finger) { }

    void ITakesDrag.OnDrag(Finger finger) => OnDrag.Raise(finger.Delta / UIManager.Instance.RootCanvas.Scale);

    void ITakesDrag.OnEndDrag(Finger finger) => OnDragEnded.Raise();
}
