using System.Numerics;

namespace Verdanth;

/// <summary>
/// Keeps the view point, which is the position on the ground at which the camera looks, within the field's limits. When the player drags
/// the map beyond them, the map follows only a little, and springs back when the finger lets go.
/// </summary>
public sealed partial class CameraManager
{
    /// <summary>
    /// Map units of sea beyond the world's edge that are in view at most after a zoom outwards, unless the view is larger than the world.
    /// The player can drag the map farther.
    /// </summary>
    public const float OpenSea = 400;

    // The farthest that a drag moves the map beyond the limits, as a fraction of the screen's height.
    private const float MaxOvershoot = 0.15f;

    // How fast the map springs back after a drag beyond the limits. After 1 / `SpringBackRate` seconds, a third of the way back is left.
    private const float SpringBackRate = 9;

    // If the map is shifted beyond the limits by less than this part of the screen's height, it counts as not shifted.
    private const float MinOvershoot = 0.0005f;

    // Map units by which the player has dragged the view point beyond the limits.
    private Vector2 _overshoot;

    // Map units by which the map is shown beyond the limits. The farther the finger drags, the less the map follows.
    private Vector2 Give
    {
        get
        {
            if (_overshoot == Vector2.Zero)
                return Vector2.Zero;
            var most = MaxOvershoot * SeenHeight;
            return _overshoot * (most / (most + _overshoot.Length()));
        }
    }

    private float SeenHeight => 2 * DistanceFromViewPoint * MathF.Tan(FOV * MathF.PI / 360);

    private void MoveWithin(Vector2 shift)
    {
        var from = ViewPointOnField;
        SetViewPointOnField(from + shift);
        // The game itself may have placed the view point beyond the limits. The view point may stay there, but the player cannot drag it
        // farther out.
        var free = WorldBounds;
        _viewPoint = Vector2.Clamp(from + shift, Vector2.Min(free.Min, from), Vector2.Max(free.Max, from));
    }

    // Moves the view point within the limits. The part of `shift` that leads beyond them is added to `_overshoot`. A drag back first
    // reduces `_overshoot`.
    private void DragWithin(Vector2 shift)
    {
        var wanted = ViewPointOnField + _overshoot + shift;
        MoveWithin(_overshoot + shift);
        _overshoot = wanted - _viewPoint;
    }

    private void SpringBack()
    {
        if (_overshoot == Vector2.Zero || NewInputManager.Instance.IsPanning)
            return;
        _overshoot *= MathF.Exp(-SpringBackRate * TimeUtil.UnscaledDeltaTime);
        if (_overshoot.Length() < MinOvershoot * SeenHeight)
            _overshoot = Vector2.Zero;
    }

    // Returns the point nearest to `point` in `PlacesToLookAt`, for the end of a zoom outwards or of a glide to an object.
    private Vector2 HoldWithin(Vector2 point, float distance)
    {
        var free = PlacesToLookAt(distance);
        return Vector2.Clamp(point, free.Min, free.Max);
    }

    // Returns the allowed view point for the end of a zoom. Zooming in leaves the view point where the player has panned it, even outside
    // `PlacesToLookAt`.
    private Vector2 HoldZoomWithin(Vector2 point, float distance, bool isWayIn)
    {
        if (!isWayIn)
            return HoldWithin(point, distance);
        var (free, from) = (PlacesToLookAt(distance), ViewPointOnField);
        return Vector2.Clamp(point, Vector2.Min(free.Min, from), Vector2.Max(free.Max, from));
    }

    // Returns the area in which a zoom outwards leaves the view point; the player can still drag it on to the edge of `WorldBounds`. Near
    // the ground the area is the whole world. From far above it is only the world's middle, so that little is seen beyond the world's edge.
    private Area PlacesToLookAt(float distance)
    {
        var seen = distance * MathF.Tan(FOV * MathF.PI / 360) * new Vector2(Screen.Size.X / Screen.Size.Y, 1);
        return Area.Around(
            WorldBounds.Centre,
            Vector2.Clamp(WorldBounds.Size - 2 * (seen - new Vector2(Shore)), Vector2.Zero, WorldBounds.Size)
        );
    }
}
