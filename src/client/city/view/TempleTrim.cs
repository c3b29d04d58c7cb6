using System.Numerics;

namespace Verdanth;

/// <summary>
/// The moving parts of a temple, drawn over the still ones in its picture: the flame in the bowl before it, a beacon over its roof in the
/// first age, and its banners in the colour of the owner's side.
/// </summary>
public sealed class TempleTrim : Component
{
    // How high up the flame in the bowl before the temple is, in the first age's smallest drawing. Heights are in points, of which 64 are a
    // map unit, from the middle of the temple's ground.
    private const float BowlHeight = -10.8f;

    // How much higher the temple's banners and the flame in the bowl before it are in each later age, in points.
    private const float HeightPerAge = 1;

    // How much higher the flame in the bowl is in each next one of an age's three drawings of the temple, in points, of which 64 are a map
    // unit.
    private const float BowlHeightPerStep = 0.75f;

    // Scale of the flames in an age's smallest drawing, and what each next one adds.
    private const float BowlScale = 0.52f;
    private const float BowlScalePerStep = 0.06f;
    private const float BeaconScale = 0.45f;
    private const float BeaconScalePerStep = 0.036f;

    // Length of the beacon's flame at scale 1, in points. Its tip is the highest point of the temple.
    private const float BeaconFlameHeight = 50.5f;

    // How high up the banners are in the first age's smallest drawing, and how much higher in each larger one, in points.
    private const float StandardsHeight = 22;
    private const float StandardsHeightPerStep = 4;

    [Required]
    private WorldSprite _temple;

    [Required]
    private WorldSprite _bowl;

    [Required]
    private WorldSprite _beacon;

    [Required]
    private WorldSprite _standards;

    public Color? Banner
    {
        set => _standards.Banner = value;
    }

    /// <summary>
    /// Fits flames and banners to the temple's drawing, such as `buildings-Korea-1/Temple-2`. `top` is the drawing's highest point above
    /// the ground's middle, in points, of which 64 are a map unit.
    /// </summary>
    public void Fit(string drawing, float top)
    {
        var slash = drawing.IndexOf('/');
        var (age, step) = (drawing[slash - 1] - '0', drawing[^1] - '1');
        Place(_bowl, BowlHeight + (age - 1) * HeightPerAge + step * BowlHeightPerStep, BowlScale + step * BowlScalePerStep);
        var beacon = BeaconScale + step * BeaconScalePerStep;
        Place(_beacon, top - BeaconFlameHeight * beacon, beacon);
        _beacon.Owner.Active = age == 1;
        Place(_standards, StandardsHeight + (age - 1) * HeightPerAge + step * StandardsHeightPerStep, 1);
    }

    private static void Place(WorldSprite one, float height, float size)
    {
        one.Owner.LocalPosition = new Vector3(0, height / WorldSprite.PointsToUnit, 0);
        one.Owner.LocalScale = new Vector3(size, size, 1);
    }

    protected override void OnLateFrame()
    {
        _bowl.Alpha = _beacon.Alpha = _temple.Alpha;
        (_standards.Color, _standards.Dissolve) = (_temple.Color, _temple.Dissolve);
    }
}
