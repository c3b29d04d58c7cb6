using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Wisps that draw together over a city while it and its picture on the map take each other's place.</summary>
public sealed class TownClouds : Component
{
    // Of their places: so much farther out the clouds begin, one after another.
    private const float Aside = 0.45f,
        Lag = 0.3f;

    // So much of the city is hidden by each, below its own middle.
    private const float Thickness = 0.95f;

    private readonly List<(WorldSprite Cloud, Vector3 Place)> _clouds = [];

    /// <summary>They can be drawn now.</summary>
    public bool AreThere => _clouds.TrueForAll(static one => one.Cloud.Sprite is { IsThere: true });

    /// <summary>From 0, when nothing is seen of them, to 1, when hardly anything is seen of the city.</summary>
    public void Cover(float part)
    {
        Owner.Active = part > 0;
        for (var i = 0; i < _clouds.Count; i++)
        {
            var (cloud, place) = _clouds[i];
            var own = Math.Clamp((part - Lag * i / _clouds.Count) / (1 - Lag), 0, 1);
            cloud.Alpha = own * Thickness;
            cloud.Owner.LocalPosition = place * (1 + Aside * (1 - own));
        }
    }

    protected override void OnCreated()
    {
        foreach (var cloud in Owner.FindAllBelow<WorldSprite>())
            _clouds.Add((cloud, cloud.Owner.LocalPosition));
        Cover(0);
    }
}
