using System.Numerics;

namespace Engine;

/// <summary>
/// A copy of the frame that was on the screen when `Screen.KeepsPicture` was set. It stays on the screen until that is reset, and then
/// fades out over the new frames.
/// </summary>
internal sealed class StillPicture : IDisposable
{
    // Short enough that two crowded pictures are hardly seen through each other.
    private const float FadeSeconds = 0.12f;

    // The most by which the fading advances in one frame, in seconds. The first frames of a new scene take long, and would end the fading
    // at once.
    private const float MaxStepSeconds = 0.04f;

    // While the new scene still lacks pictures, the fading slows down at this opacity. The gaps are hardly seen through it.
    private const float OpacityOverGaps = 0.6f;

    // Speed of the fading while pictures are missing, as a fraction of its usual speed.
    private const float SpeedOverGaps = 0.1f;

    // Real seconds that the fading lasts at most, even if the new scene still lacks pictures.
    private const double MaxFadeSeconds = 1;

    private Texture? _texture;
    private float _shown;
    private double _endsAt;

    /// <summary>
    /// Copies the frame that is on the screen, unless that was done already. `last` must be the list that the renderer drew for that frame.
    /// </summary>
    public void Take(GlRenderer renderer, DrawList last, Color background)
    {
        if (_shown == 1)
            return;
        Dispose();
        _texture = new Texture((int)last.Size.X, (int)last.Size.Y);
        renderer.Keep(last, background, _texture);
        _shown = 1;
    }

    /// <summary>Draws the picture in front of everything else, as far as it has not faded yet.</summary>
    public void Fade(DrawList list)
    {
        if (_texture is null)
            return;
        if (_shown == 1)
            _endsAt = GameClock.RealTime + MaxFadeSeconds;
        var isHeld = _shown <= OpacityOverGaps && Assets.ArePicturesMissing;
        _shown -= MathF.Min((float)GameClock.RealDelta, MaxStepSeconds) / FadeSeconds * (isHeld ? SpeedOverGaps : 1);
        if (_shown <= 0 || GameClock.RealTime >= _endsAt || list.Size != new Vector2(_texture.Width, _texture.Height))
        {
            Dispose();
            return;
        }
        Vector4 lowerLeft = new(-1, -1, 0, 1),
            upperLeft = new(-1, 1, 0, 1),
            upperRight = new(1, 1, 0, 1),
            lowerRight = new(1, -1, 0, 1);
        var color = Color.White.WithAlpha(_shown * _shown * (3 - 2 * _shown));
        list.Quad(_texture, lowerLeft, upperLeft, upperRight, lowerRight, Runtime.Current.Host.UprightUv, color.Packed);
    }

    public void Dispose()
    {
        _texture?.Dispose();
        _texture = null;
        _shown = 0;
    }
}
