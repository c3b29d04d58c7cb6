using Engine;

namespace Verdanth;

/// <summary>The blue of the night, over the whole land. The hour's light only darkens: alone it would leave meadows a dull green.</summary>
public sealed class NightAir : Component
{
    [Required]
    private WorldVeil _veil = null!;

    /// <summary>At the depth of the night.</summary>
    [Required]
    private Color _colour;

    protected override void OnFrame() => _veil.Lower = _veil.Upper = _colour.WithAlpha(_colour.A * WorldView.Current.Glow);
}
