namespace Engine;

/// <summary>Plays one sound at a time: each next one fades in while the last fades out.</summary>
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

    /// <summary>Seconds.</summary>
    public double CrossFade { get; set; }

    /// <summary>What plays, or played last.</summary>
    public Voice? Current { get; private set; }

    /// <summary>Switched off, the track goes on unheard.</summary>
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
