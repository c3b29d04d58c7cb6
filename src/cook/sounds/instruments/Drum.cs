/*
 * Adds two falling sine tones and a burst of filtered noise, the slap, sample by sample. Tone and
 * slap fade separately, each multiplied by its own factor once per sample.
 */
namespace Cook.Sounds.Instruments;

/// <summary>A drum, hit with the hand or a soft beater. Its tone begins above the note's pitch and falls to it while it fades.</summary>
public sealed class Drum(Settings settings) : Instrument
{
    private readonly double _ringSeconds = settings.Number("ring", 0.5, 0.03, 4);
    private readonly double _slapStrength = settings.Number("slap", 0.25, 0, 3);
    private readonly double _brightness = settings.Number("bright", 0.3, 0, 1);

    /// <summary>
    /// The note's length plays no part: a ring of 0.5 always takes 0.6 seconds.
    /// </summary>
    public override double SecondsOf(in Note note) => _ringSeconds * 1.1 + 0.05;

    public override void Play(in Note note, Span<float> into, Random chance)
    {
        double turn = 0,
            second = 0,
            level = note.Force,
            slap = _slapStrength * note.Force;
        double fading = Fading(_ringSeconds),
            quick = Fading(0.05 + 0.03 * _brightness);
        Filter skin = default;
        for (var i = 0; i < into.Length; i++)
        {
            var time = (double)i / Rate;
            // At force 1 the pitch starts at 1.55 times the note's and is down to about 1.2 times
            // after 28 ms; softer hits bend less.
            var pitch = note.Pitch * (1 + 0.55 * note.Force * Math.Exp(-time / 0.028));
            // The angle is summed step by step because the pitch changes; multiplying the current
            // pitch by the time would distort the glide.
            turn += Math.Tau * pitch / Rate;
            second += Math.Tau * pitch * 1.59 / Rate;
            skin.Pass(Noise(chance), 500 + 3500 * _brightness, 0.7);
            // Rises from 0 over 2 ms, so that the hit doesn't begin with a jump.
            var start = Math.Min(1, time / 0.002);
            into[i] = (float)(
                start
                * (0.7 * level * (Math.Sin(turn) + 0.25 * Math.Sin(second) * Math.Exp(-time / (0.2 * _ringSeconds))) + slap * skin.Low)
            );
            level *= fading;
            slap *= quick;
        }
        CloseSoftly(into, 0.02);
    }
}
