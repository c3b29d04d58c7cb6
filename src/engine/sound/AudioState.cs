namespace Engine;

/// <summary>Plays the sounds of one run.</summary>
internal sealed class AudioState : RuntimePart
{
    private const double SilentDecibels = -80;

    private readonly List<Voice> _voices = [];
    private readonly double[] _decibels = new double[Enum.GetValues<AudioGroup>().Length];
    private readonly float[] _factors = [.. Enum.GetValues<AudioGroup>().Select(_ => 1f)];
    private bool _muted;

    public AudioState()
    {
        Music = new AudioTrack(this, AudioGroup.Music, 2);
        Ambience = new AudioTrack(this, AudioGroup.Effects, 3);
    }

    public static AudioState Current => Runtime.Part<AudioState>();

    public AudioClips Clips { get; } = new();
    public AudioDevice? Device { get; private set; }
    public AudioTrack Music { get; }
    public AudioTrack Ambience { get; }

    public bool Muted
    {
        get => _muted;
        set
        {
            _muted = value;
            TellVolume();
        }
    }

    protected internal override void Begin(Runtime runtime)
    {
        var content = runtime.Options.ContentFolder;
        Clips.Read(content);
        Device = runtime.Host.Audio;
        runtime.At(FrameStep.Motion, Advance);
        if (!runtime.Options.WatchContent)
            return;
        Assets.Refreshed.Listen(path =>
        {
            if (!path.StartsWith(AudioClips.Folder + "/", StringComparison.Ordinal))
                return;
            Clips.Read(content);
            foreach (var clip in Clips.All)
                if (path == $"{AudioClips.Folder}/{clip.Path}.qoa")
                    Device?.Forget(clip);
        });
    }

    public Voice Play(AudioClip? clip, SceneObject? at, AudioGroup group, float volume)
    {
        var voice = new Voice(this, clip, group, at, volume);
        _voices.Add(voice);
        return voice;
    }

    public double Decibels(AudioGroup group) => _decibels[(int)group];

    public void SetDecibels(AudioGroup group, double decibels)
    {
        _decibels[(int)group] = decibels = Math.Clamp(decibels, SilentDecibels, 0);
        _factors[(int)group] = decibels <= SilentDecibels ? 0 : (float)Math.Pow(10, decibels / 20);
        if (group == AudioGroup.Master)
            TellVolume();
    }

    /// <summary>
    /// Returns the factor for the volume of a group's sounds. It is 1 for `Master`, which the device applies to everything.
    /// </summary>
    public float Factor(AudioGroup group) => group == AudioGroup.Master ? 1 : _factors[(int)group];

    /// <summary>
    /// Whether the same sound has begun in this frame already. It is then heard only once, since two at the same moment would be twice as
    /// loud.
    /// </summary>
    public bool IsBeginning(AudioClip clip)
    {
        if (clip.Loops)
            return false;
        for (var i = _voices.Count - 1; i >= 0 && _voices[i].Began == GameClock.Frame; i--)
            if (_voices[i].Clip == clip && _voices[i].Power > 0)
                return true;
        return false;
    }

    private void CountCrowds()
    {
        foreach (var voice in _voices)
            if (voice.Clip is { Loops: true } clip)
                clip.Crowd = 0;
        foreach (var voice in _voices)
            if (voice.Clip is { Loops: true } clip)
                clip.Crowd += voice.Power;
    }

    private void TellVolume()
    {
        if (Device is { } device)
            device.Volume = _muted ? 0 : _factors[(int)AudioGroup.Master];
    }

    private void Advance()
    {
        CountCrowds();
        // Voices that begin meanwhile are added at the end, and wait for the next frame.
        var (count, kept) = (_voices.Count, 0);
        for (var i = 0; i < count; i++)
            if (_voices[i].Advance(GameClock.RealDelta))
                _voices[kept++] = _voices[i];
        _voices.RemoveRange(kept, count - kept);
        Device?.Advance();
    }
}
