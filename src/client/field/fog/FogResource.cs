using Engine;

namespace Verdanth;

/// <summary>The settings for how the fog looks, and how fast it goes.</summary>
public sealed class FogResource : AssetSingleton<FogResource>
{
    [Required]
    public AssetRef<Template> FogTemplate { get; private set; }

    /// <summary>Seconds in which a cell's fog fades.</summary>
    public float BlendDuration { get; private set; } = 1;

    /// <summary>Seconds from one ring of cells to the next, when land opens from its middle outwards.</summary>
    public float FogClearDelayFromCenterTime { get; private set; }

    /// <summary>How wide the clouds' picture is drawn at the most, as a part of the view's width, by the camera's distance.</summary>
    public Curve Size { get; private set; } = Curve.Lines((0, 1));

    /// <summary>
    /// How much of the land shines through the clouds, from 0 to 1, by the camera's distance. On the plan of the world the player sees what
    /// there is to explore.
    /// </summary>
    public Curve Sheer { get; private set; } = Curve.Lines((0, 0));
}
