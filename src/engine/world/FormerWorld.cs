namespace Engine;

/// <summary>
/// What was seen of the world before it took another look. It stays in its place on the ground, and fades away before the new look. Only then
/// come the new look's names: they stand elsewhere than the same names in the picture, and each would be there twice.
/// </summary>
/// <param name="picture">Will show it.</param>
/// <param name="last">The last of what it shows.</param>
/// <param name="isNearing">The view comes nearer meanwhile.</param>
/// <param name="isAwaited">The new look has yet to come: until then nothing is seen of it.</param>
internal sealed class FormerWorld(StillWorld picture, in WorldOrder last, bool isNearing, Func<bool> isAwaited) : IDisposable
{
    private const float FadeSeconds = 0.3f;
    private const float NamesSeconds = 0.15f;

    // Real seconds after which it fades in any case: somebody may already be moving the view.
    private const double LongestWait = 2.5;

    // The new look's first frames may take long: the fading waits for them.
    private const float LongestStep = 0.04f;

    // How often the lens's height may halve or double before the picture would be blurred, or no longer fill the view; and how often more until
    // nothing is left of it.
    private const float LastsNearing = 0.5f;
    private const float LastsLeaving = 0.3f;
    private const float Parting = 0.5f;

    private readonly double _fadesAt = GameClock.RealTime + LongestWait;
    private float _height,
        _left = 1,
        _names;
    private bool _isSeen;

    public WorldOrder Last { get; } = last;

    /// <summary>The ground that it shows, once it has begun.</summary>
    public Area Ground => picture.Ground;

    public bool IsGone => _left <= 0;

    public bool IsOver => _names >= 1;

    /// <summary>How clearly the new look's names are seen, and all else on canvases that the picture shows; from 0 to 1.</summary>
    public float Names => MathF.Min(_names, 1);

    public DrawList Begin(Lens lens, out ClipSpace space)
    {
        _height = lens.Owner.Position.Z;
        return picture.BeginLasting(lens, isNearing, out space);
    }

    /// <summary>Paints what has been drawn on the answer of `Begin`, and empties that for what comes over it.</summary>
    public void GoOn() => picture.GoOnLasting();

    public void End() => picture.EndLasting(Last);

    /// <summary>Draws what is left of it.</summary>
    public void Draw(DrawList list, Lens lens)
    {
        var step = MathF.Min((float)GameClock.RealDelta, LongestStep);
        if (IsGone)
        {
            _names += step / NamesSeconds;
            return;
        }
        // However far a long frame has led meanwhile: the new look comes piece by piece, and none of that is to shine through.
        if (isNearing && !_isSeen)
            _height = lens.Owner.Position.Z;
        _isSeen = true;
        var way = MathF.Abs(MathF.Log2(lens.Owner.Position.Z / _height)) - (isNearing ? LastsNearing : LastsLeaving);
        _left = MathF.Min(Math.Clamp(1 - way / Parting, 0, 1), _left);
        picture.DrawLasting(list, lens, _left * _left * (3 - 2 * _left));
        // Once it has begun to go, nothing holds it up.
        if (_left < 1 || !isAwaited() || GameClock.RealTime >= _fadesAt)
            _left -= step / FadeSeconds;
    }

    public void Dispose() => picture.Dispose();
}
