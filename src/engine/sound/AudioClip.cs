namespace Engine;

/// A cooked sound: what it is called, how long it takes, whether it goes round. Its samples are read when it is first played.
public sealed class AudioClip
{
    internal AudioClip(string path) => Path = path;

    /// Below the folder of sounds, without ending.
    public string Path { get; }

    /// Every id that the sound answers to; the first is its file's.
    public IReadOnlyList<string> Names { get; internal set; } = [];

    /// Of one round, if it goes round.
    public double Seconds { get; internal set; }

    public bool Loops { get; internal set; }

    public override string ToString() => Path;
}
