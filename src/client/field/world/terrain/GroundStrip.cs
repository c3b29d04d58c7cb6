using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>A picture that is laid again and again along a way over the map, in pieces so that only what is in view is drawn.</summary>
public sealed class GroundStrip
{
    private const int PieceLength = 24;

    // Widened this much it is seen from so far that every few of its points will do.
    private const float SeenFromAfar = 1.5f;
    private const int FarStride = 5;

    private readonly List<(WorldLine Line, float Start, Vector3[] Points)> _pieces = [];
    private readonly float _width;
    private float _factor;

    public GroundStrip(SceneObject parent, ReadOnlySpan<Vector2> way, string picture, float width, int order)
    {
        _width = width;
        var texture = FieldSprites.Get(picture)?.Texture;
        var points = Array.ConvertAll(way.ToArray(), static point => new Vector3(point, 0));
        var passed = new float[points.Length];
        for (var i = 1; i < points.Length; i++)
            passed[i] = passed[i - 1] + Vector3.Distance(points[i - 1], points[i]);
        for (var first = 0; first < points.Length - 1; first += PieceLength)
        {
            // One step more hides the joint.
            var last = Math.Min(first + PieceLength + 1, points.Length - 1);
            var line = SceneObject
                .Detached("strip")
                .Add(
                    new WorldLine
                    {
                        OfWorld = true,
                        IsLit = true,
                        Texture = texture,
                        SortingOrder = order,
                    }
                );
            line.Owner.Place(parent);
            _pieces.Add((line, passed[first], points[first..(last + 1)]));
        }
        Widen(1);
    }

    /// <summary>A short strip that fades from its start to its end.</summary>
    public void FadeOut() => _pieces[^1].Line.EndColor = Color.White.WithAlpha(0);

    /// <summary>Draws it so many times as wide; the picture keeps its shape.</summary>
    public void Widen(float factor)
    {
        if (factor == _factor)
            return;
        _factor = factor;
        var stride = factor > SeenFromAfar ? FarStride : 1;
        Span<Vector3> kept = stackalloc Vector3[PieceLength + 2];
        foreach (var (line, start, points) in _pieces)
        {
            var count = 0;
            for (var i = 0; i < points.Length; i++)
                if (i % stride == 0 || i == points.Length - 1)
                    kept[count++] = points[i];
            line.SetPoints(kept[..count]);
            line.Width = _width * factor;
            line.TextureLength = line.Texture is { } picture ? line.Width * picture.Width / picture.Height : 1;
            line.TextureShift = -start / line.TextureLength % 1;
        }
    }
}
