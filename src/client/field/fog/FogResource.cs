namespace Verdanth;

/// <summary>The settings for how the fog looks, and how fast it fades.</summary>
public sealed class FogResource : AssetSingleton<FogResource>
{
    [Required]
    public AssetRef<Template> FogTemplate { get; private set; }

    /// <summary>Seconds in which a cell's fog fades.</summary>
    public float BlendDuration { get; private set; } = 1;

    /// <summary>
    /// Land that a mail uncovers opens in rings of cells, from its middle outwards. These are the seconds from one ring to the next.
    /// </summary>
    public float FogClearDelayFromCenterTime { get; private set; }

    /// <summary>
    /// The clouds' texture is repeated side by side. This is about the width of one repetition, as a fraction of the width that the camera
    /// shows. It depends on the camera's distance.
    /// </summary>
    public Curve Size { get; private set; } = Curve.Lines((0, 1));

    /// <summary>
    /// How much of the land shines through the clouds, from 0 to 1. It depends on the camera's distance: from far out the player can see
    /// what there is to explore.
    /// </summary>
    public Curve Sheer { get; private set; } = Curve.Lines((0, 0));
}
