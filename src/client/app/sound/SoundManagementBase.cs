namespace Verdanth;

/// <summary>A channel of the sound manager. Checks which of its sounds may play, but only when something has changed.</summary>
public abstract class SoundManagementBase
{
    public bool NeedToRefresh { get; set; }

    public void Refresh()
    {
        if (!NeedToRefresh)
            return;
        NeedToRefresh = false;
        RefreshInner();
    }

    protected abstract void RefreshInner();
}

/// <summary>
/// A channel that plays one sound at a time: of the registered sounds that may be heard now, the one with the lowest priority number. If
/// none may be heard, the last one goes on.
/// </summary>
public abstract class TrackManagement<T> : SoundManagementBase
    where T : PlaySoundBase
{
    // The priority of sounds that `Play` makes. The lowest number is played; the map's own sounds usually have 128.
    private const int PriorityById = 64;

    private readonly List<T> _cached = [];
    private readonly Dictionary<string, T> _originCopyMap = [];

    public T? CurrentPlaying { get; private set; }

    /// <summary>The template for sounds of which only the id is known.</summary>
    protected abstract Template? Template { get; }

    /// <summary>Registers the sound with this id, so that the next `Refresh` may start it. Returns null for an empty id.</summary>
    public T? Play(string? audioId)
    {
        if (string.IsNullOrEmpty(audioId))
            return null;
        if (_originCopyMap.TryGetValue(audioId, out var known))
            return known;
        if (Template?.Make(SoundManager.Instance.Owner).Find<T>() is not { } sound)
            return null;
        sound.AudioIdByToolkit = audioId;
        sound.Priority = PriorityById;
        return Register(sound);
    }

    /// <summary>Ends a sound that `Play` has made.</summary>
    public void Stop(T? sound)
    {
        if (!sound.IsAlive())
            return;
        Unregister(sound);
        sound.Owner.Destroy();
    }

    /// <summary>Registers a sound. If one with the same id is registered already, that one is returned and stays.</summary>
    public virtual T Register(T sound)
    {
        if (_originCopyMap.TryGetValue(sound.AudioIdByToolkit, out var known) && known.IsAlive())
            return known;
        _originCopyMap[sound.AudioIdByToolkit] = sound;
        _cached.Add(sound);
        NeedToRefresh = true;
        return sound;
    }

    public virtual void Unregister(T sound)
    {
        if (!_originCopyMap.Remove(sound.AudioIdByToolkit, out var known))
            return;
        _cached.Remove(known);
        if (known == CurrentPlaying)
        {
            CurrentPlaying = null;
            NeedToRefresh = true;
        }
        known.Stop();
    }

    protected override void RefreshInner()
    {
        _cached.RemoveAll(static sound => !sound.IsAlive());
        var first = _cached.Where(static sound => sound.IsPlayable()).MinBy(static sound => sound.Priority);
        if (first is null || first == CurrentPlaying)
            return;
        // The audio track fades from the old sound to the new one by itself.
        CurrentPlaying = first;
        first.Play();
    }
}

public sealed class BGMManagement : TrackManagement<BGMBase>
{
    protected override Template? Template => SoundDefaultResource.Instance.BGMBase;
}

/// <summary>Plays one main ambience at a time, and beside it all others whose conditions hold.</summary>
public sealed class AmbienceManagement : TrackManagement<AmbienceSoundBase>
{
    private const float FadeSeconds = 0.5f;

    private readonly List<AmbienceSoundBase> _subAmbienceSounds = [];

    protected override Template? Template => SoundDefaultResource.Instance.AMBBase;

    public override AmbienceSoundBase Register(AmbienceSoundBase sound)
    {
        if (sound.AmbienceType == EAmbienceType.Main)
            return base.Register(sound);
        if (!_subAmbienceSounds.Contains(sound))
            _subAmbienceSounds.Add(sound);
        NeedToRefresh = true;
        return sound;
    }

    public override void Unregister(AmbienceSoundBase sound)
    {
        if (sound.AmbienceType == EAmbienceType.Main)
            base.Unregister(sound);
        else if (_subAmbienceSounds.Remove(sound))
            sound.Stop();
    }

    protected override void RefreshInner()
    {
        base.RefreshInner();
        _subAmbienceSounds.RemoveAll(static sound => !sound.IsAlive());
        foreach (var sound in _subAmbienceSounds)
        {
            if (sound.IsPlaying == sound.IsPlayable())
                continue;
            if (sound.IsPlaying)
                sound.Stop(FadeSeconds);
            else
                sound.Play(FadeSeconds);
        }
    }
}
