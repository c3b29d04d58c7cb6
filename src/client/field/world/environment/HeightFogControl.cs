namespace Verdanth;

/// <summary>
/// Haze over the far part of the land: what lies at the upper edge of the screen is a little paler than what lies at the lower.
/// </summary>
public sealed class HeightFogControl : Component
{
    private const int AboveEverything = 1000;

    private WorldVeil? _haze;

    public bool UseHeightFog { get; set; } = true;

    /// <summary>The haze's colour. Its alpha is the haze's strength.</summary>
    public Color FogColor { get; set; } = Color.White;

    /// <summary>Where the haze begins and where it is full, from 0 at the lower edge of the screen to 1 at the upper edge.</summary>
    public float FogStart { get; set; }
    public float FogEnd { get; set; } = 1;

    protected override void OnFirstFrame() => SetFog();

    /// <summary>Creates the haze anew from the settings above.</summary>
    public void SetFog()
    {
        _haze?.Owner.Destroy();
        _haze = null;
        if (!UseHeightFog)
            return;
        _haze = SceneObject
            .Detached("haze")
            .Add(
                new WorldVeil
                {
                    SortingLayerName = "Unit",
                    SortingOrder = AboveEverything,
                    IsLit = true,
                    From = FogStart,
                    To = FogEnd,
                    Lower = FogColor.WithAlpha(0),
                    Upper = FogColor,
                }
            );
        _haze.Owner.Place(Owner);
    }
}
