using Engine;

namespace Verdanth;

/// <summary>Something that can sound: its id, when it may be heard, and the voice that it has while it plays.</summary>
public abstract class PlaySoundBase : PlayConditionBase, IPooled
{
    // Cut off in the middle of a wave, a sound would crack.
    private const float ShortestFade = 0.05f;

    private readonly TweenSlot _muteTweener = new();
    private Voice? _audioObject;

    public abstract ESoundType SoundType { get; }

    [RowOf(SoundManager.Ids)]
    public string AudioIdByToolkit { get; set; } = "";

    /// <summary>The lower number wins.</summary>
    public int Priority { get; set; } = 128;

    public Signal<PlaySoundBase> OnStopListener { get; } = new();

    /// <summary>Until it is told to stop, though it may still fade.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>It runs on, silent.</summary>
    public bool IsMute { get; private set; }

    public bool IsPaused => _audioObject?.IsPaused == true;

    /// <summary>False when there is no such sound.</summary>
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
        _audioObject?.Stop(Math.Max(fadeOutSec, ShortestFade), notify);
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

    // It may have begun anew while the old voice was fading.
    private void OnStop(Voice voice)
    {
        if (voice != _audioObject)
            return;
        _audioObject = null;
        IsPlaying = false;
        OnStopListener.Raise(this);
    }
}

/// <summary>Music.</summary>
public sealed class BGMBase : PlaySoundBase
{
    public override ESoundType SoundType => ESoundType.BGM;

    protected override Voice Start(AudioClip clip) => Audio.Music.Play(clip);

    /// <summary>Music is never cut off.</summary>
    public override void StopWithoutNotify(bool notify, float fadeOutSec) =>
        base.StopWithoutNotify(notify, Math.Max(fadeOutSec, (float)Audio.Music.CrossFade));
}

/// <summary>What surrounds the listener.</summary>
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

/// <summary>A sound of something that happens.</summary>
public sealed class SFXBase : PlaySoundBase
{
    public override ESoundType SoundType => ESoundType.SFX;

    protected override Voice Start(AudioClip clip) => Audio.Play(clip, group: SoundHelper.GroupOf(AudioIdByToolkit));
}
