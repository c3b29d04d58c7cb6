using Raylib_cs;

namespace Engine;

/// <summary>
/// Plays sounds through the drawing library, on a thread of its own, so that music goes on during a long frame. Short sounds are kept in
/// memory. Long and looping ones are read from their file while they play.
/// </summary>
internal sealed class SoundDevice : AudioDevice
{
    // Samples kept ready for music. With these, the thread may be late by a third of a second before the music breaks off.
    private const int StreamSamples = 16384;

    // Longest time between two updates while anything plays. Usually each frame of the game causes one.
    private const int UpdateMilliseconds = 100;

    // Longer sounds are read from their file while they play.
    private const double LongSeconds = 12;

    private readonly string _folder;
    private readonly Thread _thread;
    private readonly AutoResetEvent _wake = new(false);
    private readonly Lock _lock = new();
    private readonly List<Playing> _added = [];
    private readonly List<AudioClip> _forgotten = [];

    // Used only by the sound thread.
    private readonly List<Playing> _playing = [];
    private readonly Dictionary<AudioClip, Samples> _samples = [];
    private readonly List<Samples> _old = [];

    private volatile float _volume = 1;
    private volatile bool _isBusy,
        _isClosing;
    private bool _hasNoDevice;

    public SoundDevice(string contentFolder)
    {
        _folder = Path.Combine(contentFolder, AudioClips.Folder);
        _thread = new Thread(Run)
        {
            Name = "Sound",
            IsBackground = true,
            Priority = ThreadPriority.AboveNormal,
        };
        _thread.Start();
    }

    protected internal override float Volume
    {
        set => _volume = value;
    }

    protected internal override Heard Play(AudioClip clip, float volume)
    {
        Playing playing = clip.Loops || clip.Seconds > LongSeconds ? new Stream(this, clip) : new Shot(this, clip);
        playing.Volume = volume;
        lock (_lock)
        {
            if (_hasNoDevice)
                return playing;
            _added.Add(playing);
        }
        _isBusy = true;
        return playing;
    }

    protected internal override void Advance()
    {
        if (_isBusy)
            _wake.Set();
    }

    protected internal override void Forget(AudioClip clip)
    {
        lock (_lock)
            if (!_hasNoDevice)
                _forgotten.Add(clip);
    }

    public void Close()
    {
        _isClosing = true;
        _wake.Set();
        _thread.Join();
    }

    private void Run()
    {
        AlsaErrors.Hide();
        Raylib.InitAudioDevice();
        // Without a device nothing is heard, and nothing need be updated here: the game measures by itself how long a sound lasts.
        if (!Raylib.IsAudioDeviceReady())
        {
            lock (_lock)
            {
                _hasNoDevice = true;
                _added.Clear();
                _forgotten.Clear();
            }
            return;
        }
        Raylib.SetAudioStreamBufferSizeDefault(StreamSamples);
        var volume = 1f;
        while (!_isClosing)
        {
            if (volume != _volume)
                Raylib.SetMasterVolume(volume = _volume);
            try
            {
                AdvanceAll();
            }
            catch (Exception e)
            {
                Log.Exception(e, "sound");
            }
            _wake.WaitOne(_isBusy ? UpdateMilliseconds : Timeout.Infinite);
        }
        foreach (var playing in _playing)
            playing.End();
        foreach (var samples in _samples.Values.Concat(_old))
            samples.Unload();
        Raylib.CloseAudioDevice();
    }

    private void AdvanceAll()
    {
        lock (_lock)
        {
            _playing.AddRange(_added);
            _added.Clear();
            // The old samples are unloaded when the device closes, since a sound may still be playing them.
            foreach (var clip in _forgotten)
                if (_samples.Remove(clip, out var old))
                    _old.Add(old);
            _forgotten.Clear();
        }
        var kept = 0;
        for (var i = 0; i < _playing.Count; i++)
            if (_playing[i].Advance())
                _playing[kept++] = _playing[i];
        _playing.RemoveRange(kept, _playing.Count - kept);
        lock (_lock)
            _isBusy = _playing.Count + _added.Count > 0;
    }

    private string FileOf(AudioClip clip) => Path.Combine(_folder, clip.Path + ".qoa");

    private Samples SamplesOf(AudioClip clip)
    {
        if (!_samples.TryGetValue(clip, out var samples))
            _samples.Add(clip, samples = new Samples(FileOf(clip)));
        return samples;
    }

