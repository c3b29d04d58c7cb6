namespace Cook.Sounds.Instruments;

/// <summary>A plucked string: a burst runs round a loop as long as the string's period and grows duller with each round.</summary>
public sealed class Pluck(Settings settings) : Instrument
{
    private readonly double _bright = settings.Number("bright", 0.4, 0, 1);
    private readonly double _ring = settings.Number("ring", 3, 0.1, 12);
    private readonly double _place = settings.Number("place", 0.18, 0.02, 0.5);
    private readonly double _body = settings.Number("body", 0.5, 0, 1);

    // High strings fall silent earlier.
    private double Ring(double pitch) => _ring * Math.Clamp(Math.Sqrt(220 / pitch), 0.3, 1.5);

    public override double SecondsOf(in Note note) => Ring(note.Pitch) * 0.8;

    public override void Play(in Note note, Span<float> into, Random chance)
    {
        var period = Rate / note.Pitch;
        var dull = 0.32 - 0.26 * _bright;
        // The averaging of two neighbours delays by `dull`, an all-pass by the rest of the period.
        var length = (int)(period - dull - 0.2);
        var rest = period - dull - length;
        var turn = (1 - rest) / (1 + rest);
        var loss = Math.Pow(0.001, period / (Rate * Ring(note.Pitch)));

        var loop = new double[length];
        Burst(loop, note, chance);
        double before = 0,
            passIn = 0,
            passOut = 0;
        Filter low = default,
            high = default;
        for (int i = 0, at = 0; i < into.Length; i++)
        {
            var sample = loop[at];
            var soft = (1 - dull) * sample + dull * before;
            before = sample;
            passOut = turn * (soft - passOut) + passIn;
            passIn = soft;
            loop[at] = passOut * loss;
            at = (at + 1) % length;

            // Two resonances of a wooden body.
            low.Pass(sample, 190, 3);
            high.Pass(sample, 430, 2.5);
            into[i] = (float)(sample + _body * (1.6 * low.Band + 0.9 * high.Band));
        }
        CloseSoftly(into, 0.15);
    }

    // Every overtone with its own strength, but begun by chance: the same colour for each note, yet none like the last.
    private void Burst(double[] loop, in Note note, Random chance)
    {
        var edge = 1500 + 7000 * _bright * note.Force;
        var power = 0.0;
        for (var tone = 1; tone < loop.Length / 2 && tone * note.Pitch < 9000; tone++)
        {
            // Where the finger plucks, some overtones are missing.
            var strength =
                (0.06 + Math.Abs(Math.Sin(Math.PI * tone * _place))) * Math.Pow(tone, _bright - 1.3) * Math.Exp(-tone * note.Pitch / edge);
            power += strength * strength / 2;
            var (turn, step) = (Math.Tau * chance.NextDouble(), Math.Tau * tone / loop.Length);
            for (var i = 0; i < loop.Length; i++)
                loop[i] += strength * Math.Sin(turn + step * i);
        }
        var gain = 0.25 * note.Force / Math.Sqrt(power);
        for (var i = 0; i < loop.Length; i++)
            loop[i] *= gain;
    }
}
