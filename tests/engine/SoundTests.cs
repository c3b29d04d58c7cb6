/*
 * Plays sounds through a host whose audio device makes no noise but records what it is told. The
 * constructor writes a sound list, starts a runtime with a held clock, and the tests then move
 * time with Step and Run. Voice is the side that callers hold, while the entries in Played show
 * what reached the device. Play attaches callbacks that write to a list, which Happened reads and
 * empties.
 */
using Engine;
using Xunit;

namespace Tests.Engine;

public sealed class SoundTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;
    private readonly Runtime _runtime;
    private readonly Ears _ears = new();
    private readonly List<string> _events = [];

    public SoundTests()
    {
        Directory.CreateDirectory(Path.Combine(_folder, "sounds"));
        // Columns are split by tabs: path, length in seconds, loop mark and names. Click and tap
        // are two names of one clip. The list must be there before the runtime starts on this
        // folder.
        File.WriteAllText(
            Path.Combine(_folder, "sounds/list.txt"),
            "ui/click\t0.5\t\tclick tap\nmusic/day\t60\tloop\tday\nmusic/night\t60\tloop\tnight\n"
        );
        _runtime = Runtime.Start(
            new RuntimeOptions
            {
                HeldClock = true,
                ContentFolder = _folder,
                Host = _ears,
            }
        );
    }

    [Fact]
    public void A_voice_ends_once_by_itself_or_by_being_stopped()
    {
        var whole = Play("click");
        var stopped = Play("tap");
        var quiet = Play("click");
        var unknown = Play("nonsense");
        var paused = Play("click");
        paused.Pause();
        stopped.Stop();
        // Ends the voice without either callback, so quiet must not show up in any of the records
        // below.
        quiet.Stop(tell: false);
        Assert.Equal("tap stopped", Happened());
        _runtime.Run(0.3);
        // An unknown sound completes as well, so code that waits for its end doesn't hang.
        Assert.Equal("nonsense completed", Happened());
        _runtime.Run(0.3);
        // After 0.6 seconds the clip of 0.5 is over. The paused voice hasn't moved on and needs
        // its full length after Resume.
        Assert.Equal("click completed", Happened());
        // Stopping a voice that has completed tells nothing more.
        whole.Stop();
        paused.Resume();
        _runtime.Run(0.6);
        Assert.Equal("click completed", Happened());
        Assert.True(unknown.IsOver && quiet.IsOver);
    }

    [Fact]
    public void A_voice_ends_with_the_use_of_its_object()
    {
        var bird = new SceneObject("Bird");
        // This clip loops and would not end by itself; only the loss of its object stops it.
        var voice = Play("day", bird);
        bird.DestroyNow();
        Assert.True(voice.IsOver);
        Assert.Equal("day stopped", Happened());
        Assert.True(_ears.Played[0].IsStopped);
    }

    [Fact]
    public void Volumes_multiply_and_fades_take_their_time()
    {
        Audio.SetDecibels(AudioGroup.Effects, -6);
        var voice = Audio.Play(Audio.Find("day"), volume: 0.5f);
        var heard = _ears.Played[0];
        // -6 decibels are about half, and half of the voice's own 0.5 is 0.25.
        Assert.Equal(0.25f, heard.Volume, 0.01f);
        voice.Pause(1);
        _runtime.Run(0.5);
        // The voice counts as paused at once, but the device plays on until the fade of one second
        // is over. Halfway through, the volume is half of 0.25.
        Assert.True(voice.IsPaused && !heard.IsPaused);
        Assert.Equal(0.125f, heard.Volume, 0.02f);
        _runtime.Run(0.6);
        Assert.True(heard.IsPaused);
        voice.Resume(1);
        _runtime.Run(1.1);
        Assert.False(heard.IsPaused);
        Audio.SetDecibels(AudioGroup.Effects, -200);
        _runtime.Step();
        // Decibels are held at -80 or above, and -80 is full silence, not merely a very small
        // volume.
        Assert.Equal((-80, 0), (Audio.Decibels(AudioGroup.Effects), heard.Volume));
        Audio.SetDecibels(AudioGroup.Master, 6);
        // Loudness never goes above 1, although the master stands at 6 decibels.
        Assert.Equal(1, _ears.Loudness);
        Audio.Muted = true;
        Assert.Equal(0, _ears.Loudness);
    }

    [Fact]
    public void One_track_fades_into_the_next()
    {
        var day = Audio.Music.Play(Audio.Find("day"));
        _runtime.Step();
        // With no track before it, the first one starts at full volume without a fade.
        Assert.Equal(1, _ears.Played[0].Volume);
        var night = Audio.Music.Play(Audio.Find("night"));
        _runtime.Run(Audio.Music.CrossFade / 2);
        // Halfway through, the old track has fallen as far as the new one has risen.
        Assert.All(_ears.Played, heard => Assert.Equal(0.5f, heard.Volume, 0.05f));
        _runtime.Run(Audio.Music.CrossFade);
        Assert.True(day.IsOver && !night.IsOver);
        Audio.Music.IsOn = false;
        _runtime.Step();
        Assert.Equal(0, _ears.Played[1].Volume);
    }

    [Fact]
    public void The_same_sound_twice_is_not_twice_as_loud()
    {
        Play("click").Volume = 0;
        Play("click");
        Play("tap");
        // Three requests in one frame reach the device twice. A voice turned down to 0 doesn't
        // hold back the next, but the audible click does hold back tap, which is the same clip.
        Assert.Equal(2, _ears.Played.Count);
        _runtime.Step();
        Play("click");
        // In a new frame the clip may start again.
        Assert.Equal(3, _ears.Played.Count);

        var rounds = Enumerable.Range(0, 4).Select(_ => Play("day")).ToArray();
        _runtime.Step(2);
        // Three clicks were recorded before, so index 3 is the first of the rounds. Several at
        // once make it quieter, and it returns to 1 when the others stop.
        Assert.Equal(0.5f, _ears.Played[3].Volume, 0.01f);
        foreach (var round in rounds[1..])
            round.Stop();
        _runtime.Step(2);
        Assert.Equal(1, _ears.Played[3].Volume);
    }

    [Fact]
    public void Playing_on_costs_no_memory()
    {
        Audio.Music.Play(Audio.Find("day"));
        Audio.Play(Audio.Find("night")).FadeIn(100);
        // Gives allocations that happen only once time to pass before counting begins.
        _runtime.Step(20);
        // Counts this thread alone, which is the one that runs the steps.
        var before = GC.GetAllocatedBytesForCurrentThread();
        _runtime.Step(100);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    private Voice Play(string name, SceneObject? at = null)
    {
        var voice = Audio.Play(Audio.Find(name), at);
        // Attached after Audio.Play has returned, so a voice that completed inside that call would
        // go unnoticed.
        voice.Completed = _ => _events.Add(name + " completed");
        voice.Stopped = _ => _events.Add(name + " stopped");
        return voice;
    }

    private string Happened()
    {
        var text = string.Join(", ", _events);
        _events.Clear();
        return text;
    }

    public void Dispose()
    {
        // The runtime goes first, as it was started on this folder.
        _runtime.Dispose();
        Directory.Delete(_folder, true);
    }

    private sealed class Ears : Host
    {
        private readonly Device _device = new();

        public List<AudioDevice.Heard> Played => _device.Played;
        public float Loudness => _device.Loudness;

        protected override AudioDevice Audio => _device;

        private sealed class Device : AudioDevice
        {
            public readonly List<Heard> Played = [];
            public float Loudness;

            protected override float Volume
            {
                set => Loudness = value;
            }

            /// <summary>
            /// Keeps the same object that the runtime gets, so later changes to volume, pause and
            /// stop can be read from Played.
            /// </summary>
            protected override Heard Play(AudioClip clip, float volume)
            {
                Played.Add(new One { Volume = volume });
                return Played[^1];
            }

            /// <summary>
            /// Nothing to do: voices end by the runtime's clock, not by the device.
            /// </summary>
            protected override void Advance() { }

            protected override void Forget(AudioClip clip) { }

            private sealed class One : Heard;
        }
    }
}
