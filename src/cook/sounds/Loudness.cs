using Cook.Sounds.Instruments;

namespace Cook.Sounds;

/// <summary>Measures how loud samples sound to an ear: low tones count less, and high ones a little more.</summary>
public static class Loudness
{
    private const double WindowSeconds = 0.4;

    /// <summary>Returns the loudness of the loudest 0.4 seconds, in decibels. A sine wave of 1 kHz at full volume has about -3.</summary>
    public static double Loudest(float[] left, float[] right)
    {
        var window = (int)(WindowSeconds * Instrument.Rate);
        var step = window / 4;
        var sums = new double[Math.Max(left.Length, right.Length) / step + 1];
        foreach (var side in (float[][])[left, right])
        {
            Filter deep = default,
                high = default;
            for (var i = 0; i < side.Length; i++)
            {
                deep.Pass(side[i], 60, 0.5);
                high.Pass(deep.High, 1700, 0.7);
                var heard = deep.High + 0.58 * high.High;
                sums[i / step] += heard * heard;
            }
        }
        var most = 1e-12;
        for (var i = 0; i < sums.Length; i++)
            most = Math.Max(most, (sums[i] + At(i + 1) + At(i + 2) + At(i + 3)) / window / 2);
        return 10 * Math.Log10(most);

        double At(int i) => i < sums.Length ? sums[i] : 0;
    }

    public static float Peak(float[] left, float[] right) => Math.Max(PeakOf(left), PeakOf(right));

    private static float PeakOf(float[] samples)
    {
        var peak = 0f;
        foreach (var sample in samples)
            peak = Math.Max(peak, Math.Abs(sample));
        return peak;
    }

    public static double Ratio(double decibels) => Math.Pow(10, decibels / 20);
}
