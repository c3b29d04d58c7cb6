using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>The part of a floating piece that moves towards what its target deals with, or away from that.</summary>
public partial class UIFloatingBase
{
    private static readonly AreaShape?[] Shapes = new AreaShape?[16];

    // Where it goes when its own place is taken: so far around its target, in degrees.
    private static readonly int[] Turns = [0, 40, -40, 75, -75, 110, -110];

    public enum EFloatingMoveDirectionType : byte
    {
        None,
        Default,
        Reverse,
    }

    private EFloatingMoveDirectionType _directionType;
    private SceneObject? _directionMoveContent;

    /// <summary>Where that part rests, and how far it goes.</summary>
    private Vector2 _defaultPosition;
    private float _directionPositionDistance;

    /// <summary>It glides there, the faster the higher the speed.</summary>
    private bool _enableLerp;
    private float _lerpSpeed;

    /// <summary>Drawn from the middle to that part.</summary>
    private SceneObject? _followLine;

    /// <summary>False while that part stays where it rests.</summary>
    protected virtual bool StepsAside => true;

    private void MoveDirection()
    {
        if (_directionType == EFloatingMoveDirectionType.None || _directionMoveContent is null || Target is not { } target)
            return;
        var other = StepsAside ? target.GetDirectionTarget() : null;
        var way = other is null
            ? default
            : UIManager.Instance.GameWorldPositionToScreenPoint(new Vector3(other.GetWorldPosition(), 0))
                - UIManager.Instance.GameWorldPositionToScreenPoint(_latestTargetPosition);
        var wanted = _defaultPosition;
        if (way.LengthSquared() > 1e-10f)
            wanted = FindFreePlace(Vector2.Normalize(way) * _directionPositionDistance);
        wanted = MakeRoom(wanted);
        var rect = _directionMoveContent.MakeRect();
        rect.Offset = _enableLerp ? Vector2.Lerp(rect.Offset, wanted, Math.Clamp(TimeUtil.DeltaTime * _lerpSpeed, 0, 1)) : wanted;
        if (_followLine is null)
            return;
        _followLine.Active = StepsAside && (other is not null || target.IsInBattle());
        _followLine.MakeRect().Size = _followLine.MakeRect().Size with { Y = rect.Offset.Length() };
        _followLine.LocalAngles = new Vector3(0, 0, float.RadiansToDegrees(MathF.Atan2(rect.Offset.Y, rect.Offset.X)) - 90);
    }

    /// <summary>Where that part goes instead when others of its kind are in its way.</summary>
    protected virtual Vector2 MakeRoom(Vector2 wanted) => wanted;

    // It leaves the cities free beside which its target fights: there it would seem to be theirs.
    private Vector2 FindFreePlace(Vector2 ahead)
    {
        var wanted = _directionType == EFloatingMoveDirectionType.Reverse ? -ahead : ahead;
        foreach (var degrees in Turns)
        {
            var place = Vector2.Transform(wanted, Matrix3x2.CreateRotation(float.DegreesToRadians(degrees)));
            if (!IsOnCity(place))
                return place;
        }
        return IsOnCity(_defaultPosition) ? -_defaultPosition : _defaultPosition;
    }

    private bool IsOnCity(Vector2 place)
    {
        if (Lens.Main is not { } lens)
            return false;
        var point = lens.ToScreen(_latestTargetPosition) + place * UIManager.Instance.RootCanvas.Scale;
        var isOnCity = false;
        var found = Shapes.AsSpan(0, Areas.ShapesAt(MathUtil.SwizzleXY(lens.GroundPoint(point)), Shapes));
        foreach (var shape in found)
            isOnCity |= shape!.Owner.Find<City>() is { } city && city != Target;
        found.Clear();
        return isOnCity;
    }

    private void ReleaseDirection()
    {
        if (_directionMoveContent.IsAlive())
            _directionMoveContent.MakeRect().Offset = _defaultPosition;
    }
}
