namespace Engine;

/// <summary>Plays sounds. Without a window or a sound device they only take their time.</summary>
public static class Audio
{
    private static AudioState State => AudioState.Current;

    /// <summary>Every sound that there is.</summary>
    public static IReadOnlyCollection<AudioClip> Clips => State.Clips.All;

    /// <summary>One piece of music at a time.</summary>
    public static AudioTrack Music => State.Music;

    /// <summary>One sound of the surroundings at a time.</summary>
    public static AudioTrack Ambience => State.Ambience;

    /// <summary>Everything is silent, but goes on.</summary>
    public static bool Muted
    {
        get => State.Muted;
        set => State.Muted = value;
    }

    /// <summary>The clip of that id; null when there is none.</summary>
    public static AudioClip? Find(string? name) => State.Clips.Find(name);

    /// <summary>
    /// Without a clip the voice is silent and ends at once. One that plays at an object ends with the object's use at the latest.
    /// </summary>
    public static Voice Play(AudioClip? clip, SceneObject? at = null, AudioGroup group = AudioGroup.Effects, float volume = 1) =>
        State.Play(clip, at, group, volume);

    /// <summary>A group's volume, from -80, silent, to 0, full.</summary>
    public static double Decibels(AudioGroup group) => State.Decibels(group);

    public static void SetDecibels(AudioGroup group, double decibels) => State.SetDecibels(group, decibels);
}
