namespace Cook.Sounds.Instruments;

/// <summary>Noise around a pitch: wind, waves, a swish, steps on gravel.</summary>
public sealed class Air(Settings settings) : Instrument
{
    private readonly double _attackSeconds = settings.Number("attack", 0.02, 0.0005, 20);
    private readonly double _releaseSeconds = settings.Number("release", 0.1, 0.001, 20);
    private readonly double _sharpness = settings.Number("narrow", 1, 0.5, 40);

    // Gusts make the noise swell and fade.
    private readonly double _gustStrength = settings.Number("gusts", 0, 0, 1);
    private readonly double _gustsPerSecond = settings.Number("pace", 0.3, 0.01, 60);

    // How many single grains a second make up the noise, as of gravel; 0 for an even noise.
    private readonly double _grainsPerSecond = settings.Number("grains", 0, 0, 5000);

    public override double SecondsOf(in Note note) => note.Length + _releaseSeconds;

    public override void Play(in Note note, Span<float> into, Random chance)
    {
        Filter band = default,
            gust = default;
        for (var i = 0; i < into.Length; i++)
        {
            var time = (double)i / Rate;
            // A gust is very slow noise. The factor 1.8 brings its peaks to about 1, however slow it is.
            gust.Pass(Noise(chance), _gustsPerSecond, 0.7);
            var swell = Math.Clamp(1.8 * gust.Low * Math.Sqrt(Rate / _gustsPerSecond / 6), -1, 1) * _gustStrength;
            var noise = Noise(chance);
            if (_grainsPerSecond > 0)
                noise = chance.NextDouble() < _grainsPerSecond / Rate ? noise * 12 : 0;
            band.Pass(noise, note.PitchAt(time) * Math.Pow(2, 0.6 * swell), _sharpness);
            var rise = Math.Min(1, time / _attackSeconds);
            var fall = time < note.Length ? 1 : Math.Max(0, 1 - (time - note.Length) / _releaseSeconds);
            into[i] = (float)(note.Force * rise * fall * fall * (1 + 0.8 * swell) * band.Band * Math.Sqrt(_sharpness));
        }
    }
}
