namespace Engine;

/// <summary>Plays sounds. Without a window or a sound device they are silent, but last as long as usual.</summary>
public static class Audio
{
    private static AudioState State => AudioState.Current;

    /// <summary>All sounds of the game.</summary>
    public static IReadOnlyCollection<AudioClip> Clips => State.Clips.All;

    /// <summary>The music, one piece at a time.</summary>
    public static AudioTrack Music => State.Music;

    /// <summary>The sound of the surroundings, such as wind or a crowd, one at a time.</summary>
    public static AudioTrack Ambience => State.Ambience;

    /// <summary>Makes everything silent; the sounds go on unheard.</summary>
    public static bool Muted
    {
        get => State.Muted;
        set => State.Muted = value;
    }

    /// <summary>Returns the clip with that id; null when there is none.</summary>
    public static AudioClip? Find(string? name) => State.Clips.Find(name);

    /// <summary>
    /// Plays a clip; without one, the voice is silent and ends at once. If `at` is given, the sound ends with that object's `Use` at the
    /// latest.
    /// </summary>
    public static Voice Play(AudioClip? clip, SceneObject? at = null, AudioGroup group = AudioGroup.Effects, float volume = 1) =>
        State.Play(clip, at, group, volume);

    /// <summary>A group's volume in decibels, from -80 (silent) to 0 (full).</summary>
    public static double Decibels(AudioGroup group) => State.Decibels(group);

    public static void SetDecibels(AudioGroup group, double decibels) => State.SetDecibels(group, decibels);
}
