using Raylib_cs;

namespace Engine;

/// Plays through the drawing library: short sounds from memory, long ones and those that go round from their file.
internal sealed class SoundDevice : AudioDevice
{
    // A frame may take a third of a second before music breaks off.
    private const int StreamSamples = 16384;
    private const double LongSeconds = 12;

    private readonly string _folder;
    private readonly Task _opening;
    private readonly List<Playing> _playing = [];
    private readonly Dictionary<AudioClip, Samples> _samples = [];
    private readonly List<Samples> _old = [];
    private float _volume = 1;
    private bool _isOpen;

    /// The system may take a while to name its device, so that happens beside the start.
    public SoundDevice(string contentFolder)
    {
        _folder = Path.Combine(contentFolder, AudioClips.Folder);
        _opening = Task.Run(static () =>
        {
            AlsaErrors.Hide();
            Raylib.InitAudioDevice();
        });
    }

    protected internal override float Volume
    {
        set
        {
            _volume = value;
            if (_isOpen) Raylib.SetMasterVolume(value);
        }
    }

    protected internal override Heard Play(AudioClip clip, float volume)
    {
        Playing playing = clip.Loops || clip.Seconds > LongSeconds ? new Stream(FileOf(clip), clip.Loops) : new Shot(SamplesOf(clip));
        playing.Volume = volume;
        _playing.Add(playing);
        return playing;
    }

    protected internal override void Advance()
    {
        if (_playing.Count == 0 || !_isOpen && !Open()) return;
        var kept = 0;
        for (var i = 0; i < _playing.Count; i++)
            if (_playing[i].Advance()) _playing[kept++] = _playing[i];
        _playing.RemoveRange(kept, _playing.Count - kept);
    }

    protected internal override void Forget(AudioClip clip)
    {
        // Whoever still plays the old samples needs them.
        if (_samples.Remove(clip, out var old)) _old.Add(old);
    }

    public void Close()
    {
        _opening.Wait();
        if (!Raylib.IsAudioDeviceReady()) return;
        foreach (var playing in _playing) playing.End();
        foreach (var samples in _samples.Values.Concat(_old)) samples.Unload();
        Raylib.CloseAudioDevice();
    }

    private bool Open()
    {
        if (!_opening.IsCompleted) return false;
        if (!Raylib.IsAudioDeviceReady())
        {
            // Nobody will hear it.
            _playing.Clear();
            return false;
        }
        Raylib.SetAudioStreamBufferSizeDefault(StreamSamples);
        Raylib.SetMasterVolume(_volume);
        return _isOpen = true;
    }

    private string FileOf(AudioClip clip) => Path.Combine(_folder, clip.Path + ".qoa");

    private Samples SamplesOf(AudioClip clip)
    {
        if (!_samples.TryGetValue(clip, out var samples)) _samples.Add(clip, samples = new Samples(FileOf(clip), _opening));
        return samples;
    }

    /// The decoded samples of one clip, and the players that share them.
    private sealed class Samples(string file, Task opened)
    {
        private readonly Task<Sound> _loading = Task.Run(async () =>
        {
            var stored = await File.ReadAllBytesAsync(file).ConfigureAwait(false);
            await opened.ConfigureAwait(false);
            if (!Raylib.IsAudioDeviceReady()) return default;
            var wave = Raylib.LoadWaveFromMemory(".qoa", stored);
            try { return Raylib.LoadSoundFromWave(wave); }
            finally { Raylib.UnloadWave(wave); }
        });
        private readonly Stack<Sound> _idle = [];
        private readonly List<Sound> _players = [];

        public bool IsOver => _loading.IsCompleted;

        /// False when the file could not be read.
        public bool TryTake(out Sound player)
        {
            if (_idle.TryPop(out player)) return true;
            if (!_loading.IsCompletedSuccessfully || !Raylib.IsSoundValid(_loading.Result)) return false;
            player = Raylib.LoadSoundAlias(_loading.Result);
            _players.Add(player);
            return true;
        }

        public void GiveBack(Sound player) => _idle.Push(player);

        public void Unload()
        {
            Task.WaitAny(_loading);
            foreach (var player in _players) Raylib.UnloadSoundAlias(player);
            if (_loading.IsCompletedSuccessfully && Raylib.IsSoundValid(_loading.Result)) Raylib.UnloadSound(_loading.Result);
        }
    }

    private abstract class Playing : Heard
    {
        private float _toldVolume = -1;
        private bool _toldPause, _isPlaying;

        /// Returns false when it is over.
        public bool Advance()
        {
            if (!_isPlaying)
            {
                if (IsStopped) return false;
                // What was over before it could begin is too late.
                if (!CanBegin) return !IsLeft;
                if (IsPaused) return true;
                if (!Begin()) return false;
                _isPlaying = true;
            }
            if (_toldVolume != Volume) SetVolume(_toldVolume = Volume);
            if (_toldPause != IsPaused) SetPause(_toldPause = IsPaused);
            if (!IsStopped && (IsPaused || GoesOn())) return true;
            End();
            return false;
        }

        public void End()
        {
            if (_isPlaying) Finish();
            _isPlaying = false;
        }

        protected virtual bool CanBegin => true;
        protected abstract bool Begin();
        protected abstract bool GoesOn();
        protected abstract void SetVolume(float volume);
        protected abstract void SetPause(bool pause);
        protected abstract void Finish();
    }

    private sealed class Shot(Samples samples) : Playing
    {
        private Sound _player;

        protected override bool CanBegin => samples.IsOver;

        protected override bool Begin()
        {
            if (!samples.TryTake(out _player)) return false;
            Raylib.SetSoundVolume(_player, Volume);
            Raylib.PlaySound(_player);
            return true;
        }

        protected override bool GoesOn() => Raylib.IsSoundPlaying(_player);

        protected override void SetVolume(float volume) => Raylib.SetSoundVolume(_player, volume);

        protected override void SetPause(bool pause)
        {
            if (pause) Raylib.PauseSound(_player);
            else Raylib.ResumeSound(_player);
        }

        protected override void Finish()
        {
            Raylib.StopSound(_player);
            samples.GiveBack(_player);
        }
    }

    private sealed class Stream(string file, bool loops) : Playing
    {
        private Music _music;

        protected override bool Begin()
        {
            _music = Raylib.LoadMusicStream(file);
            if (!Raylib.IsMusicValid(_music)) return false;
            _music.Looping = loops;
            Raylib.SetMusicVolume(_music, Volume);
            Raylib.PlayMusicStream(_music);
            return true;
        }

        protected override bool GoesOn()
        {
            Raylib.UpdateMusicStream(_music);
            return Raylib.IsMusicStreamPlaying(_music);
        }

        protected override void SetVolume(float volume) => Raylib.SetMusicVolume(_music, volume);

        protected override void SetPause(bool pause)
        {
            if (pause) Raylib.PauseMusicStream(_music);
            else Raylib.ResumeMusicStream(_music);
        }

        protected override void Finish() => Raylib.UnloadMusicStream(_music);
    }
}
