using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// How far the view may go. The view point always stays within; where a hand pulls it farther, the picture gives way a little and comes
/// back when the hand lets go.
/// </summary>
public sealed partial class CameraManager
{
    /// <summary>Units that are seen beyond the edge of the world at most, if the view is not larger than the world.</summary>
    public const float OpenSea = 400;

    // In heights of the view: no pull moves the picture farther than this.
    private const float MostGive = 0.15f;

    // How hard a border draws back: a third of a pull is left after the inverse, in seconds.
    private const float BorderPull = 9;

    // In heights of the view: a smaller pull is over.
    private const float LeastPull = 0.0005f;

    // How far beyond the limits the hand has come.
    private Vector2 _pull;

    // Follows the hand at first and less and less farther out.
    private Vector2 Give
    {
        get
        {
            if (_pull == Vector2.Zero)
                return Vector2.Zero;
            var most = MostGive * SeenHeight;
            return _pull * (most / (most + _pull.Length()));
        }
    }

    private float SeenHeight => 2 * DistanceFromViewPoint * MathF.Tan(FOV * MathF.PI / 360);

    private void MoveWithin(Vector2 shift)
    {
        var from = ViewPointOnField;
        SetViewPointOnField(from + shift);
        // What the game itself has shown beyond the limits may stay, but is not left any farther.
        var free = WorldBounds;
        _viewPoint = Vector2.Clamp(from + shift, Vector2.Min(free.Min, from), Vector2.Max(free.Max, from));
    }

    // The way back first takes up what the hand has pulled too far.
    private void PullWithin(Vector2 shift)
    {
        var wanted = ViewPointOnField + _pull + shift;
        MoveWithin(_pull + shift);
        _pull = wanted - _viewPoint;
    }

    private void DrawBack()
    {
        if (_pull == Vector2.Zero || NewInputManager.Instance.IsPanning)
            return;
        _pull *= MathF.Exp(-BorderPull * TimeUtil.UnscaledDeltaTime);
        if (_pull.Length() < LeastPull * SeenHeight)
            _pull = Vector2.Zero;
    }

    // Where a flight or the way out ends. The player can still pan on to the edge of the world.
    private Vector2 HoldWithin(Vector2 point, float distance)
    {
        var free = PlacesToLookAt(distance);
        return Vector2.Clamp(point, free.Min, free.Max);
    }

    // Where a zoom ends. The way in does not pull the view back from where the player has panned it.
    private Vector2 HoldZoomWithin(Vector2 point, float distance, bool isWayIn)
    {
        if (!isWayIn)
            return HoldWithin(point, distance);
        var (free, from) = (PlacesToLookAt(distance), ViewPointOnField);
        return Vector2.Clamp(point, Vector2.Min(free.Min, from), Vector2.Max(free.Max, from));
    }

    // From near, the world can be looked at up to its last corner; from far, it fills the view as well as it can.
    private Area PlacesToLookAt(float distance)
    {
        var seen = distance * MathF.Tan(FOV * MathF.PI / 360) * new Vector2(Screen.Size.X / Screen.Size.Y, 1);
        return Area.Around(
            WorldBounds.Centre,
            Vector2.Clamp(WorldBounds.Size - 2 * (seen - new Vector2(Shore)), Vector2.Zero, WorldBounds.Size)
        );
    }
}
