namespace Cook.Sounds.Instruments;

/// <summary>Makes the sound of single notes.</summary>
public abstract class Instrument
{
    /// <summary>Samples a second of everything that is made here.</summary>
    public const int Rate = 48000;

    /// <summary>How long a note sounds, its fading included.</summary>
    public abstract double SecondsOf(in Note note);

    /// <summary>Fills the samples, which are silent at first. The same chance gives the same sound.</summary>
    public abstract void Play(in Note note, Span<float> into, Random chance);

    /// <summary>The instrument of that element; null when there is none.</summary>
    public static Instrument? Create(string name, Settings settings) =>
        name switch
        {
            "Pluck" => new Pluck(settings),
            "Flute" => new Flute(settings),
            "Strings" => new Strings(settings),
            "Strike" => new Strike(settings),
            "Drum" => new Drum(settings),
            "Air" => new Air(settings),
            "Chirp" => new Chirp(settings),
            _ => null,
        };

    public const string Names = "Pluck, Flute, Strings, Strike, Drum, Air, Chirp";

    /// <summary>The factor per sample that leaves a thousandth after so many seconds.</summary>
    protected static double Fading(double seconds) => Math.Pow(0.001, 1 / (Rate * Math.Max(seconds, 0.001)));

    protected static float Noise(Random chance) => chance.NextSingle() * 2 - 1;

    /// <summary>Keeps the last samples from ending in a click.</summary>
    protected static void CloseSoftly(Span<float> samples, double seconds)
    {
        var count = Math.Min(samples.Length, (int)(seconds * Rate));
        for (var i = 0; i < count; i++)
            samples[^(i + 1)] *= (float)i / count;
    }
}
