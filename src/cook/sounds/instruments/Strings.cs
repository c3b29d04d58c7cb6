/*
 * Mixes four sawtooth waves, each with its own start, tuning and vibrato speed, and sends the sum
 * through two low-pass filters in a row. One envelope drives both the loudness and how far the
 * filters open, so the sound grows brighter as it swells. The players' phases carry over from
 * sample to sample and count in turns from 0 to 1, not in radians.
 */
namespace Cook.Sounds.Instruments;

/// <summary>A few bowed strings that swell and fade slowly together, as a background to a melody.</summary>
public sealed class Strings(Settings settings) : Instrument
{
    private const int Players = 4;

    private readonly double _attackSeconds = settings.Number("attack", 0.6, 0.02, 5);
    private readonly double _releaseSeconds = settings.Number("release", 0.9, 0.02, 5);
    private readonly double _brightness = settings.Number("bright", 0.35, 0, 1);

    public override double SecondsOf(in Note note) => note.Length + _releaseSeconds;

    public override void Play(in Note note, Span<float> into, Random chance)
    {
        Span<double> turns = stackalloc double[Players],
            tunes = stackalloc double[Players],
            speeds = stackalloc double[Players];
        for (var i = 0; i < Players; i++)
        {
            turns[i] = chance.NextDouble();
            // Spreads the players evenly around the pitch, at about -0.42, -0.14, +0.14 and +0.42
            // %. The 1.5 is the middle of the indices 0 to 3 and must change along with `Players`.
            tunes[i] = 1 + 0.0028 * (i - 1.5) + 0.0006 * Noise(chance);
            speeds[i] = 4.2 + 1.6 * chance.NextDouble();
        }
        Filter first = default,
            second = default;
        for (var i = 0; i < into.Length; i++)
        {
            var time = (double)i / Rate;
            var rise = Math.Sin(Math.PI / 2 * Math.Min(1, time / _attackSeconds));
            var fall = time < note.Length ? 1 : 0.5 + 0.5 * Math.Cos(Math.PI * Math.Min(1, (time - note.Length) / _releaseSeconds));
            var level = rise * rise * fall;
            var sum = 0.0;
            for (var player = 0; player < Players; player++)
            {
                var step = note.Pitch * tunes[player] * (1 + 0.002 * Math.Sin(Math.Tau * speeds[player] * time)) / Rate;
                var turn = turns[player] + step;
                if (turn >= 1)
                    turn -= 1;
                turns[player] = turn;
                sum += 2 * turn - 1 - Corner(turn, step);
            }
            // With pitch 440, full force and brightness 0.35, the cutoff climbs from 702 in
            // silence to 2512 at full level.
            var open = Math.Min(6000, 350 + (900 + 2600 * _brightness) * level * note.Force + note.Pitch * 0.8);
            first.Pass(sum / Players, open, 0.6);
            second.Pass(first.Low, open * 1.3, 0.6);
            into[i] = (float)(0.5 * level * note.Force * second.Low);
        }
    }

    // Returns the correction that rounds off the jump in a sawtooth wave. A jump between two samples would sound harsh.
    private static double Corner(double turn, double step)
    {
        // The wave has jumped within the last step. At `turn` 0 the raw wave is -1 and the
        // correction -1, which leaves 0; just before the jump 1 minus 1 also gives 0, so both
        // sides meet.
        if (turn < step)
        {
            var x = turn / step;
            return x + x - x * x - 1;
        }
        if (turn > 1 - step)
        {
            var x = (turn - 1) / step;
            return x * x + x + x + 1;
        }
        return 0;
    }
}
