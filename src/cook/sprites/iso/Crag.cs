using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>A mass of rock with uneven faces in layers. It narrows towards its top, on which grass may grow.</summary>
public sealed class Crag : Solid
{
    // Corners in the outline of each layer.
    private const int Corners = 13;

    // The edges between the layers, from the foot to the top: their height and width, as fractions of the rock's.
    private static readonly (float Height, float Reach)[] Layers = [(0, 1), (0.34f, 0.95f), (0.4f, 0.89f), (0.74f, 0.85f), (1, 0.74f)];

    private readonly Vector3[][] _rings;
    private readonly int _seed;

    public required SKColor Colour { get; init; }

    /// <summary>The colour of the grass on top; null for bare rock.</summary>
    public SKColor? Grass { get; init; }

    /// <summary>The colour of the ore that shows in the rock's faces; null for none.</summary>
    public SKColor? Vein { get; init; }

    public Crag(Vector3 low, Vector3 size, int seed)
    {
        (Low, High, _seed) = (low, low + size, seed);
        _rings = [.. Enumerable.Range(0, Layers.Length).Select(Ring)];
    }

    public override IEnumerable<Vector3[]> Shadow => _rings.Select(ring => Array.ConvertAll(ring, Grid.Shadow));

    public override void Draw(Brush brush)
    {
        var faces = new List<Face>();
        for (var layer = 0; layer < Layers.Length - 1; layer++)
        for (var i = 0; i < Corners; i++)
        {
            var (below, above, next) = (_rings[layer], _rings[layer + 1], (i + 1) % Corners);
            var tone = 0.86f + layer * 0.04f + Scatter.At(i + layer * 31, _seed) * 0.12f;
            faces.Add(new Face([below[i], below[next], above[next], above[i]], Colour.Times(tone)) { Seam = 70 });
        }
        faces.Add(new Face(_rings[^1], Colour) { Tone = Tones.Top, Seam = 70 });
        brush.Solid(faces);
        if (Vein is { } vein)
            DrawOre(brush, faces.FindAll(face => face.Corners.Length == 4 && Grid.Faces(face.Corners)), vein);
        if (Grass is { } grass)
            DrawGrass(brush, grass);
    }

    private Vector3[] Ring(int layer)
    {
        var size = High - Low;
        var ring = new Vector3[Corners];
        for (var i = 0; i < Corners; i++)
        {
            var luck = Scatter.At(i + layer * 17, _seed + 5);
            var (sin, cos) = MathF.SinCos((i + Scatter.At(i, _seed) * 0.6f + luck * 0.2f) * MathF.Tau / Corners);
            var reach = Layers[layer].Reach * (0.92f + Scatter.At(i, _seed + 1) * 0.2f + luck * 0.05f);
            var height = Layers[layer].Height * (0.9f + Scatter.At(i, _seed + 2) * 0.14f);
            ring[i] = Low + size * new Vector3(0.5f + cos * reach / 2, 0.5f + sin * reach / 2, height);
        }
        return ring;
    }

    private void DrawOre(Brush brush, List<Face> faces, SKColor vein)
    {
        for (var i = 0; i < faces.Count; i++)
        {
            if (Scatter.At(i, _seed + 9) > 0.3f)
                continue;
            var middle = Grid.Project((faces[i].Corners[0] + faces[i].Corners[2]) / 2);
            foreach (var (x, y, radius) in (ReadOnlySpan<(float, float, float)>)[(-2.4f, 1.4f, 1.9f), (0.8f, -0.4f, 2.9f)])
            {
                var at = middle + new SKPoint(x, y);
                brush.Disc(at, radius + 0.7f, radius + 0.5f, vein.Times(0.5f));
                brush.Disc(at, radius, radius * 0.9f, vein);
                brush.Disc(at - new SKPoint(0.6f, 0.8f), radius * 0.45f, radius * 0.4f, vein.Mix(SKColors.White, 0.7f));
            }
        }
    }

    // Draws the grass on top, with tufts that hang over the edge.
    private void DrawGrass(Brush brush, SKColor grass)
    {
        var top = _rings[^1];
        foreach (var (drop, tone) in (ReadOnlySpan<(float, float)>)[(2.2f, 0.62f), (0, 1)])
            for (var i = 0; i < Corners * 3; i++)
            {
                var place = Grid.Project(Vector3.Lerp(top[i / 3], top[(i / 3 + 1) % Corners], i % 3 / 3f));
                var radius = 2 + Scatter.At(i, _seed + 3) * 2.4f;
                brush.Disc(place + new SKPoint(0, drop), radius, radius * 0.7f, grass.Lit(tone));
            }
        using var path = Brush.PathOf(top);
        var bounds = path.Bounds;
        brush.Shade(path, new(bounds.Left, bounds.Top), new(bounds.Right, bounds.Bottom), grass.Lit(1.14f), grass.Lit(0.96f));
    }
}
