using System.Numerics;

namespace Engine;

/// <summary>
/// Plays a film in its object's rectangle. A film is an animated template with a size, whose root has a `ClipPlayer` with the clip "Film".
/// </summary>
public sealed class VideoPlayer : Component
{
    private const string Clip = "Film";

    private readonly AssetSlot<Template> _template = new();
    private ClipPlayer? _film;
    private double _startedAt;
    private double? _pausedAt;

    /// <summary>The address of the film's template.</summary>
    public string Url { get; set; } = "";

    /// <summary>True after `Prepare`, even for a film that does not exist: its length is 0, so that nobody waits for it.</summary>
    public bool IsPrepared { get; private set; }

    public bool IsPlaying { get; private set; }

    /// <summary>Whether the film is stopped at its present picture.</summary>
    public bool IsPaused
    {
        get => _pausedAt is not null;
        set
        {
            if (value == IsPaused)
                return;
            if (_pausedAt is { } since)
                _startedAt += GameClock.RealTime - since;
            _pausedAt = value ? GameClock.RealTime : null;
        }
    }

    /// <summary>How many seconds the film has played, in real time without the pauses. At the end it stays at `Length`.</summary>
    public double Time => IsPlaying ? Math.Min((_pausedAt ?? GameClock.RealTime) - _startedAt, Length) : 0;

    public double Length => _film?.Length(Clip) ?? 0;

    /// <summary>The size for which the film was drawn.</summary>
    public Vector2 Size { get; private set; } = new(1280, 720);

    /// <summary>Loads the film and shows its first picture.</summary>
    public void Prepare()
    {
        Stop();
        IsPrepared = true;
        _film = _template.Get(Url, Use)?.Make(Owner).Find<ClipPlayer>();
        if (_film?.Owner.Rect is not { } rect)
            return;
        Size = new Vector2(rect.Width, rect.Height);
        Show();
    }

    public void Play()
    {
        IsPlaying = true;
        _pausedAt = null;
        _startedAt = GameClock.RealTime;
    }

    public void Stop()
    {
        IsPlaying = false;
        IsPrepared = false;
        _film.OrNull()?.Owner.Destroy();
        _film = null;
    }

    protected internal override void OnFrame()
    {
        // The film waits while nobody can see it.
        if (Screen.IsMinimised && !IsPaused)
            _startedAt += GameClock.RealDelta;
        Show();
    }

    private void Show()
    {
        if (_film is null)
            return;
        var screen = Owner.MakeRect();
        _film.Owner.LocalScale = new Vector3(screen.Width / Size.X, screen.Height / Size.Y, 1);
        _film.Show(Clip, Time);
    }
}
