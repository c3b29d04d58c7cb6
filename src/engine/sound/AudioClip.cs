namespace Engine;

/// <summary>
/// A cooked sound: what it is called, how long it takes, whether it goes round. Its samples are read when it is first played.
/// </summary>
public sealed class AudioClip
{
    internal AudioClip(string path) => Path = path;

    /// <summary>Below the folder of sounds, without ending.</summary>
    public string Path { get; }

    /// <summary>Every id that the sound answers to; the first is its file's.</summary>
    public IReadOnlyList<string> Names { get; internal set; } = [];

    /// <summary>Of one round, if it goes round.</summary>
    public double Seconds { get; internal set; }

    public bool Loops { get; internal set; }

    /// <summary>Of what goes round: how much of it sounds at once, in voices at full volume.</summary>
    internal float Crowd { get; set; }

    /// <summary>What each voice gets: however many go round together, they are as loud as one.</summary>
    internal float Share => Crowd > 1 ? 1 / MathF.Sqrt(Crowd) : 1;

    public override string ToString() => Path;
}
