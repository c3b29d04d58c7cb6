/*
 * Sums a handful of slightly detuned sine tones, each dying away at its own rate, and lays a very
 * short burst of filtered noise over them for the knock. `TonesOf` supplies the tones once, at
 * construction, and `Play` scales them to the note. The attack ramp and the closing fade work on
 * the finished sum, so they have to come after both layers.
 */
namespace Cook.Sounds.Instruments;

/// <summary>
/// Something hard that is hit. The material decides which other tones sound along with the note's pitch, and how long they ring.
/// </summary>
public sealed class Strike(Settings settings) : Instrument
{
    public enum Material
    {
        Wood,
        Stone,
        Metal,
        Bell,
        /// <summary>
        /// Has no case of its own in `TonesOf`: the default arm gives its tones, and would also
        /// catch a newly added material.
        /// </summary>
        Glass,
    }

    // Returns a material's tones: pitch as a factor of the note's, strength, and how long they ring as a factor of `_ringSeconds`.
    private static (double Ratio, double Strength, double Ring)[] TonesOf(Material material) =>
        material switch
        {
            Material.Wood => [(1, 1, 1), (2.57, 0.45, 0.6), (4.9, 0.22, 0.4), (7.4, 0.1, 0.3)],
            Material.Stone => [(1, 1, 1), (1.48, 0.8, 0.9), (2.31, 0.6, 0.7), (3.17, 0.5, 0.5), (4.63, 0.35, 0.4), (6.1, 0.2, 0.3)],
            Material.Metal =>
            [
                (1, 0.7, 1),
                (1.51, 0.5, 0.9),
                (2.76, 0.8, 0.8),
                (4.07, 0.5, 0.6),
                (5.4, 0.45, 0.5),
                (7.9, 0.25, 0.35),
                (8.93, 0.2, 0.3),
            ],
            Material.Bell =>
            [
                (0.5, 0.25, 1.2),
                (1, 1, 1),
                (1.2, 0.18, 0.7),
                (2, 0.45, 0.6),
                (2.99, 0.22, 0.45),
                (4.1, 0.12, 0.3),
                (5.4, 0.06, 0.2),
            ],
            _ => [(1, 1, 1), (2.32, 0.4, 0.7), (4.25, 0.2, 0.45), (6.63, 0.08, 0.3)],
        };

    private readonly (double Ratio, double Strength, double Ring)[] _tones = TonesOf(settings.Choice("of", Material.Wood));
    private readonly double _ringSeconds = settings.Number("ring", 0.2, 0.01, 8);
    private readonly double _knockStrength = settings.Number("knock", 0.3, 0, 2);
    private readonly double _attackSeconds = settings.Number("soft", 0.001, 0.0005, 0.1);

    /// <summary>
    /// The note's length plays no part. The factor 1.2 matches the longest ring in `TonesOf`, so
    /// even that tone has faded to a thousandth before the end: a ring of 0.2 s gives 0.26 s.
    /// </summary>
    public override double SecondsOf(in Note note) => _ringSeconds * 1.2 + 0.02;

    public override void Play(in Note note, Span<float> into, Random chance)
    {
        foreach (var (ratio, strength, ring) in _tones)
        {
            // Detunes each tone by up to 0.2 %. The random value is drawn before the skip below,
            // so tones that are too high still use one up and the knock's noise does not depend on
            // the pitch.
            var pitch = note.Pitch * ratio * (1 + 0.002 * Noise(chance));
            if (pitch > 0.4 * Rate)
                continue;
            // A soft hit weakens the high tones more than the low ones.
            var level = 0.4 * strength * note.Force * Math.Pow(Math.Min(1, note.Force), (ratio - 1) * 0.5);
            var fading = Fading(_ringSeconds * ring);
            var step = Math.Tau * pitch / Rate;
            var turn = 0.0;
            for (var i = 0; i < into.Length && level > 1e-6; i++)
            {
                into[i] += (float)(level * Math.Sin(turn));
                turn += step;
                level *= fading;
            }
        }
        Filter knock = default;
        var loud = _knockStrength * note.Force;
        var quick = Fading(0.012);
        for (var i = 0; i < into.Length && loud > 1e-5; i++)
        {
            knock.Pass(Noise(chance), Math.Min(note.Pitch * 2.5, 7000), 0.8);
            into[i] += (float)(loud * knock.Band);
            loud *= quick;
        }
        // The shortest attack allowed, 0.0005 s, still gives about 24 samples, so the division by
        // `rise` is never by zero.
        var rise = (int)(_attackSeconds * Rate);
        for (var i = 0; i < Math.Min(rise, into.Length); i++)
            into[i] *= (float)i / rise;
        CloseSoftly(into, 0.01);
    }
}
