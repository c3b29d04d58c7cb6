using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Hundreds of drawings that stand still on the map, as few things. From afar they grow, and those of a higher rank make room.
/// Woods are lit like those of the chunks, and all else like the ground.
/// </summary>
public sealed class StrewnDrawings(SceneObject parent, int sortingOrder, bool areWoods = false, bool arePieces = false)
{
    // A drawing shrinks away while the share of those shown falls by this part, down to its rank.
    private const float Fading = 0.14f;

    // From this growth on drawings have drifted so far that others stand before them.
    private const float Drifted = 1.5f;

    private readonly List<Piece> _pieces = [];
    private readonly List<Area> _cleared = [];

    /// <summary>
    /// `Size` is the units that a cell of the drawing takes; `Rank` runs from 0, for those that stay longest, to 1. With each time its size
    /// that it grows, it moves by `Drift`. With a `Swell` above 0 it grows faster than the others, below 0 more slowly.
    /// </summary>
    public readonly record struct Mark(Vector2 Place, Sprite Sprite, float Size, float Rank, Vector2 Drift = default, float Swell = 0)
    {
        /// <summary>The ground that it covers once it has grown, while those with a rank below `share` are shown.</summary>
        public Area Grown(float growth, float share)
        {
            var grown = Swell == 0 ? growth : MathF.Pow(growth, 1 + Swell);
            var scale = Size / WorldSprite.PointsToUnit * grown * Math.Clamp((1 - Rank / share) / Fading, 0, 1);
            var low = Place + Drift * (growth - 1) + (Sprite.Drawn.Min - Sprite.Pivot * Sprite.Size) * scale;
            return Area.Between(low, low + Sprite.Drawn.Size * scale);
        }
    }

    /// <summary>Adds drawings that lie near one another, and are drawn only while in view. They show after the next `Scale`.</summary>
    public void Add(IEnumerable<Mark> all)
    {
        foreach (var page in all.GroupBy(static mark => mark.Sprite.Texture))
        {
            // Snow and sand would be brighter than the ground.
            var haveLeaves = areWoods && !FieldSprites.IsOfFarLand(page.Key);
            var piece = new Piece(page.Key, [.. page.OrderByDescending(static mark => mark.Place.Y)], _cleared)
            {
                SortingOrder = sortingOrder,
                IsMoonlit = !haveLeaves,
                HasPanes = haveLeaves,
                ArePieces = arePieces,
            };
            SceneObject.Detached("marks").Add(piece);
            piece.Owner.Place(parent);
            // Pieces of one order are sorted by their own place, the higher one behind.
            piece.Owner.Position = new Vector3(piece.Origin, parent.Position.Z);
            _pieces.Add(piece);
        }
    }

    /// <summary>None of them is needed any more.</summary>
    public void End()
    {
        foreach (var piece in _pieces)
            piece.Owner.Destroy();
        _pieces.Clear();
    }

    public void SetAlpha(float alpha)
    {
        foreach (var piece in _pieces)
            piece.Color = Color.White.WithAlpha(alpha);
    }

    /// <summary>Asks for the pictures of those that stand in an area.</summary>
    public void ExpectPictures(Area area)
    {
        foreach (var piece in _pieces)
            if (piece.StandsIn(area))
                Assets.Expect(piece.Sprites[0]);
    }

    /// <summary>The same for the single trees of its woods, which part around whatever stands there.</summary>
    public void ExpectTrees(Area area)
    {
        foreach (var piece in _pieces)
            if (piece.StandsIn(area))
                foreach (var drawing in piece.Sprites)
                    Assets.Expect(WoodPicture.Of(drawing)?.Floor);
    }

    /// <summary>Those that stand in the area are hidden, until it is given back.</summary>
    public void Clear(Area area)
    {
        _cleared.Add(area);
        Redraw(area);
    }

    public void GiveBack(Area area)
    {
        if (_cleared.Remove(area))
            Redraw(area);
    }

    private void Redraw(Area area)
    {
        foreach (var piece in _pieces)
            if (piece.StandsIn(area))
                piece.Redraw();
    }

    /// <summary>Draws them so many times as large, and only those whose rank is below `share`.</summary>
    public void Scale(float growth, float share)
    {
        foreach (var piece in _pieces)
            piece.Scale(growth, share);
    }

    /// <summary>The marks stand from behind. Those that drift are in another order once they have.</summary>
    private sealed class Piece : WorldDrawings
    {
        private readonly List<Area> _cleared;
        private readonly Standing[] _marks;

        // Both are null where none drifts or swells.
        private readonly (Vector2 Drift, float Swell)[]? _changes;
        private readonly ushort[]? _drifted;
        private float _growth,
            _share;

        /// <summary>A map has seventy thousand of them, which share few sprites.</summary>
        private readonly record struct Standing(Vector2 Place, float Size, float Rank, ushort Sprite);

        public Piece(Texture texture, Mark[] marks, List<Area> cleared)
            : base(texture)
        {
            _cleared = cleared;
            Sprites = [.. marks.Select(static mark => mark.Sprite).Distinct()];
            _marks = Array.ConvertAll(
                marks,
                mark => new Standing(mark.Place, mark.Size, mark.Rank, (ushort)Array.IndexOf(Sprites, mark.Sprite))
            );
            if (!Array.Exists(marks, static mark => mark.Drift != default || mark.Swell != 0))
                return;
            _changes = Array.ConvertAll(marks, static mark => (mark.Drift, mark.Swell));
            _drifted =
            [
                .. Enumerable
                    .Range(0, marks.Length)
                    .OrderByDescending(i => marks[i].Place.Y + marks[i].Drift.Y)
                    .Select(static i => (ushort)i),
            ];
        }

        public Vector2 Origin => _marks[0].Place;

        /// <summary>All are on one page.</summary>
        public Sprite[] Sprites { get; }

        protected override int Count => _marks.Length;

        public bool StandsIn(Area area)
        {
            foreach (ref readonly var mark in _marks.AsSpan())
                if (area.Contains(mark.Place))
                    return true;
            return false;
        }

        public void Redraw() => Change();

        public void Scale(float growth, float share)
        {
            (_growth, _share) = (growth, share);
            Change();
        }

        protected override bool IsShownAt(int number, out Sprite sprite, out Area ground)
        {
            var i = _growth >= Drifted && _drifted is not null ? _drifted[number] : number;
            ref readonly var standing = ref _marks[i];
            (sprite, ground) = (Sprites[standing.Sprite], default);
            if (standing.Rank >= _share)
                return false;
            foreach (var area in _cleared)
                if (area.Contains(standing.Place))
                    return false;
            var (drift, swell) = _changes?[i] ?? default;
            // Counted from there it is exact, so that pieces of one drawing leave no gap.
            ground = new Mark(standing.Place - Origin, sprite, standing.Size, standing.Rank, drift, swell).Grown(_growth, _share);
            return true;
        }
    }
}
