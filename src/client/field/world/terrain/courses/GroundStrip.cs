using System.Numerics;

namespace Verdanth;

/// <summary>
/// Draws a river, road or stream on the ground, by repeating a texture along its line. The texture's upper edge lies on the right of the
/// line. There are two versions of the drawing: one for a near camera, and one with fewer vertices for a far camera.
/// </summary>
public sealed class GroundStrip
{
    private const int PointsInPiece = 48;

    // If the river or road is drawn at more than this many times its usual width, the version for a far camera is used.
    private const float FarFactor = 2;

    // The distance between two vertices along the river or road in the version for a far camera, in map units.
    private const float FarSpacing = 55;

    // In the version for a far camera, each repetition of the texture is this many times as long.
    private const float FarStretch = 2.5f;

    // If the river or road is drawn at less than `NearFactor` times its usual width, each repetition of the texture is shorter. Otherwise
    // the stones in the texture would look stretched.
    private const float NearFactor = 0.6f;
    private const float NearStretch = 0.35f;

    // The direction of the river or road at a point is measured from a little before the point to a little after it. In the version for a
    // near camera, each of the two distances is this fraction of the width.
    private const float DirectionReach = 0.35f;

    // The river or road is drawn anew only when its width changes by at least this fraction.
    private const float LeastChange = 0.04f;

    private readonly Way _way;
    private readonly SceneObject _parent;
    private readonly Texture _texture;
    private readonly int _order;
    private readonly float _warmth;
    private readonly bool _isMoonlit;

    // For each point of the line, the distance from its start, and how often the texture is repeated up to there.
    private readonly float[] _distances,
        _repetitions;

    // The two versions of the drawing, for a near and for a far camera, and the one that is shown. Each version is created when it is first
    // shown.
    private Layout? _near,
        _far,
        _shown;
    private float _factor,
        _stretch;

    private sealed record Layout(SceneObject Root, List<Piece> Pieces);

    /// <summary>
    /// `warmth` is how much of its brown colour a road keeps by night, from 0 to 1. `isMoonlit` is true for water, which takes on the blue
    /// of the moonlight by night.
    /// </summary>
    public GroundStrip(SceneObject parent, Way way, string picture, int order, float warmth = 0, bool isMoonlit = false)
    {
        (_parent, _way, _order, _warmth, _isMoonlit) = (parent, way, order, warmth, isMoonlit);
        _texture = FieldSprites.Get(picture)?.Texture ?? Texture.White;
        _distances = new float[way.Places.Length];
        _repetitions = new float[way.Places.Length];
        for (var i = 1; i < _distances.Length; i++)
        {
            var step = Vector2.Distance(way.Places[i - 1], way.Places[i]);
            _distances[i] = _distances[i - 1] + step;
            _repetitions[i] = _repetitions[i - 1] + step * 2 / (way.Widths[i - 1] + way.Widths[i]) * _texture.Height / _texture.Width;
        }
    }

    /// <summary>Draws the river or road at `factor` times its usual width; 0 hides it.</summary>
    public void Widen(float factor)
    {
        if (factor == _factor || MathF.Abs(factor / _factor - 1) < LeastChange && factor != 1)
            return;
        _factor = factor;
        _shown?.Root.Active = false;
        if (factor == 0)
            return;
        if (factor > FarFactor)
            (_shown, _stretch) = (_far ??= Lay("far", FarSpacing), FarStretch);
        else
            (_shown, _stretch) = (_near ??= Lay("near", 0), factor < NearFactor ? NearStretch : 1);
        _shown.Root.Active = true;
        foreach (var piece in _shown.Pieces)
            piece.Widen();
    }

    private Vector2 PlaceOf(int point) => _way.Places[point] + _way.Sways[point] * MathF.Max(_factor - 1, 0);

    // Returns the direction across the river or road at a point. The wider it is drawn, the longer the part over which the direction is
    // measured: otherwise the drawing would fold in bends.
    private Vector2 Across(int point, float stretch)
    {
        var (before, after) = (Math.Max(point - 1, 0), Math.Min(point + 1, _distances.Length - 1));
        while (before > 0 && _distances[point] - _distances[before] < stretch)
            before--;
        while (after < _distances.Length - 1 && _distances[after] - _distances[point] < stretch)
            after++;
        var along = Geometry.Direction(PlaceOf(after) - PlaceOf(before));
        return new Vector2(-along.Y, along.X);
    }

    private Layout Lay(string name, float spacing)
    {
        List<int> kept = [0];
        for (var i = 1; i < _distances.Length; i++)
            if (_distances[i] - _distances[kept[^1]] >= spacing || i == _distances.Length - 1 || _way.Strengths[i] is > 0 and < 1)
                kept.Add(i);
        var layout = new Layout(new SceneObject(name, _parent), []);
        for (var first = 0; first < kept.Count - 1; first += PointsInPiece)
        {
            var points = kept[first..Math.Min(first + PointsInPiece + 1, kept.Count)];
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

    /// <summary>Draws a part of the river or road, along some successive points of its line.</summary>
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
            var isFar = strip._factor > FarFactor;
            var side = strip.Across(point, isFar ? FarSpacing * strip._factor / 3 : width * DirectionReach) * width / 2;
            var middle = strip.PlaceOf(point) - MathUtil.SwizzleXY(Owner.Position);
            return new Row(middle, side, strip._repetitions[point] / strip._stretch, way.Strengths[point]);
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
