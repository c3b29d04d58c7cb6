using System.Numerics;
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
    private const float SeenFromAfar = 2;
    private const float FarSpacing = 55;
    private const float FarStretch = 2.5f;

    // Narrower than this its picture is laid so many times as long, or its stones would be drawn out.
    private const float SeenNearBy = 0.6f;
    private const float NearStretch = 0.35f;

    // Of its width: a stretch to both sides gives the direction at each point.
    private const float Smoothing = 0.35f;

    // A change of the width that can be seen.
    private const float SeenGrowth = 0.04f;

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
    private float _factor,
        _stretch;

    private sealed record Layout(SceneObject Root, List<Piece> Pieces);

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
        if (factor > SeenFromAfar)
            (_shown, _stretch) = (_far ??= Lay("far", FarSpacing), FarStretch);
        else
            (_shown, _stretch) = (_near ??= Lay("near", 0), factor < SeenNearBy ? NearStretch : 1);
        _shown.Root.Active = true;
        foreach (var piece in _shown.Pieces)
            piece.Widen();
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
            var piece = new Piece(this, [.. points])
            {
                SortingOrder = _order,
                Warmth = _warmth,
                IsMoonlit = _isMoonlit,
            };
            SceneObject.Detached("strip").Add(piece);
            piece.Owner.Place(layout.Root);
            layout.Pieces.Add(piece);
        }
        return layout;
    }

    /// <summary>Some points of the way, one after the other.</summary>
    private sealed class Piece(GroundStrip strip, int[] points) : WorldBand(strip._texture)
    {
        private readonly Area _places = Enclose(strip._way.Places, points),
            _sways = Enclose(strip._way.Sways, points);
        private readonly float _width = points.Max(point => strip._way.Widths[point]);

        protected override int Count => points.Length;

        public void Widen() => Change();

        protected override (Vector3 Min, Vector3 Max) Measure()
        {
            var sway = MathF.Max(strip._factor - 1, 0);
            var reach = new Vector2(_width * strip._factor / 2);
            return (
                new Vector3(_places.Min + _sways.Min * sway - reach, Owner.Position.Z),
                new Vector3(_places.Max + _sways.Max * sway + reach, Owner.Position.Z)
            );
        }

        protected override Row RowAt(int number)
        {
            var (point, way) = (points[number], strip._way);
            var width = way.Widths[point] * strip._factor;
            var isFar = strip._factor > SeenFromAfar;
            var side = strip.Across(point, isFar ? FarSpacing * strip._factor / 3 : width * Smoothing) * width / 2;
            var middle = strip.PlaceOf(point) - MathUtil.SwizzleXY(Owner.Position);
            return new Row(middle, side, strip._pictures[point] / strip._stretch, way.Strengths[point]);
        }

        private static Area Enclose(Vector2[] all, int[] points)
        {
            var (min, max) = (all[points[0]], all[points[0]]);
            foreach (var point in points)
                (min, max) = (Vector2.Min(min, all[point]), Vector2.Max(max, all[point]));
            return Area.Between(min, max);
        }
    }
}
