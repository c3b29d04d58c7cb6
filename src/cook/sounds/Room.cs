using Cook.Sounds.Instruments;

namespace Cook.Sounds;

/// <summary>
/// The echo of a hall, made of eight delays that feed one another. Each time the echo passes through them, it loses some of its high tones.
/// </summary>
public sealed class Room
{
    private const double SecondsBeforeEcho = 0.018;

    // No two delays are in a simple ratio, such as 1 to 2, so that no pitch stands out in the echo.
    private static readonly double[] DelayMilliseconds = [31.3, 37.1, 41.9, 47.3, 53.7, 61.1, 67.9, 73.3];

    private readonly float[][] _lines = [.. DelayMilliseconds.Select(delay => new float[(int)(delay * Instrument.Rate / 1000)])];
    private readonly int[] _at = new int[DelayMilliseconds.Length];
    private readonly float[] _withoutHighTones = new float[DelayMilliseconds.Length];
    private readonly float[] _fading;
    private readonly float[] _delayedInput = new float[(int)(SecondsBeforeEcho * Instrument.Rate)];
    private int _delayedInputAt;

    /// <summary>Creates a room in which a sound fades to a thousandth within `seconds`.</summary>
    public Room(double seconds) => _fading = [.. DelayMilliseconds.Select(delay => (float)Math.Pow(0.001, delay / 1000 / seconds))];

    /// <summary>Adds the echo of `sent` to both sides.</summary>
    public void AddEcho(ReadOnlySpan<float> sent, Span<float> left, Span<float> right)
    {
        Span<float> heard = stackalloc float[DelayMilliseconds.Length];
        for (var i = 0; i < sent.Length; i++)
        {
            var input = _delayedInput[_delayedInputAt];
            _delayedInput[_delayedInputAt] = sent[i];
            _delayedInputAt = (_delayedInputAt + 1) % _delayedInput.Length;

            var sum = 0f;
            for (var line = 0; line < heard.Length; line++)
            {
                var sample = _lines[line][_at[line]];
                _withoutHighTones[line] += 0.62f * (sample - _withoutHighTones[line]);
                heard[line] = _withoutHighTones[line] * _fading[line];
                sum += heard[line];
            }
            sum *= 2f / DelayMilliseconds.Length;
            for (var line = 0; line < heard.Length; line++)
            {
                _lines[line][_at[line]] = heard[line] - sum + (line % 2 == 0 ? input : -input);
                _at[line] = (_at[line] + 1) % _lines[line].Length;
            }
            left[i] += 0.35f * (heard[0] - heard[2] + heard[4] - heard[6] + 0.3f * heard[1]);
            right[i] += 0.35f * (heard[1] - heard[3] + heard[5] - heard[7] + 0.3f * heard[0]);
        }
    }
}
