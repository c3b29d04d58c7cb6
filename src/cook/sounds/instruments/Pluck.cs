namespace Cook.Sounds.Instruments;

/// <summary>
/// A plucked string. A short burst runs round a loop that is as long as the string's period, and loses some of its high tones in each
/// round.
/// </summary>
public sealed class Pluck(Settings settings) : Instrument
{
    private readonly double _brightness = settings.Number("bright", 0.4, 0, 1);
    private readonly double _ringSeconds = settings.Number("ring", 3, 0.1, 12);
    private readonly double _pluckedAt = settings.Number("place", 0.18, 0.02, 0.5);
    private readonly double _bodyStrength = settings.Number("body", 0.5, 0, 1);

    // Returns for how many seconds a string rings. High strings fall silent earlier.
    private double RingSeconds(double pitch) => _ringSeconds * Math.Clamp(Math.Sqrt(220 / pitch), 0.3, 1.5);

    public override double SecondsOf(in Note note) => RingSeconds(note.Pitch) * 0.8;

    public override void Play(in Note note, Span<float> into, Random chance)
    {
        var period = Rate / note.Pitch;
        var dull = 0.32 - 0.26 * _brightness;
        // The whole loop must last exactly one period of the tone. Besides its `length` samples, averaging two neighbouring samples delays
        // it by `dull` samples, and an all-pass filter by the fraction that is still missing.
        var length = (int)(period - dull - 0.2);
        var rest = period - dull - length;
        var turn = (1 - rest) / (1 + rest);
        var loss = Math.Pow(0.001, period / (Rate * RingSeconds(note.Pitch)));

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

            // The wooden body of the instrument resonates at two frequencies.
            low.Pass(sample, 190, 3);
            high.Pass(sample, 430, 2.5);
            into[i] = (float)(sample + _bodyStrength * (1.6 * low.Band + 0.9 * high.Band));
        }
        CloseSoftly(into, 0.15);
    }

    // Fills the loop with all overtones of the string. Each has a fixed strength but a random phase, so that notes sound alike and yet are
    // never the same.
    private void Burst(double[] loop, in Note note, Random chance)
    {
        var edge = 1500 + 7000 * _brightness * note.Force;
        var power = 0.0;
        for (var tone = 1; tone < loop.Length / 2 && tone * note.Pitch < 9000; tone++)
        {
            // Some overtones are nearly missing, depending on where the finger plucks.
            var strength =
                (0.06 + Math.Abs(Math.Sin(Math.PI * tone * _pluckedAt)))
                * Math.Pow(tone, _brightness - 1.3)
                * Math.Exp(-tone * note.Pitch / edge);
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
