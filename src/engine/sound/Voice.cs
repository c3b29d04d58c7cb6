namespace Engine;

/// <summary>
/// One playing sound. It ends once: by itself, by `Stop`, or with the use of the object that it belongs to. Its time passes whether anybody
/// hears it or not.
/// </summary>
public sealed class Voice : IDisposable
{
    private const double EndlessSeconds = 1e9;

    private readonly AudioState _audio;
    private readonly Lifetime? _lifetime;
    private readonly AudioDevice.Heard? _heard;
    private double _left;
    private float _fade = 1,
        _fadeTo = 1,
        _fadeStep;
    private bool _stopping;

    internal Voice(AudioState audio, AudioClip? clip, AudioGroup group, SceneObject? at, float volume)
    {
        _audio = audio;
        Clip = clip;
        Group = group;
        Volume = volume;
        // A clip that repeats never ends by itself.
        _left = clip switch
        {
            null => 0,
            { Loops: true } => EndlessSeconds,
            _ => clip.Seconds,
        };
        _lifetime = at?.Use;
        if (_lifetime is { IsOver: true })
            _left = 0;
        else if (clip is not null && !audio.IsBeginning(clip))
            _heard = audio.Device?.Play(clip, Loudness);
        _lifetime?.Add(this);
    }

    public AudioClip? Clip { get; }
    public AudioGroup Group { get; }

    internal long Began { get; } = GameClock.Frame;

    /// <summary>The sound's own volume from 0 to 1. That of its group is applied as well.</summary>
    public float Volume { get; set; }

    /// <summary>True from the call of `Pause` on, even while the sound still fades out.</summary>
    public bool IsPaused { get; private set; }

    public bool IsOver { get; private set; }

    public Action<Voice>? Completed { get; set; }

    /// <summary>Called when the sound was stopped before its end.</summary>
    public Action<Voice>? Stopped { get; set; }

    /// <summary>False while its track is switched off: the sound goes on unheard.</summary>
    internal bool IsOn { get; set; } = true;

    /// <summary>How much this voice adds to `AudioClip.Crowd`.</summary>
    internal float Power => IsOn && !IsOver ? Volume * _fade * Volume * _fade : 0;

    private float Loudness => IsOn ? Volume * _fade * _audio.Factor(Group) * (Clip?.Share ?? 1) : 0;

    /// <summary>Begins silent and rises to full volume.</summary>
    public void FadeIn(double seconds)
    {
        _fade = 0;
        FadeTo(1, seconds);
    }

    public void Pause(double fadeOut = 0)
    {
        if (IsPaused || IsOver)
            return;
        IsPaused = true;
        FadeTo(0, fadeOut);
    }

    public void Resume(double fadeIn = 0)
    {
        if (!IsPaused || _stopping)
            return;
        IsPaused = false;
        FadeTo(1, fadeIn);
    }

    /// <summary>Stops the sound, after fading it out for `fadeOut` seconds. Without `tell`, `Stopped` is not called.</summary>
    public void Stop(double fadeOut = 0, bool tell = true)
    {
        if (IsOver)
            return;
        if (!tell)
            (Completed, Stopped) = (null, null);
        _stopping = true;
        if (fadeOut > 0 && _fade > 0)
            FadeTo(0, fadeOut);
        else
            End(completed: false);
    }

    /// <summary>Returns false when the voice has ended.</summary>
    internal bool Advance(double seconds)
    {
        if (IsOver)
            return false;
        if (_fade != _fadeTo)
        {
            var next = _fade + _fadeStep * (float)seconds;
            _fade = _fadeStep > 0 ? Math.Min(next, _fadeTo) : Math.Max(next, _fadeTo);
        }
        var rests = IsPaused && _fade == 0;
        if (!rests)
            _left -= seconds;
        if (_stopping && _fade == 0)
            End(completed: false);
        else if (_left <= 0)
            End(completed: true);
        else
            Tell(rests);
        return !IsOver;
    }

    private void FadeTo(float target, double seconds)
    {
        _fadeTo = target;
        if (seconds <= 0)
            _fade = target;
        else
            _fadeStep = (float)((target - _fade) / seconds);
        Tell(IsPaused && _fade == 0);
    }

    private void Tell(bool rests)
    {
        if (_heard is null)
            return;
        _heard.IsPaused = rests;
        _heard.Volume = Loudness;
    }

    private void End(bool completed)
    {
        IsOver = true;
        _lifetime?.Remove(this);
        if (_heard is not null)
            (_heard.IsLeft, _heard.IsStopped) = (completed, !completed);
        var told = completed ? Completed : Stopped;
        (Completed, Stopped) = (null, null);
        try
        {
            told?.Invoke(this);
        }
        catch (Exception e)
        {
            Log.Exception(e, Clip?.Path);
        }
    }

    void IDisposable.Dispose() => Stop();
}
