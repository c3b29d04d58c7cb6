using Cook.Sounds.Instruments;

namespace Cook.Sounds;

/// <summary>A sound as its file describes it, ready to be played.</summary>
public sealed class Score
{
    /// <summary>Further ids under which the game finds the sound, beside its file's name.</summary>
    public string[] Names = [];

    /// <summary>The length of one round in seconds, for a sound that repeats; 0 for a sound that ends.</summary>
    public double LoopSeconds;

    /// <summary>How loud the loudest moments will be, in decibels as the class `Loudness` measures them.</summary>
    public float Loudness;

    /// <summary>Seconds until the echo has faded; 0 for no echo.</summary>
    public double Room;

    public readonly List<Part> Parts = [];
}

/// <summary>
/// What one instrument plays. `Gain` is a factor, `Pan` runs from -1 (left) to 1 (right), and `Room` is the share of the sound that gets an
/// echo.
/// </summary>
public sealed record Part(Instrument Instrument, float Gain, float Pan, float Room, List<Note> Notes);
