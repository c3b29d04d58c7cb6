using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>One effect of a `CrackEffector`. With a path, its emitter flies along that at an even pace for as long as it throws particles.</summary>
public sealed class CrackEffect : Component
{
    private readonly TweenSlot _flight = new();

    [Required]
    private Emitter _emitter = null!;

    /// <summary>The corners of the way, which begins at this object.</summary>
    private List<SceneObject> pathList = [];
    private float _flown;

    public void PlayEffect()
    {
        _emitter.Loop = false;
        if (pathList.Count > 0)
        {
            FlyTo(0);
            _flight.Start(() => Tween.Float(Shown, () => _flown, FlyTo, Length(), _emitter.Duration)).Ease(Ease.Linear);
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
        _flown = distance;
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
