namespace Cook.Sounds.Instruments;

/// <summary>Moving air around a pitch: wind, waves, a swish, steps on gravel.</summary>
public sealed class Air(Settings settings) : Instrument
{
    private readonly double _attack = settings.Number("attack", 0.02, 0.0005, 20);
    private readonly double _release = settings.Number("release", 0.1, 0.001, 20);
    private readonly double _narrow = settings.Number("narrow", 1, 0.5, 40);

    // How much, and how many times a second, it swells by itself.
    private readonly double _gusts = settings.Number("gusts", 0, 0, 1);
    private readonly double _pace = settings.Number("pace", 0.3, 0.01, 60);

    // Grains a second instead of an even stream; 0 for none.
    private readonly double _grains = settings.Number("grains", 0, 0, 5000);

    public override double SecondsOf(in Note note) => note.Length + _release;

    public override void Play(in Note note, Span<float> into, Random chance)
    {
        Filter band = default,
            gust = default;
        for (var i = 0; i < into.Length; i++)
        {
            var time = (double)i / Rate;
            // A slow wave made of noise; 1.8 brings it to about 1 whatever its pace.
            gust.Pass(Noise(chance), _pace, 0.7);
            var swell = Math.Clamp(1.8 * gust.Low * Math.Sqrt(Rate / _pace / 6), -1, 1) * _gusts;
            var noise = Noise(chance);
            if (_grains > 0)
                noise = chance.NextDouble() < _grains / Rate ? noise * 12 : 0;
            band.Pass(noise, note.PitchAt(time) * Math.Pow(2, 0.6 * swell), _narrow);
            var rise = Math.Min(1, time / _attack);
            var fall = time < note.Length ? 1 : Math.Max(0, 1 - (time - note.Length) / _release);
            into[i] = (float)(note.Force * rise * fall * fall * (1 + 0.8 * swell) * band.Band * Math.Sqrt(_narrow));
        }
    }
}
