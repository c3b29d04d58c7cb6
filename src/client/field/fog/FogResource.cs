using Engine;

namespace Verdanth;

/// <summary>How the fog looks, and how fast it goes.</summary>
public sealed class FogResource : AssetSingleton<FogResource>
{
    [Required]
    public AssetRef<Template> FogTemplate { get; private set; }

    /// <summary>Seconds in which a cell fades.</summary>
    public float BlendDuration { get; private set; } = 1;

    /// <summary>Seconds from one ring to the next, when land opens from its middle.</summary>
    public float FogClearDelayFromCenterTime { get; private set; }

    /// <summary>The layer by the camera's distance: a veil through which the land shows.</summary>
    public ColorRamp Colour { get; private set; } = new((0, Color.White));

    /// <summary>How much is seen of the puffs along the edge, from 0 to 1 by the camera's distance.</summary>
    public Curve Puffs { get; private set; } = Curve.Lines((0, 1));

    /// <summary>The same for the clouds that drift over the fog.</summary>
    public Curve Clouds { get; private set; } = Curve.Lines((0, 1));
}
