using System.Numerics;

namespace Engine;

/// <summary>What the mouse looks like.</summary>
public enum PointerShape
{
    Arrow,

    /// <summary>Here something can be pressed.</summary>
    Hand,

    /// <summary>Here something can be written.</summary>
    Text,
}

/// <summary>A component that answers to the mouse before it is pressed.</summary>
public interface ITakesHover
{
    /// <summary>What the mouse becomes over it.</summary>
    PointerShape Shape => PointerShape.Hand;

    /// <summary>The mouse came over it with no button down, or has left it.</summary>
    void OnHover(bool isOver) { }
}

/// <summary>Tells components that the mouse is over them. A finger on a touch screen never is.</summary>
internal sealed class Hover
{
    // Windows also open and close under a mouse that rests.
    private const int RestingFrames = 8;

    private Vector2? _first,
        _point;
    private bool _hasMoved;
    private SceneObject? _over;
    private PointerShape _shape;

    public void MoveTo(Vector2 point)
    {
        // Where the mouse was when the game began says nothing yet.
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
