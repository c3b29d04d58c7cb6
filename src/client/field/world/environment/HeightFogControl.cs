using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Haze over the far part of the land: what lies at the upper edge of the screen is a little paler than what lies at the lower.
/// </summary>
public sealed class HeightFogControl : Component
{
    private const int AboveEverything = 1000;

    private static readonly int[] Quad = [0, 2, 3, 0, 3, 1];

    private readonly Vector3[] _corners = new Vector3[4];
    private WorldMesh? _haze;

    public bool UseHeightFog { get; set; } = true;

    /// <summary>Its alpha is the haze's strength.</summary>
    public Color FogColor { get; set; } = Color.White;

    /// <summary>Where the haze begins and where it is full, from the lower edge of the screen to the upper one.</summary>
    public float FogStart { get; set; }
    public float FogEnd { get; set; } = 1;

    protected override void OnFirstFrame() => SetFog();

    /// <summary>Takes over the settings.</summary>
    public void SetFog()
    {
        _haze?.Owner.Destroy();
        _haze = null;
        if (!UseHeightFog)
            return;
        _haze = SceneObject.Detached("haze").Add(new WorldMesh { SortingLayerName = "Unit", SortingOrder = AboveEverything });
        _haze.Set(_corners, Quad, colors: [FogColor.WithAlpha(0), FogColor.WithAlpha(0), FogColor, FogColor]);
        _haze.Owner.Place(Owner);
        Place();
    }

    protected override void OnLateFrame()
    {
        if (_haze is not null && Lens.Main is { Moved: true })
            Place();
    }

    private void Place()
    {
        if (Lens.Main is not { } lens)
            return;
        for (var i = 0; i < 4; i++)
            _corners[i] = lens.GroundPoint(new Vector2(i % 2 * Screen.Size.X, (i < 2 ? FogStart : FogEnd) * Screen.Size.Y));
        _haze!.Move(_corners);
    }
}
