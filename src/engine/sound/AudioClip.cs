namespace Engine;

/// <summary>A cooked sound: its names, its length, and whether it repeats. Its samples are read when it is first played.</summary>
public sealed class AudioClip
{
    internal AudioClip(string path) => Path = path;

    /// <summary>The sound's path below the folder of sounds, without extension.</summary>
    public string Path { get; }

    /// <summary>All ids of the sound; the first is its file's name.</summary>
    public IReadOnlyList<string> Names { get; internal set; } = [];

    /// <summary>The length in seconds; of a sound that repeats, the length of one round.</summary>
    public double Seconds { get; internal set; }

    public bool Loops { get; internal set; }

    /// <summary>How many voices play this repeating sound at the moment, each counted by its `Power`: 1 at full volume.</summary>
    internal float Crowd { get; set; }

    /// <summary>
    /// The factor for each voice's volume. Any number of voices that play this repeating sound are together as loud as one.
    /// </summary>
    internal float Share => Crowd > 1 ? 1 / MathF.Sqrt(Crowd) : 1;

    public override string ToString() => Path;
}
