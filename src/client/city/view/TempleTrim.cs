using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// The living flames before a temple, and over the roofs of the first age; and its standards, in the colour of the owner's side. They cover those of its drawing.
/// </summary>
public sealed class TempleTrim : Component
{
    // Points of the drawing: from the ground's middle down to the bowl's flame in the first age, and what each later one and each step adds.
    private const float Bowl = -10.8f;
    private const float AgeHeight = 1;
    private const float StepHeight = 0.75f;

    // How large a flame of that step is beside the picture, and how high the beacon's is drawn, which is the highest point of all.
    private const float BowlSize = 0.52f;
    private const float SizeStep = 0.06f;
    private const float BeaconSize = 0.45f;
    private const float BeaconStep = 0.036f;
    private const float BeaconHeight = 50.5f;

    // How high the standards' poles stand in the first age, and how much longer they are with each step.
    private const float Standards = 22;
    private const float PoleStep = 4;

    [Required]
    private WorldSprite _temple = null!;

    [Required]
    private WorldSprite _bowl = null!;

    [Required]
    private WorldSprite _beacon = null!;

    [Required]
    private WorldSprite _standards = null!;

    public Color? Banner
    {
        set => _standards.Banner = value;
    }

    /// <summary>Fits them to the temple's drawing, `buildings-Korea-1/Temple-2`, whose top is so many points above the ground's middle.</summary>
    public void Fit(string drawing, float top)
    {
        var slash = drawing.IndexOf('/');
        var (age, step) = (drawing[slash - 1] - '0', drawing[^1] - '1');
        Place(_bowl, Bowl + (age - 1) * AgeHeight + step * StepHeight, BowlSize + step * SizeStep);
        var beacon = BeaconSize + step * BeaconStep;
        Place(_beacon, top - BeaconHeight * beacon, beacon);
        _beacon.Owner.Active = age == 1;
        Place(_standards, Standards + (age - 1) * AgeHeight + step * PoleStep, 1);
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
