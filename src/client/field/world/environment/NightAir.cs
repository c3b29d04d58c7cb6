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

    /// <summary>In the evening: from where the sun sets, and towards the player.</summary>
    [Required]
    private Color _sun,
        _shade;

    protected override void OnFrame()
    {
        var (night, evening) = (WorldView.Current.Night, WorldView.Current.Evening);
        _veil.Upper = Air(_sun);
        _veil.Lower = Air(_shade);

        Color Air(Color low) => Color.Mix(low, _colour, night).WithAlpha(low.A * evening + _colour.A * night);
    }
}
