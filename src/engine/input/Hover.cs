using System.Numerics;

namespace Engine;

/// <summary>The shape of the mouse pointer.</summary>
public enum PointerShape
{
    Arrow,

    /// <summary>The pointer over something that can be pressed.</summary>
    Hand,

    /// <summary>The pointer over something that can be written in.</summary>
    Text,
}

/// <summary>A component that reacts when the mouse is over it, before any button is pressed.</summary>
public interface ITakesHover
{
    /// <summary>The pointer's shape over the component.</summary>
    PointerShape Shape => PointerShape.Hand;

    /// <summary>Called when the mouse comes over the component with no button down, or has left it.</summary>
    void OnHover(bool isOver) { }
}

/// <summary>Tells components when the mouse is over them, while no button is down.</summary>
internal sealed class Hover
{
    // The number of frames between two looks at what is under a mouse that rests: windows open and close there, too.
    private const int RestingFrames = 8;

    private Vector2? _first,
        _point;
    private bool _hasMoved;
    private SceneObject? _over;
    private PointerShape _shape;

    public void MoveTo(Vector2 point)
    {
        // The mouse counts only once it has moved: where it was when the game began says nothing.
        _first ??= point;
        if (point == _first && _point is null)
            return;
        _hasMoved |= point != _point;
        _point = point;
    }

    public void Look(bool isPressing)
    {
        if (_point is not { } point || isPressing || !_hasMoved && GameClock.Frame % RestingFrames != 0)
            return;
        _hasMoved = false;
        var over = Deliver.TakerOf<ITakesHover>(Hits.First(point)?.Object);
        if (over != _over)
        {
            Tell(_over, false);
            Tell(over, true);
            _over = over;
        }
        var shape = over is null ? PointerShape.Arrow : ShapeOver(over);
        if (shape == _shape)
            return;
        _shape = shape;
        Runtime.Current.Host.SetPointer(shape);
    }

    private static PointerShape ShapeOver(SceneObject over)
    {
        foreach (var component in over.Components)
            if (component is ITakesHover taker && taker.Shape != PointerShape.Arrow)
                return taker.Shape;
        return PointerShape.Arrow;
    }

    private static void Tell(SceneObject? over, bool isOver)
    {
        if (!over.IsAlive())
            return;
        foreach (var component in over.Components)
            if (component is ITakesHover taker)
                taker.OnHover(isOver);
    }
}
