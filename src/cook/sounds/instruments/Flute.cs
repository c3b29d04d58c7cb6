/*
 * Builds a flute note sample by sample from one running phase, a sum of four sine tones and
 * filtered noise. `Play` draws from `chance` in a fixed order, the vibrato's speed first and then
 * two noise values a sample, so changing that order changes the sound of a given seed. `SecondsOf`
 * adds the same release time over which `Play` lets the level fall to zero.
 */
namespace Cook.Sounds.Instruments;

/// <summary>A wooden flute: few overtones, some breath, and a vibrato that comes when a note is held.</summary>
public sealed class Flute(Settings settings) : Instrument
{
    private const double ReleaseSeconds = 0.16;

    private readonly double _breathStrength = settings.Number("breath", 0.25, 0, 2);
    private readonly double _vibratoStrength = settings.Number("vibrato", 1, 0, 4);
    private readonly double _attackSeconds = settings.Number("attack", 0.07, 0.005, 1);
    private readonly double _brightness = settings.Number("bright", 0.4, 0, 1);

    public override double SecondsOf(in Note note) => note.Length + ReleaseSeconds;

    public override void Play(in Note note, Span<float> into, Random chance)
    {
        double turn = 0,
            wander = 0;
        Filter air = default;
        var speed = 4.7 + 0.5 * chance.NextDouble();
        for (var i = 0; i < into.Length; i++)
        {
            var time = (double)i / Rate;
            var rise = 1 - Math.Exp(-time / (_attackSeconds * 0.45));
            var fall = time < note.Length ? 1 : Math.Max(0, 1 - (time - note.Length) / ReleaseSeconds);
            var level = rise * fall * fall * note.Force;
            // The vibrato is absent for the first 0.25 s and reaches its full depth at 0.75 s, so
            // short notes stay plain.
            var held = Math.Clamp((time - 0.25) / 0.5, 0, 1);
            var wave = Math.Sin(Math.Tau * speed * time) * held * _vibratoStrength;
            wander += 0.0004 * (Noise(chance) - wander);
            // The tone begins a little below its pitch.
            var pitch = note.PitchAt(time) * (1 + 0.0035 * wave + 0.05 * wander - 0.012 * Math.Exp(-time / 0.03));
            turn += Math.Tau * pitch / Rate;
            // Whole turns can be taken off unheard because the overtones below use whole multiples
            // of `turn`; a factor such as 2.5 would jump here.
            if (turn > Math.Tau)
                turn -= Math.Tau;
            var colour = _brightness * level;
            var tone =
                Math.Sin(turn)
                + (0.10 + 0.30 * colour) * Math.Sin(2 * turn + 0.4)
                + 0.28 * colour * Math.Sin(3 * turn)
                + 0.08 * colour * Math.Sin(4 * turn + 1);
            air.Pass(Noise(chance), pitch * 2, 1.2);
            var breath = air.Band * _breathStrength * (0.16 + 0.5 * Math.Exp(-time / 0.05));
            into[i] = (float)(level * (1 + 0.12 * wave) * (0.32 * tone + breath * 0.5));
        }
    }
}
