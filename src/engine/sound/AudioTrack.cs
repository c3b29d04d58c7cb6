namespace Engine;

/// <summary>Plays one sound at a time: the next one fades in while the last one fades out.</summary>
public sealed class AudioTrack
{
    private readonly AudioState _audio;
    private readonly AudioGroup _group;
    private bool _isOn = true;

    internal AudioTrack(AudioState audio, AudioGroup group, double crossFade)
    {
        _audio = audio;
        _group = group;
        CrossFade = crossFade;
    }

    /// <summary>Seconds in which one sound replaces another.</summary>
    public double CrossFade { get; set; }

    /// <summary>The sound that plays, or that played last.</summary>
    public Voice? Current { get; private set; }

    /// <summary>False makes the track silent; its sound goes on unheard.</summary>
    public bool IsOn
    {
        get => _isOn;
        set
        {
            _isOn = value;
            if (Current is { } voice)
                voice.IsOn = value;
        }
    }

    public Voice Play(AudioClip? clip, SceneObject? at = null, float volume = 1)
    {
        var replaces = Current is { IsOver: false };
        Current?.Stop(CrossFade);
        var voice = _audio.Play(clip, at, _group, volume);
        voice.IsOn = _isOn;
        if (replaces)
            voice.FadeIn(CrossFade);
        Current = voice;
        return voice;
    }

    public void Stop() => Current?.Stop(CrossFade);
}
