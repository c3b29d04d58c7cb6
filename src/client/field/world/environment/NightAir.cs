namespace Verdanth;

/// <summary>
/// Tints the whole land blue at night. Without this tint the night would only make the land darker, and meadows would be a dull green.
/// </summary>
public sealed class NightAir : Component
{
    [Required]
    private WorldVeil _veil;

    // The tint's colour in the middle of the night.
    [Required]
    private Color _colour;

    // The tint's colours in the evening: `_sun` at the upper edge of the screen, where the sun sets, and `_shade` at the lower edge.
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