    /// <summary>The decoded samples of one clip, and the players that share them.</summary>
    private sealed class Samples(string file)
    {
        private readonly Sound _sound = Raylib.LoadSound(file);
        private readonly Stack<Sound> _idle = [];
        private readonly List<Sound> _players = [];

        /// <summary>Returns a player for the clip. False when the file could not be read.</summary>
        public bool TryTake(out Sound player)
        {
            if (_idle.TryPop(out player))
                return true;
            if (!Raylib.IsSoundValid(_sound))
                return false;
            player = Raylib.LoadSoundAlias(_sound);
            _players.Add(player);
            return true;
        }

        public void GiveBack(Sound player) => _idle.Push(player);

        public void Unload()
        {
            foreach (var player in _players)
                Raylib.UnloadSoundAlias(player);
            if (Raylib.IsSoundValid(_sound))
                Raylib.UnloadSound(_sound);
        }
    }

    private abstract class Playing : Heard
    {
        private float _toldVolume = -1;
        private bool _toldPause,
            _isPlaying;

        /// <summary>Updates the sound. False when it is over.</summary>
        public bool Advance()
        {
            if (!_isPlaying)
            {
                // A sound that was ended before it could begin is not played.
                if (IsStopped || IsLeft)
                    return false;
                if (IsPaused)
                    return true;
                if (!Begin())
                    return false;
                _isPlaying = true;
            }
            if (_toldVolume != Volume)
                SetVolume(_toldVolume = Volume);
            if (_toldPause != IsPaused)
                SetPause(_toldPause = IsPaused);
            if (!IsStopped && (_toldPause || GoesOn()))
                return true;
            End();
            return false;
        }

        public void End()
        {
            if (_isPlaying)
                Finish();
            _isPlaying = false;
        }

        protected abstract bool Begin();
        protected abstract bool GoesOn();
        protected abstract void SetVolume(float volume);
        protected abstract void SetPause(bool pause);
        protected abstract void Finish();
    }

    private sealed class Shot(SoundDevice device, AudioClip clip) : Playing
    {
        private Samples? _samples;
        private Sound _player;

        protected override bool Begin()
        {
            _samples = device.SamplesOf(clip);
            if (!_samples.TryTake(out _player))
                return false;
            Raylib.SetSoundVolume(_player, Volume);
            Raylib.PlaySound(_player);
            return true;
        }

        protected override bool GoesOn() => Raylib.IsSoundPlaying(_player);

        protected override void SetVolume(float volume) => Raylib.SetSoundVolume(_player, volume);

        protected override void SetPause(bool pause)
        {
            if (pause)
                Raylib.PauseSound(_player);
            else
                Raylib.ResumeSound(_player);
        }

        protected override void Finish()
        {
            Raylib.StopSound(_player);
            _samples!.GiveBack(_player);
        }
    }

    private sealed class Stream(SoundDevice device, AudioClip clip) : Playing
    {
        private readonly AudioClip _clip = clip;
        private Music _music;

        // Whether the same short loop is playing already. In step, both would sound like one twice as loud, so this one begins at another
        // point.
        private bool HasTwin => _clip is { Loops: true, Seconds: < LongSeconds } && device._playing.Exists(IsTwin);

        protected override bool Begin()
        {
            _music = Raylib.LoadMusicStream(device.FileOf(_clip));
            if (!Raylib.IsMusicValid(_music))
                return false;
            _music.Looping = _clip.Loops;
            Raylib.SetMusicVolume(_music, Volume);
            Raylib.PlayMusicStream(_music);
            if (HasTwin)
                Raylib.SeekMusicStream(_music, (float)(_clip.Seconds * Random.Shared.NextDouble()));
            return true;
        }

        private bool IsTwin(Playing other) => other != this && other is Stream stream && stream._clip == _clip;

        protected override bool GoesOn()
        {
            Raylib.UpdateMusicStream(_music);
            return Raylib.IsMusicStreamPlaying(_music);
        }

        protected override void SetVolume(float volume) => Raylib.SetMusicVolume(_music, volume);

        protected override void SetPause(bool pause)
        {
            if (pause)
                Raylib.PauseMusicStream(_music);
            else
                Raylib.ResumeMusicStream(_music);
        }

        protected override void Finish() => Raylib.UnloadMusicStream(_music);
    }
}
