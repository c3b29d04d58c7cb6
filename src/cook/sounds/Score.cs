using Cook.Sounds.Instruments;

namespace Cook.Sounds;

/// One sound as its file describes it.
public sealed class Score
{
    /// Other ids that the sound answers to.
    public string[] Names = [];

    /// The length of one round, or 0 for a sound that ends.
    public double LoopSeconds;

    /// How loud its loudest moments are, in decibels below full.
    public float Loudness;

    /// Seconds until the room has gone silent; 0 for none.
    public double Room;

    public readonly List<Part> Parts = [];
}

/// What one instrument plays. `Room` says how much of it the room hears.
public sealed record Part(Instrument Instrument, float Gain, float Pan, float Room, List<Note> Notes);
