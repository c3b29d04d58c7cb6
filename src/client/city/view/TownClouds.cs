using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Large clouds that draw together over a city while it and its picture on the map take each other's place, and drift apart again.</summary>
public sealed class TownClouds : Component
{
    // In the town's width: so far away each begins, and how much smaller. One sets off after another.
    private const float Aside = 0.75f;
    private const float Smaller = 0.3f;
    private const float Lag = 0.3f;

    // Of its way, a cloud needs this part to become solid; the mist below needs the last part of all.
    private const float Condensing = 0.75f;
    private const float Misting = 0.5f;

    // In the town's width: how far each drifts to and fro, and turns of that in ten seconds.
    private const float Drift = 0.035f;
    private const float Turns = 2;

    private static readonly Color MistColor = Color.Parse("#dce5f7");

    private readonly List<(WorldSprite Cloud, Vector3 Place, Vector3 Way)> _clouds = [];

    /// <summary>Closes the gaps between them, and ends softly around them.</summary>
    [Required]
    private WorldSprite _mist = null!;

    /// <summary>In its place where closed clouds fill the screen: nothing below is painted then.</summary>
    [Required]
    private WorldVeil _lid = null!;

    /// <summary>They can be drawn now.</summary>
    public bool AreThere => _clouds.TrueForAll(static one => one.Cloud.Sprite is { IsThere: true });

    /// <summary>From 0, when nothing is seen of them, to 1, when nothing is seen of the city.</summary>
    public void Cover(float part, bool fillsView = false)
    {
        Owner.Active = part > 0;
        _lid.Owner.Active = part == 1 && fillsView;
        _mist.Owner.Active = !_lid.Owner.Active;
        _lid.Lower = _lid.Upper = MistColor * Color.Mix(Color.White, _mist.ByNight, WorldView.Current.Night);
        _mist.Alpha = Ease((part - 1 + Misting) / Misting);
        for (var i = 0; i < _clouds.Count; i++)
        {
            var (cloud, place, way) = _clouds[i];
            // Neighbours do not move together.
            var late = Lag * (i * 3 % _clouds.Count) / _clouds.Count;
            var own = (part - late) / (1 - Lag);
            var left = 1 - Ease(own);
            cloud.Alpha = Ease(own / Condensing);
            var drift = Drift * (float)Math.Sin(GameClock.RealTime * Turns * Math.Tau / 10 + 2 * i);
            cloud.Owner.LocalPosition = place + way * (Aside * left) + new Vector3(drift, 0, 0);
            cloud.Owner.LocalScale = new Vector3(1 - Smaller * left, 1 - Smaller * left, 1);
        }
    }

    protected override void OnCreated()
    {
        foreach (var cloud in Owner.FindAllBelow<WorldSprite>())
        {
            if (cloud == _mist)
                continue;
            var place = cloud.Owner.LocalPosition;
            // Those in the middle part to both sides too.
            var way = Vector3.Normalize(place + new Vector3(_clouds.Count % 2 == 0 ? 0.1f : -0.1f, 0, 0));
            _clouds.Add((cloud, place, way));
        }
        Cover(0);
    }

    private static float Ease(float part)
    {
        var within = Math.Clamp(part, 0, 1);
        return within * within * (3 - 2 * within);
    }
}
