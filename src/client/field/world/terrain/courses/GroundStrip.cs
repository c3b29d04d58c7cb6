using System.Numerics;
using System.Runtime.InteropServices;
using Engine;

namespace Verdanth;

/// <summary>
/// A picture that is laid again and again along a way over the map, its upper edge on the right. It lies in pieces, so that only what is in
/// view is drawn, and in three forms: narrow with a finer picture, as it is, and with few corners for far out.
/// </summary>
public sealed class GroundStrip
{
    private const int PiecePoints = 48;

    // Widened this much it is seen from so far that a corner every so many units will do, and its picture is laid so many times as long.
    private const float SeenFromAfar = 2,
        FarSpacing = 55,
        FarStretch = 2.5f;

    // Narrower than this its picture is laid so many times as long, or its stones would be drawn out.
    private const float SeenNearBy = 0.6f,
        NearStretch = 0.35f;

    // Corners across it. The one in the middle keeps the picture's lines smooth in bends.
    private const int Rows = 3;

    // Of its width: a stretch to both sides gives the direction at each point.
    private const float Smoothing = 0.35f;

    // A change of the width that can be seen.
    private const float SeenGrowth = 0.04f;

    private readonly Way _way;
    private readonly float[] _passed,
        _pictures;
    private readonly Layout _lane,
        _near,
        _far;
    private float _factor;

    private sealed record Piece(WorldMesh Mesh, int[] Points);

    private sealed record Layout(SceneObject Root, List<Piece> Pieces);

    public GroundStrip(SceneObject parent, Way way, string picture, int order)
    {
        _way = way;
        var texture = FieldSprites.Get(picture)?.Texture ?? Texture.White;
        _passed = new float[way.Places.Length];
        _pictures = new float[way.Places.Length];
        for (var i = 1; i < _passed.Length; i++)
        {
            var step = Vector2.Distance(way.Places[i - 1], way.Places[i]);
            _passed[i] = _passed[i - 1] + step;
            _pictures[i] = _pictures[i - 1] + step * 2 / (way.Widths[i - 1] + way.Widths[i]) * texture.Height / texture.Width;
        }
        _lane = Lay(new SceneObject("lane", parent), texture, order, 0, NearStretch);
        _near = Lay(new SceneObject("near", parent), texture, order, 0, 1);
        _far = Lay(new SceneObject("far", parent), texture, order, FarSpacing, FarStretch);
        Widen(1);
    }

    /// <summary>Earth keeps something of its brown by night, and water lies in the moon's own blue.</summary>
    public void LightByNight(float warmth, bool isMoonlit = false)
    {
        foreach (var piece in _near.Pieces.Concat(_far.Pieces).Concat(_lane.Pieces))
            (piece.Mesh.Warmth, piece.Mesh.IsMoonlit) = (warmth, isMoonlit);
    }

    /// <summary>Draws it so many times as wide; 0 hides it.</summary>
    public void Widen(float factor)
    {
        if (factor == _factor || MathF.Abs(factor / _factor - 1) < SeenGrowth && factor != 1)
            return;
        _factor = factor;
        var isFar = factor > SeenFromAfar;
        var shown =
            isFar ? _far
            : factor < SeenNearBy ? _lane
            : _near;
        foreach (var layout in (ReadOnlySpan<Layout>)[_lane, _near, _far])
            layout.Root.Active = factor > 0 && layout == shown;
        var origin = MathUtil.SwizzleXY(_near.Root.Position);
        foreach (var (mesh, points) in shown.Pieces)
        {
            var corners = mesh.Corners;
            for (var i = 0; i < points.Length; i++)
            {
                var middle = PlaceOf(points[i]) - origin;
                var width = _way.Widths[points[i]] * factor;
                var side = Across(points[i], isFar ? FarSpacing * factor / 3 : width * Smoothing) * width / 2;
                for (var row = 0; row < Rows; row++)
                    corners[i * Rows + row] = new Vector3(middle + side * (row - 1), 0);
            }
            mesh.Move();
        }
    }

    private Vector2 PlaceOf(int point) => _way.Places[point] + _way.Sways[point] * MathF.Max(_factor - 1, 0);

    // The wider it is, the longer the stretch that gives its direction, or it would fold in bends.
    private Vector2 Across(int point, float stretch)
    {
        var (before, after) = (Math.Max(point - 1, 0), Math.Min(point + 1, _passed.Length - 1));
        while (before > 0 && _passed[point] - _passed[before] < stretch)
            before--;
        while (after < _passed.Length - 1 && _passed[after] - _passed[point] < stretch)
            after++;
        var along = Geometry.Direction(PlaceOf(after) - PlaceOf(before));
        return new Vector2(-along.Y, along.X);
    }

    private Layout Lay(SceneObject root, Texture texture, int order, float spacing, float stretch)
    {
        List<int> kept = [0];
        for (var i = 1; i < _passed.Length; i++)
            if (_passed[i] - _passed[kept[^1]] >= spacing || i == _passed.Length - 1 || _way.Strengths[i] is > 0 and < 1)
                kept.Add(i);
        var layout = new Layout(root, []);
        for (var first = 0; first < kept.Count - 1; first += PiecePoints)
        {
            var points = kept[first..Math.Min(first + PiecePoints + 1, kept.Count)];
            if (points.TrueForAll(point => _way.Strengths[point] == 0))
                continue;
            var indices = new List<int>(points.Count * (Rows - 1) * 6);
            var uvs = new List<Vector2>(points.Count * Rows);
            var colours = new List<Color>(points.Count * Rows);
            foreach (var point in points)
            {
                var corner = uvs.Count;
                for (var row = 0; row < Rows; row++)
                {
                    if (corner > 0 && row > 0)
                        indices.AddRange(
                            corner - Rows + row - 1,
                            corner + row - 1,
                            corner + row,
                            corner - Rows + row - 1,
                            corner + row,
                            corner - Rows + row
                        );
                    uvs.Add(new(_pictures[point] / stretch, row / (Rows - 1f)));
                    colours.Add(Color.White.WithAlpha(_way.Strengths[point]));
                }
            }
            var mesh = SceneObject.Detached("strip").Add(new WorldMesh { Texture = texture, SortingOrder = order });
            var piece = new Piece(mesh, [.. points]);
            mesh.Set(
                new Vector3[uvs.Count],
                CollectionsMarshal.AsSpan(indices),
                CollectionsMarshal.AsSpan(uvs),
                CollectionsMarshal.AsSpan(colours)
            );
            mesh.Owner.Place(root);
            layout.Pieces.Add(piece);
        }
        return layout;
    }
}
