using System.Numerics;

namespace Verdanth;

/// <summary>
/// One particle effect of a building that alliances fight for: a crack in the ground, a pass or the sanctuary. If the effect has a path,
/// the source of its particles flies along the path at a steady speed.
/// </summary>
public sealed class CrackEffect : Component
{
    private readonly TweenSlot _flight = new();

    [Required]
    private Emitter _emitter;

    // The points of the path along which the source of the particles flies. The path begins at this object.
    private List<SceneObject> pathList = [];
    private float _flownDistance;

    /// <summary>Ends a loop that began when the effect was shown. From then on the effect plays only once at a time.</summary>
    public void EndLoop()
    {
        _emitter.Loop = false;
        _emitter.Stop(clear: true);
    }

    public void PlayEffect()
    {
        if (pathList.Count > 0)
        {
            FlyTo(0);
            _flight.Start(() => Tween.Float(Shown, () => _flownDistance, FlyTo, Length(), _emitter.Duration)).Ease(Ease.Linear);
        }
        _emitter.Play();
    }

    private float Length()
    {
        var (length, from) = (0f, Vector3.Zero);
        foreach (var spot in pathList)
        {
            length += Vector3.Distance(from, spot.LocalPosition);
            from = spot.LocalPosition;
        }
        return length;
    }

    private void FlyTo(float distance)
    {
        _flownDistance = distance;
        var place = Vector3.Zero;
        foreach (var spot in pathList)
        {
            var leg = spot.LocalPosition - place;
            var step = MathF.Min(distance, leg.Length());
            place += Geometry.Direction(leg) * step;
            distance -= step;
        }
        _emitter.Owner.LocalPosition = place;
    }
}
