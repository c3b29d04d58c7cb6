namespace Cook.Sounds.Instruments;

/// <summary>Splits a sound into its low, middle and high part. The frequency of the filter may change with each sample.</summary>
public struct Filter
{
    private double _first,
        _second;

    public double Low { get; private set; }
    public double Band { get; private set; }
    public double High { get; private set; }

    /// <summary>Takes the next sample. `sharpness` says how narrow `Band` is, from 0.5 (many tones) to 50 (nearly a single one).</summary>
    public void Pass(double sample, double hertz, double sharpness)
    {
        var g = Math.Tan(Math.PI * Math.Min(hertz, 0.45 * Instrument.Rate) / Instrument.Rate);
        var k = 1 / sharpness;
        var a = 1 / (1 + g * (g + k));
        var rest = sample - _second;
        var band = a * _first + a * g * rest;
        var low = _second + g * a * _first + g * g * a * rest;
        _first = 2 * band - _first;
        _second = 2 * low - _second;
        (Low, Band, High) = (low, k * band, sample - k * band - low);
    }
}
