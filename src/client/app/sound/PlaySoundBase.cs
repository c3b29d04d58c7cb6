namespace Verdanth;

/// <summary>A sound: its id, when it may be heard, and the voice that plays it.</summary>
public abstract class PlaySoundBase : PlayConditionBase, IPooled
{
    // A sound that stops is faded out for at least this time, since it would crack if it were cut off.
    private const float ShortestFadeSeconds = 0.05f;

    private readonly TweenSlot _muteTweener = new();
    private Voice? _audioObject;

    public abstract ESoundType SoundType { get; }

    [RowOf(SoundManager.Ids)]
    public string AudioIdByToolkit { get; set; } = "";

    /// <summary>Where only one sound can play, the one with the lowest number does.</summary>
    public int Priority { get; set; } = 128;

    public Signal<PlaySoundBase> OnStopListener { get; } = new();

    /// <summary>True until the sound is told to stop; it may fade out after that.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>True while the sound plays on without being heard.</summary>
    public bool IsMute { get; private set; }

    public bool IsPaused => _audioObject?.IsPaused == true;

    /// <summary>Starts the sound. Returns false when there is none with this id.</summary>
    public bool Play(float fadeInSec = 0)
    {
        if (Audio.Find(AudioIdByToolkit) is not { } clip)
            return false;
        _audioObject = Start(clip);
        _audioObject.Completed = _audioObject.Stopped = OnStop;
        if (fadeInSec > 0)
            _audioObject.FadeIn(fadeInSec);
        IsPlaying = true;
        IsMute = false;
        return true;
    }

    public void Stop(float fadeOutSec = 0) => StopWithoutNotify(true, fadeOutSec);

    public virtual void StopWithoutNotify(bool notify, float fadeOutSec)
    {
        IsPlaying = false;
        _audioObject?.Stop(Math.Max(fadeOutSec, ShortestFadeSeconds), notify);
        if (!notify)
            _audioObject = null;
    }

    public void Mute(float fadeOutTime) => FadeVolume(true, 0, fadeOutTime);

    public void Unmute(float fadeInTime) => FadeVolume(false, 1, fadeInTime);

    public void Pause(float fadeOutTime) => _audioObject?.Pause(fadeOutTime);

    public void UnPause(float fadeInTime) => _audioObject?.Resume(fadeInTime);

    public void OnReused() { }

    public void OnReturn() => End();

    protected override void OnDestroyed() => End();

    protected abstract Voice Start(AudioClip clip);

    private void End()
    {
        IsMute = false;
        _muteTweener.Kill();
        StopWithoutNotify(false, 0);
    }

    private void FadeVolume(bool mute, float volume, float seconds)
    {
        IsMute = mute;
        if (_audioObject is not { } voice)
            return;
        if (seconds > 0)
            _muteTweener.Start(() => Tween.Float(Use, () => voice.Volume, value => voice.Volume = value, volume, seconds));
        else
        {
            _muteTweener.Kill();
            voice.Volume = volume;
        }
    }

    // Ignores the end of an old voice that was fading out when the sound was started again.
    private void OnStop(Voice voice)
    {
        if (voice != _audioObject)
            return;
        _audioObject = null;
        IsPlaying = false;
        OnStopListener.Raise(this);
    }
}

/// <summary>Background music.</summary>
public sealed class BGMBase : PlaySoundBase
{
    public override ESoundType SoundType => ESoundType.BGM;

    protected override Voice Start(AudioClip clip) => Audio.Music.Play(clip);

    /// <summary>Always fades the music out.</summary>
    public override void StopWithoutNotify(bool notify, float fadeOutSec) =>
        base.StopWithoutNotify(notify, Math.Max(fadeOutSec, (float)Audio.Music.CrossFade));
}

/// <summary>Background noise, such as wind or a town's bustle.</summary>
public sealed class AmbienceSoundBase : PlaySoundBase
{
    public EAmbienceType AmbienceType { get; set; }

    public override ESoundType SoundType => ESoundType.Ambience;

    protected override Voice Start(AudioClip clip)
    {
        var voice = AmbienceType == EAmbienceType.Main ? Audio.Ambience.Play(clip) : Audio.Play(clip);
        voice.FadeIn(Audio.Ambience.CrossFade);
        return voice;
    }

    public override void StopWithoutNotify(bool notify, float fadeOutSec) => base.StopWithoutNotify(notify, Math.Max(fadeOutSec, 0.5f));
}

/// <summary>A sound effect.</summary>
public sealed class SFXBase : PlaySoundBase
{
    public override ESoundType SoundType => ESoundType.SFX;

    protected override Voice Start(AudioClip clip) => Audio.Play(clip, group: SoundHelper.GroupOf(AudioIdByToolkit));
}
