using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Heaps of cloud that draw together over a city while it and its picture on the map take each other's place, and part again.</summary>
public sealed class TownClouds : Component
{
    // In the town's width: so far away each begins, and how much smaller. One sets off after another.
    private const float Aside = 0.6f,
        Smaller = 0.4f,
        Lag = 0.35f;

    // Of its way, a cloud needs this part to become solid.
    private const float Condensing = 0.45f;

    private readonly List<(WorldSprite Cloud, Vector3 Place, Vector3 Way)> _clouds = [];

    /// <summary>They can be drawn now.</summary>
    public bool AreThere => _clouds.TrueForAll(static one => one.Cloud.Sprite is { IsThere: true });

    /// <summary>From 0, when nothing is seen of them, to 1, when nothing is seen of the city.</summary>
    public void Cover(float part)
    {
        Owner.Active = part > 0;
        for (var i = 0; i < _clouds.Count; i++)
        {
            var (cloud, place, way) = _clouds[i];
            // Neighbours do not move together.
            var late = Lag * (i * 5 % _clouds.Count) / _clouds.Count;
            var own = Math.Clamp((part - late) / (1 - Lag), 0, 1);
            var left = (1 - own) * (1 - own);
            cloud.Alpha = Math.Clamp(own / Condensing, 0, 1);
            cloud.Owner.LocalPosition = place + way * (Aside * left);
            cloud.Owner.LocalScale = new Vector3(1 - Smaller * left, 1 - Smaller * left, 1);
        }
    }

    protected override void OnCreated()
    {
        foreach (var cloud in Owner.FindAllBelow<WorldSprite>())
        {
            var place = cloud.Owner.LocalPosition;
            // Those in the middle part to both sides too.
            var way = Vector3.Normalize(place + new Vector3(_clouds.Count % 2 == 0 ? 0.1f : -0.1f, 0, 0));
            _clouds.Add((cloud, place, way));
        }
        Cover(0);
    }
}
