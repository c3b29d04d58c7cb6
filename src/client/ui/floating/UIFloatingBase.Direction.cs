using System.Numerics;

namespace Verdanth;

/// <summary>Moves `_directionMoveContent`, a part of the floating interface, towards what its target fights, or away from that.</summary>
public partial class UIFloatingBase
{
    private static readonly AreaShape?[] Shapes = new AreaShape?[16];

    // Degrees by which `_directionMoveContent` is moved around the target when it would cover a city.
    private static readonly int[] EvasiveAngles = [0, 40, -40, 75, -75, 110, -110];

    public enum EFloatingMoveDirectionType : byte
    {
        None,
        Default,
        Reverse,
    }

    private EFloatingMoveDirectionType _directionType;
    private SceneObject? _directionMoveContent;

    // Where `_directionMoveContent` is while the target fights nothing, in canvas units.
    private Vector2 _defaultPosition;

    // The distance from the target to `_directionMoveContent` while the target fights, in canvas units.
    private float _directionPositionDistance;

    private bool _enableLerp;

    private float _lerpSpeed;

    // A line from the target to `_directionMoveContent`.
    private SceneObject? _followLine;

    /// <summary>Whether `_directionMoveContent` moves towards or away from the enemy in a fight, or stays at `_defaultPosition`.</summary>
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

    /// <summary>Lets a derived class choose another place for `_directionMoveContent`, such as one beside other portraits.</summary>
    protected virtual Vector2 MakeRoom(Vector2 wanted) => wanted;

    // Returns a place for `_directionMoveContent` where it covers no city but its target. Otherwise it would seem to belong to that city.
    private Vector2 FindFreePlace(Vector2 ahead)
    {
        var wanted = _directionType == EFloatingMoveDirectionType.Reverse ? -ahead : ahead;
        foreach (var degrees in EvasiveAngles)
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
