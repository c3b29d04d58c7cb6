using System.Numerics;

namespace Engine;

/// <summary>What was seen before the window kept its picture. It fades away before what comes next.</summary>
internal sealed class StillPicture : IDisposable
{
    // So quick that two crowded pictures are not seen through each other.
    private const float FadeSeconds = 0.12f;

    // What has just been made takes long frames: the fading waits for them.
    private const float LongestStep = 0.04f;

    // So much of it stays for a while where what comes next still lacks pictures: gaps are hardly seen through it.
    private const float ShownOverGaps = 0.6f;
    private const float SlowlyOverGaps = 0.1f;

    // Real seconds after which nothing is left of it, however long frames take and pictures are missing.
    private const double LongestFade = 1;

    private Texture? _texture;
    private float _shown;
    private double _endsAt;

    /// <summary>Takes the last picture, unless that is done; it must be the renderer's last.</summary>
    public void Take(GlRenderer renderer, DrawList last, Color background)
    {
        if (_shown == 1)
            return;
        Dispose();
        _texture = new Texture((int)last.Size.X, (int)last.Size.Y);
        renderer.Keep(last, background, _texture);
        _shown = 1;
    }

    /// <summary>Draws what is left of it before all else.</summary>
    public void Fade(DrawList list)
    {
        if (_texture is null)
            return;
        if (_shown == 1)
            _endsAt = GameClock.RealTime + LongestFade;
        var isHeld = _shown <= ShownOverGaps && Assets.ArePicturesMissing;
        _shown -= MathF.Min((float)GameClock.RealDelta, LongestStep) / FadeSeconds * (isHeld ? SlowlyOverGaps : 1);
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
