namespace Cook.Sounds.Instruments;

/// <summary>Makes the sound of single notes.</summary>
public abstract class Instrument
{
    /// <summary>The number of samples a second in every sound that is made here.</summary>
    public const int Rate = 48000;

    /// <summary>Returns how long a note sounds, including the time in which it fades.</summary>
    public abstract double SecondsOf(in Note note);

    /// <summary>Adds a note's samples to `into`, which is silent at first. The same state of `chance` gives the same sound.</summary>
    public abstract void Play(in Note note, Span<float> into, Random chance);

    /// <summary>Returns the instrument for an element's name; null when there is none.</summary>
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

    /// <summary>Returns the factor for each sample with which a tone fades to a thousandth within `seconds`.</summary>
    protected static double Fading(double seconds) => Math.Pow(0.001, 1 / (Rate * Math.Max(seconds, 0.001)));

    protected static float Noise(Random chance) => chance.NextSingle() * 2 - 1;

    /// <summary>Fades out the last samples, which would otherwise end in a click.</summary>
    protected static void CloseSoftly(Span<float> samples, double seconds)
    {
        var count = Math.Min(samples.Length, (int)(seconds * Rate));
        for (var i = 0; i < count; i++)
            samples[^(i + 1)] *= (float)i / count;
    }
}
