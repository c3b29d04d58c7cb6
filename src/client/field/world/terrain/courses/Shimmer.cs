using System.Numerics;

namespace Verdanth;

/// <summary>
/// Draws soft streaks of light, from the sun or the moon, that drift along the rivers, and the surf along the coast. From far out there are
/// none.
/// </summary>
public sealed class Shimmer : Component
{
    // A line of streaks is drawn in parts, with this many of the line's points in each. This saves time, since only the parts that the
    // camera shows are drawn.
    private const int PointsInPiece = 24;

    // How far the streaks move in a second, as a fraction of the length of their texture.
    private const float LengthsPerSecond = 0.02f;

    // The length of one repetition of the texture, as a multiple of the streaks' width.
    private const float PictureLength = 8;

    // The streaks of light and the surf begin to fade at the camera distance `FadesFrom`, and are gone at `GoneFrom`.
    private const float FadesFrom = 1800;
    private const float GoneFrom = 2800;

    private readonly List<(WorldLine Line, float Start)> _lines = [];
    private float _strength = 1;

    /// <summary>
    /// Draws streaks of light, or waves, along a line. The wider the line, the longer the streaks, so that lines of different widths don't
    /// look alike side by side.
    /// </summary>
    public void Add(Vector2[] way, float width, int order, string picture = "ground/shimmer")
    {
        var texture = FieldSprites.Get(picture)?.Texture;
        var points = Array.ConvertAll(way, static point => new Vector3(point, 0));
        var passed = 0f;
        for (var first = 0; first < points.Length - 1; first += PointsInPiece)
        {
            var last = Math.Min(first + PointsInPiece, points.Length - 1);
            var line = SceneObject
                .Detached("shimmer")
                .Add(
                    new WorldLine
                    {
                        OfWorld = true,
                        Width = width,
                        Texture = texture,
                        TextureLength = width * PictureLength,
                        SortingOrder = order,
                    }
                );
            line.SetPoints(points.AsSpan(first, last - first + 1));
            line.Owner.Place(Owner);
            _lines.Add((line, passed / line.TextureLength));
            for (var i = first; i < last; i++)
                passed += Vector3.Distance(points[i], points[i + 1]);
        }
    }

    protected override void OnFrame()
    {
        var strength = Math.Clamp((GoneFrom - CameraManager.Instance.DistanceFromViewPoint) / (GoneFrom - FadesFrom), 0, 1);
        if (strength == 0 && _strength == 0)
            return;
        _strength = strength;
        var drift = GameClock.Time * LengthsPerSecond;
        foreach (var (line, start) in _lines)
        {
            line.Color = Color.White.WithAlpha(strength);
            line.TextureShift = (float)((drift - start) % 1);
        }
    }
}
