namespace Engine;

/// Plays sounds. Without a window or a sound device they only take their time.
public static class Audio
{
    private static AudioState State => AudioState.Current;

    /// Every sound that there is.
    public static IReadOnlyCollection<AudioClip> Clips => State.Clips.All;

    /// One piece of music at a time.
    public static AudioTrack Music => State.Music;

    /// One sound of the surroundings at a time.
    public static AudioTrack Ambience => State.Ambience;

    /// Everything is silent, but goes on.
    public static bool Muted
    {
        get => State.Muted;
        set => State.Muted = value;
    }

    /// The clip of that id; null when there is none.
    public static AudioClip? Find(string? name) => State.Clips.Find(name);

    /// Without a clip the voice is silent and ends at once. One that plays at an object ends with the object's use at the latest.
    public static Voice Play(AudioClip? clip, SceneObject? at = null, AudioGroup group = AudioGroup.Effects, float volume = 1) => State.Play(clip, at, group, volume);

    /// A group's volume, from -80, silent, to 0, full.
    public static double Decibels(AudioGroup group) => State.Decibels(group);

    public static void SetDecibels(AudioGroup group, double decibels) => State.SetDecibels(group, decibels);
}
