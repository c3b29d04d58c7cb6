using Cook.Sounds.Instruments;

namespace Cook.Sounds;

/// <summary>One sound as its file describes it.</summary>
public sealed class Score
{
    /// <summary>Other ids that the sound answers to.</summary>
    public string[] Names = [];

    /// <summary>The length of one round, or 0 for a sound that ends.</summary>
    public double LoopSeconds;

    /// <summary>How loud its loudest moments are, in decibels below full.</summary>
    public float Loudness;

    /// <summary>Seconds until the room has gone silent; 0 for none.</summary>
    public double Room;

    public readonly List<Part> Parts = [];
}

/// <summary>What one instrument plays. `Room` says how much of it the room hears.</summary>
public sealed record Part(Instrument Instrument, float Gain, float Pan, float Room, List<Note> Notes);
