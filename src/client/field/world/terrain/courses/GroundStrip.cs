using System.Numerics;
using System.Runtime.InteropServices;
using Engine;

namespace Verdanth;

/// <summary>
/// A picture that is laid again and again along a way over the map, its upper edge on the right. It lies in pieces, so that only what is in
/// view is drawn, and in two forms: one for near by, and one with few corners for far out.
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

    // For one piece after the other.
    private static readonly List<int> Indices = [];
    private static readonly List<Vector2> Uvs = [];
    private static readonly List<Color> Colours = [];

    private readonly Way _way;
    private readonly SceneObject _parent;
    private readonly Texture _texture;
    private readonly int _order;
    private readonly float _warmth;
    private readonly bool _isMoonlit;
    private readonly float[] _passed,
        _pictures;

    // Each is laid when it is first seen.
    private Layout? _near,
        _far,
        _shown;
    private float _factor;

    private sealed record Piece(WorldMesh Mesh, int[] Points);

    private sealed record Layout(SceneObject Root, List<Piece> Pieces)
    {
        /// <summary>How many times as long as it is wide the picture lies there. 0 before it does.</summary>
        public float Stretch { get; set; }
    }

    /// <summary>By night earth keeps something of its brown, and water lies in the moon's own blue.</summary>
    public GroundStrip(SceneObject parent, Way way, string picture, int order, float warmth = 0, bool isMoonlit = false)
    {
        (_parent, _way, _order, _warmth, _isMoonlit) = (parent, way, order, warmth, isMoonlit);
        _texture = FieldSprites.Get(picture)?.Texture ?? Texture.White;
        _passed = new float[way.Places.Length];
        _pictures = new float[way.Places.Length];
        for (var i = 1; i < _passed.Length; i++)
        {
            var step = Vector2.Distance(way.Places[i - 1], way.Places[i]);
            _passed[i] = _passed[i - 1] + step;
            _pictures[i] = _pictures[i - 1] + step * 2 / (way.Widths[i - 1] + way.Widths[i]) * _texture.Height / _texture.Width;
        }
    }

    /// <summary>Draws it so many times as wide; 0 hides it.</summary>
    public void Widen(float factor)
    {
        if (factor == _factor || MathF.Abs(factor / _factor - 1) < SeenGrowth && factor != 1)
            return;
        _factor = factor;
        _shown?.Root.Active = false;
        if (factor == 0)
            return;
        var isFar = factor > SeenFromAfar;
        _shown = isFar ? _far ??= Lay("far", FarSpacing) : _near ??= Lay("near", 0);
        if (isFar)
            Stretch(_shown, FarStretch);
        else
            Stretch(_shown, factor < SeenNearBy ? NearStretch : 1);
        _shown.Root.Active = true;
        var origin = MathUtil.SwizzleXY(_shown.Root.Position);
        foreach (var (mesh, points) in _shown.Pieces)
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

    private void Stretch(Layout layout, float stretch)
    {
        if (layout.Stretch == stretch)
            return;
        layout.Stretch = stretch;
        foreach (var (mesh, points) in layout.Pieces)
        {
            Uvs.Clear();
            foreach (var point in points)
                for (var row = 0; row < Rows; row++)
                    Uvs.Add(new(_pictures[point] / stretch, row / (Rows - 1f)));
            mesh.Spread(CollectionsMarshal.AsSpan(Uvs));
        }
    }

    private Layout Lay(string name, float spacing)
    {
        List<int> kept = [0];
        for (var i = 1; i < _passed.Length; i++)
            if (_passed[i] - _passed[kept[^1]] >= spacing || i == _passed.Length - 1 || _way.Strengths[i] is > 0 and < 1)
                kept.Add(i);
        var layout = new Layout(new SceneObject(name, _parent), []);
        for (var first = 0; first < kept.Count - 1; first += PiecePoints)
        {
            var points = kept[first..Math.Min(first + PiecePoints + 1, kept.Count)];
            if (points.TrueForAll(point => _way.Strengths[point] == 0))
                continue;
            Indices.Clear();
            Colours.Clear();
            foreach (var point in points)
            {
                var corner = Colours.Count;
                for (var row = 0; row < Rows; row++)
                {
                    if (corner > 0 && row > 0)
                        Indices.AddRange(
                            corner - Rows + row - 1,
                            corner + row - 1,
                            corner + row,
                            corner - Rows + row - 1,
                            corner + row,
                            corner - Rows + row
                        );
                    Colours.Add(Color.White.WithAlpha(_way.Strengths[point]));
                }
            }
            var mesh = SceneObject
                .Detached("strip")
                .Add(
                    new WorldMesh
                    {
                        Texture = _texture,
                        SortingOrder = _order,
                        Warmth = _warmth,
                        IsMoonlit = _isMoonlit,
                    }
                );
            var piece = new Piece(mesh, [.. points]);
            mesh.Set(new Vector3[Colours.Count], CollectionsMarshal.AsSpan(Indices), colors: CollectionsMarshal.AsSpan(Colours));
            mesh.Owner.Place(layout.Root);
            layout.Pieces.Add(piece);
        }
        return layout;
    }
}
