using System.Numerics;

namespace Verdanth;

/// <summary>
/// Large clouds that close over a city while its buildings and the map's picture of it replace each other, and open again afterwards.
/// </summary>
public sealed class TownClouds : Component
{
    // How far from its final position each cloud appears, as a fraction of the width that all clouds cover.
    private const float StartDistance = 0.75f;

    // How much smaller each cloud is when it appears, as a fraction of its full size.
    private const float StartShrinking = 0.3f;

    // When the last cloud appears, as a fraction of the time in which the clouds close.
    private const float LastDelay = 0.3f;

    // A cloud is opaque after this fraction of its movement.
    private const float OpaqueAfter = 0.75f;

    // The mist below the clouds appears in this last fraction of their closing.
    private const float MistPart = 0.5f;

    // How far each cloud drifts to the left and right, as a fraction of the width that all clouds cover.
    private const float DriftDistance = 0.035f;

    // How often each cloud drifts to and fro in ten seconds.
    private const float DriftsInTenSeconds = 2;

    private static readonly Color MistColor = Color.Parse("#dce5f7");

    private readonly List<(WorldSprite Cloud, Vector3 Place, Vector3 Way)> _clouds = [];

    // Fills the gaps between the clouds, and ends softly around them.
    [Required]
    private WorldSprite _mist;

    // Replaces the mist when closed clouds fill the screen. It is opaque, so a renderer in software draws nothing below it.
    [Required]
    private WorldVeil _lid;

    /// <summary>Whether the clouds' pictures are loaded.</summary>
    public bool AreThere => _clouds.TrueForAll(static one => one.Cloud.Sprite is { IsThere: true });

    /// <summary>
    /// Closes the clouds over the city: `part` goes from 0, no clouds, to 1, nothing is seen of the city. `fillsView` is true when closed
    /// clouds fill the screen.
    /// </summary>
    public void Cover(float part, bool fillsView = false)
    {
        Owner.Active = part > 0;
        _lid.Owner.Active = part == 1 && fillsView;
        _mist.Owner.Active = !_lid.Owner.Active;
        _lid.Lower = _lid.Upper = MistColor * Color.Mix(Color.White, _mist.ByNight, WorldView.Current.Night);
        _mist.Alpha = Ease((part - 1 + MistPart) / MistPart);
        for (var i = 0; i < _clouds.Count; i++)
        {
            var (cloud, place, way) = _clouds[i];
            // Neighbouring clouds do not move together.
            var late = LastDelay * (i * 3 % _clouds.Count) / _clouds.Count;
            var own = (part - late) / (1 - LastDelay);
            var left = 1 - Ease(own);
            cloud.Alpha = Ease(own / OpaqueAfter);
            var drift = DriftDistance * (float)Math.Sin(GameClock.RealTime * DriftsInTenSeconds * Math.Tau / 10 + 2 * i);
            cloud.Owner.LocalPosition = place + way * (StartDistance * left) + new Vector3(drift, 0, 0);
            cloud.Owner.LocalScale = new Vector3(1 - StartShrinking * left, 1 - StartShrinking * left, 1);
        }
    }

    protected override void OnCreated()
    {
        foreach (var cloud in Owner.FindAllBelow<WorldSprite>())
        {
            if (cloud == _mist)
                continue;
            var place = cloud.Owner.LocalPosition;
            // Direction in which the cloud moves off: away from the middle of all clouds, and a little to the left or right.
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
