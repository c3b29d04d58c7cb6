using System.Numerics;

namespace Engine;

/// <summary>Draws a band of a given width along a line of points. Its edges fade over one pixel, since nothing else smooths them.</summary>
internal sealed class Strip
{
    private static readonly float[] Sides = [-1, -1, 1, 1];

    // At a sharp corner the band gets at most this many times as wide.
    private const float MaxCornerStretch = 3;

    private int[] _indices = [];

    /// <summary>
    /// Adds the band to the list. Each point becomes a row of four corners: faded edge, solid edge, solid edge, faded edge. `along` holds
    /// the length that one texture covers, and the texture's shift; zero for a plain colour.
    /// </summary>
    public void Draw(
        DrawList list,
        in ClipSpace space,
        ReadOnlySpan<Vector3> points,
        float width,
        bool closed,
        Texture texture,
        Func<float, Color> color,
        Vector2 along
    )
    {
        var count = points.Length + (closed ? 1 : 0);
        if (points.Length < 2)
            return;
        var pixel = space.PixelAt(points[points.Length / 2]);
        var length = 0f;
        for (var i = 1; i < count; i++)
            length += Vector3.Distance(points[i - 1], points[i % points.Length]);
        if (length <= 0)
            return;

        // A band thinner than a pixel gets paler instead.
        var half = MathF.Max(width, pixel) / 2;
        var strength = MathF.Min(width / pixel, 1);
        var vertices = list.Add(texture, count * 4, Indices(count));
        var passed = 0f;
        for (var i = 0; i < count; i++)
        {
            var point = points[i % points.Length];
            var beforeFirst = closed ? points[^1] : point;
            var before = i > 0 ? points[i - 1] : beforeFirst;
            var afterLast = closed ? points[1] : point;
            var after = i + 1 < count ? points[(i + 1) % points.Length] : afterLast;
            if (i > 0)
                passed += Vector3.Distance(before, point);
            var side = Side(before, point, after);
            var tint = color(passed / length);
            var firm = tint.WithAlpha(tint.A * strength).Packed;
            for (var corner = 0; corner < 4; corner++)
            {
                var edge = corner is 0 or 3;
                ref var vertex = ref vertices[i * 4 + corner];
                vertex.Position = space.Point(point + side * (Sides[corner] * (edge ? half + pixel / 2 : MathF.Max(half - pixel / 2, 0))));
                vertex.Color = edge ? 0 : firm;
                vertex.Uv = new Vector2(along.X == 0 ? 0.5f : passed / along.X + along.Y, corner < 2 ? 0 : 1);
            }
        }
    }

    // Returns the vector across the band at a point. It is longer at corners, so that the band keeps its width.
    private static Vector3 Side(Vector3 before, Vector3 point, Vector3 after)
    {
        var first = Geometry.Direction(new Vector2(point.X - before.X, point.Y - before.Y));
        var second = Geometry.Direction(new Vector2(after.X - point.X, after.Y - point.Y));
        if (first == Vector2.Zero)
            first = second;
        if (second == Vector2.Zero)
            second = first;
        var middle = Geometry.Direction(first + second);
        if (middle == Vector2.Zero)
            middle = first;
        var stretch = 1 / MathF.Max(Vector2.Dot(middle, first), 1 / MaxCornerStretch);
        return new Vector3(-middle.Y, middle.X, 0) * stretch;
    }

    private ReadOnlySpan<int> Indices(int rows)
    {
        var needed = (rows - 1) * 18;
        if (_indices.Length < needed)
        {
            _indices = new int[Math.Max(needed, _indices.Length * 2)];
            for (var i = 0; i < _indices.Length; i++)
            {
                var (row, band, corner) = (i / 18, i % 18 / 6, i % 6);
                _indices[i] =
                    row * 4
                    + band
                    + corner switch
                    {
                        0 or 3 => 0,
                        1 => 4,
                        2 or 4 => 5,
                        _ => 1,
                    };
            }
        }
        return _indices.AsSpan(0, needed);
    }
}
