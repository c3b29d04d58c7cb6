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

    /// <summary>How much of the view's width one picture of the clouds takes at the most, by the camera's distance.</summary>
    public Curve Size { get; private set; } = Curve.Lines((0, 1));

    /// <summary>How much of the land shines through, by the camera's distance: on the plan of the world one sees what there is to explore.</summary>
    public Curve Sheer { get; private set; } = Curve.Lines((0, 0));
}
