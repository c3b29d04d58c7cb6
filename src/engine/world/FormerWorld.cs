namespace Engine;

/// <summary>
/// A picture of the world as it was before its look changed. The picture stays in its place on the ground, and fades out over the new look.
/// The names on the map appear only afterwards: they have other positions than in the picture, so each name would be seen twice.
/// </summary>
/// <param name="picture">Holds the picture.</param>
/// <param name="last">The picture shows all objects up to this position in the drawing order.</param>
/// <param name="isNearing">Whether the camera comes nearer during the change.</param>
/// <param name="isAwaited">Returns true while the new look is not ready yet. Until then the picture does not fade.</param>
internal sealed class FormerWorld(StillWorld picture, in WorldOrder last, bool isNearing, Func<bool> isAwaited) : IDisposable
{
    private const float FadeSeconds = 0.3f;
    private const float NamesFadeSeconds = 0.15f;

    // Real seconds after which the picture fades even if the world's new look is not ready: the player may already be moving the view.
    private const double MaxWaitSeconds = 2.5;

    // The most by which the fading advances in one frame. The first frames with the world's new look may take long.
    private const float MaxStepSeconds = 0.04f;

    // Halvings of the lens's height after which the picture is too blurred, and begins to fade.
    private const float HalvingsBeforeFade = 0.5f;

    // Doublings of the lens's height after which the picture no longer fills the view, and begins to fade.
    private const float DoublingsBeforeFade = 0.3f;

    // Halvings or doublings of the lens's height from the beginning of the fading until the picture is gone.
    private const float FadeZoom = 0.5f;

    private readonly double _fadesAt = GameClock.RealTime + MaxWaitSeconds;
    private float _height,
        _left = 1,
        _namesOpacity;
    private bool _isSeen;

    public WorldOrder Last { get; } = last;

    /// <summary>Ground that the picture shows; set by `Begin`.</summary>
    public Area Ground => picture.Ground;

    public bool IsGone => _left <= 0;

    public bool IsOver => _namesOpacity >= 1;

    /// <summary>Opacity, from 0 to 1, of the canvases that the picture shows too, such as the names on the map.</summary>
    public float Names => MathF.Min(_namesOpacity, 1);

    public DrawList Begin(Lens lens, out ClipSpace space)
    {
        _height = lens.Owner.Position.Z;
        return picture.BeginLasting(lens, isNearing, out space);
    }

    /// <summary>Paints what has been drawn on the list from `Begin`, and empties that list for more.</summary>
    public void GoOn() => picture.GoOnLasting();

    public void End() => picture.EndLasting(Last);

    /// <summary>Draws the picture, as far as it has not faded yet.</summary>
    public void Draw(DrawList list, Lens lens)
    {
        var step = MathF.Min((float)GameClock.RealDelta, MaxStepSeconds);
        if (IsGone)
        {
            _namesOpacity += step / NamesFadeSeconds;
            return;
        }
        // A zoom before the first frame with the world's new look does not count: that frame is incomplete, and must not shine through.
        if (isNearing && !_isSeen)
            _height = lens.Owner.Position.Z;
        _isSeen = true;
        var way = MathF.Abs(MathF.Log2(lens.Owner.Position.Z / _height)) - (isNearing ? HalvingsBeforeFade : DoublingsBeforeFade);
        _left = MathF.Min(Math.Clamp(1 - way / FadeZoom, 0, 1), _left);
        picture.DrawLasting(list, lens, _left * _left * (3 - 2 * _left));
        // Once the fading has begun, it does not wait any more.
        if (_left < 1 || !isAwaited() || GameClock.RealTime >= _fadesAt)
            _left -= step / FadeSeconds;
    }

    public void Dispose() => picture.Dispose();
}
