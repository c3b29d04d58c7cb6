using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>The living flames before a temple, and over the roofs of the first age. They cover those of its drawing.</summary>
public sealed class TempleFires : Component
{
    // Points of the drawing: from the ground's middle down to the bowl's flame in the first age, and what each later one and each step adds.
    private const float Bowl = -10.8f,
        AgeHeight = 1,
        StepHeight = 0.75f;

    // How large a flame of that step is beside the picture, and how high the beacon's is drawn, which is the highest point of all.
    private const float BowlSize = 0.52f,
        BeaconSize = 0.68f,
        SizeStep = 0.06f,
        BeaconHeight = 50.5f;

    [Required]
    private WorldSprite _temple = null!;

    [Required]
    private WorldSprite _bowl = null!;

    [Required]
    private WorldSprite _beacon = null!;

    /// <summary>Fits them to the temple's drawing, `buildings-Korea-1/Temple-2`, whose top is so many points above the ground's middle.</summary>
    public void Fit(string drawing, float top)
    {
        var slash = drawing.IndexOf('/');
        var (age, step) = (drawing[slash - 1] - '0', drawing[^1] - '1');
        Place(_bowl, Bowl + (age - 1) * AgeHeight + step * StepHeight, BowlSize + step * SizeStep);
        var beacon = BeaconSize + step * SizeStep;
        Place(_beacon, top - BeaconHeight * beacon, beacon);
        _beacon.Owner.Active = age == 1;
    }

    private static void Place(WorldSprite flame, float height, float size)
    {
        flame.Owner.LocalPosition = new Vector3(0, height / WorldSprite.PointsToUnit, 0);
        flame.Owner.LocalScale = new Vector3(size, size, 1);
    }

    protected override void OnLateFrame() => _bowl.Alpha = _beacon.Alpha = _temple.Alpha;
}
