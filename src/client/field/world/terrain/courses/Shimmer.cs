using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Soft streaks of light, the sun's or the moon's, that drift along water: down the rivers and along the coast. From far out there are none.</summary>
public sealed class Shimmer : Component
{
    // So that only what is in view is drawn.
    private const int PieceLength = 24;

    // Pictures of streaks a second, and the length of one in widths of its strip.
    private const float Pace = 0.02f;
    private const float Length = 8;

    // They fade between these distances of the camera; over the plan of the world nothing moves.
    private const float FadesFrom = 1800;
    private const float GoneFrom = 2800;

    private readonly List<(WorldLine Line, float Start)> _lines = [];
    private float _strength = 1;

    /// <summary>
    /// Lays a strip of streaks along the water's way, or of waves. Strips of different widths side by side, or one on the other, never look alike.
    /// </summary>
    public void Add(Vector2[] way, float width, int order, string picture = "ground/shimmer")
    {
        var texture = FieldSprites.Get(picture)?.Texture;
        var points = Array.ConvertAll(way, static point => new Vector3(point, 0));
        var passed = 0f;
        for (var first = 0; first < points.Length - 1; first += PieceLength)
        {
            var last = Math.Min(first + PieceLength, points.Length - 1);
            var line = SceneObject
                .Detached("shimmer")
                .Add(
                    new WorldLine
                    {
                        OfWorld = true,
                        Width = width,
                        Texture = texture,
                        TextureLength = width * Length,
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
        var drift = GameClock.Time * Pace;
        foreach (var (line, start) in _lines)
        {
            line.Color = Color.White.WithAlpha(strength);
            line.TextureShift = (float)((drift - start) % 1);
        }
    }
}
