using Cook.Sounds.Instruments;

namespace Cook.Sounds;

/// <summary>The echo of a hall: eight delays that feed one another, duller with each round.</summary>
public sealed class Room
{
    private const double Before = 0.018;

    // Milliseconds without a common measure, so that no pitch stands out.
    private static readonly double[] Delays = [31.3, 37.1, 41.9, 47.3, 53.7, 61.1, 67.9, 73.3];

    private readonly float[][] _lines = [.. Delays.Select(delay => new float[(int)(delay * Instrument.Rate / 1000)])];
    private readonly int[] _at = new int[Delays.Length];
    private readonly float[] _dull = new float[Delays.Length];
    private readonly float[] _loss;
    private readonly float[] _before = new float[(int)(Before * Instrument.Rate)];
    private int _beforeAt;

    /// <summary>The sound has faded to a thousandth after so many seconds.</summary>
    public Room(double seconds) => _loss = [.. Delays.Select(delay => (float)Math.Pow(0.001, delay / 1000 / seconds))];

    /// <summary>Adds the echo of what is sent to both sides.</summary>
    public void Answer(ReadOnlySpan<float> sent, Span<float> left, Span<float> right)
    {
        Span<float> heard = stackalloc float[Delays.Length];
        for (var i = 0; i < sent.Length; i++)
        {
            var input = _before[_beforeAt];
            _before[_beforeAt] = sent[i];
            _beforeAt = (_beforeAt + 1) % _before.Length;

            var sum = 0f;
            for (var line = 0; line < heard.Length; line++)
            {
                var sample = _lines[line][_at[line]];
                _dull[line] += 0.62f * (sample - _dull[line]);
                heard[line] = _dull[line] * _loss[line];
                sum += heard[line];
            }
            sum *= 2f / Delays.Length;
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
