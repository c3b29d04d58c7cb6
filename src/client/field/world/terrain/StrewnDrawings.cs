using System.Numerics;

namespace Verdanth;

/// <summary>
/// Shows hundreds of drawings that stand still on the map, in few scene objects. As the camera moves away, the drawings are enlarged, and
/// those of a higher rank disappear, so that the others have enough space.
/// </summary>
public sealed class StrewnDrawings(SceneObject parent, int sortingOrder, bool areWoods = false, bool arePieces = false)
{
    // Only drawings with a rank below `share` are shown. As the camera moves away, `share` falls from 1, and a drawing shrinks before it
    // disappears. It begins to shrink when the difference between `share` and its rank is this part of `share`.
    private const float ShrinkingPart = 0.14f;

    // As the camera moves away, drawings are enlarged and also move on the map. When they are enlarged by this factor, some have moved
    // behind others, so all are drawn in a new order.
    private const float DriftedFrom = 1.5f;

    private readonly List<Piece> _pieces = [];
    private readonly List<Area> _cleared = [];

    /// <summary>
    /// One drawing. `Size` is its scale: at 1 the drawing takes its `Sprite.Size`, divided by `WorldSprite.PointsToUnit`, in map units. As
    /// the camera moves away, drawings are enlarged, and those with the highest `Rank`, from 0 to 1, disappear first. When drawings are
    /// twice as large, this one has moved by `Drift`; when three times as large, by twice that, and so on. With a `Swell` above 0 it is
    /// enlarged faster than the others, and below 0 more slowly.
    /// </summary>
    public readonly record struct Mark(Vector2 Place, Sprite Sprite, float Size, float Rank, Vector2 Drift = default, float Swell = 0)
    {
        /// <summary>
        /// Returns the area that the drawing covers when drawings are enlarged by the factor `growth` and only those with a rank below
        /// `share` are shown. If its own rank is only just below `share`, it is smaller.
        /// </summary>
        public Area Grown(float growth, float share)
        {
            var grown = Swell == 0 ? growth : MathF.Pow(growth, 1 + Swell);
            var scale = Size / WorldSprite.PointsToUnit * grown * Math.Clamp((1 - Rank / share) / ShrinkingPart, 0, 1);
            var low = Place + Drift * (growth - 1) + (Sprite.Drawn.Min - Sprite.Pivot * Sprite.Size) * scale;
            return Area.Between(low, low + Sprite.Drawn.Size * scale);
        }
    }

    /// <summary>
    /// Adds drawings that lie near one another. They are shown after the next `Scale`, and only while the camera sees them.
    /// </summary>
    public void Add(IEnumerable<Mark> all)
    {
        foreach (var page in all.GroupBy(static mark => mark.Sprite.Texture))
        {
            // Woods in snow and sand are lit like the ground, or they would be brighter than it.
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
            // Components with the same sorting order are drawn by their positions: those farther up the map first.
            piece.Owner.Position = new Vector3(piece.Origin, parent.Position.Z);
            _pieces.Add(piece);
        }
    }

    /// <summary>Removes all drawings.</summary>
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

    /// <summary>Loads the pictures of the drawings that stand in an area.</summary>
    public void ExpectPictures(Area area)
    {
        foreach (var piece in _pieces)
            if (piece.StandsIn(area))
                Assets.Expect(piece.Sprites[0]);
    }

    /// <summary>
    /// Loads the pictures of the single trees of all woods in an area. A wood is shown tree by tree where soldiers or buildings stand in
    /// it.
    /// </summary>
    public void ExpectTrees(Area area)
    {
        foreach (var piece in _pieces)
            if (piece.StandsIn(area))
                foreach (var drawing in piece.Sprites)
                    Assets.Expect(WoodPicture.Of(drawing)?.Floor);
    }

    /// <summary>Hides the drawings that stand in an area, until `GiveBack` is called for it.</summary>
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

    /// <summary>Enlarges all drawings by the factor `growth`, and shows only those with a rank below `share`.</summary>
    public void Scale(float growth, float share)
    {
        foreach (var piece in _pieces)
            piece.Scale(growth, share);
    }

    /// <summary>Draws all drawings that share one texture, from back to front.</summary>
    private sealed class Piece : WorldDrawings
    {
        private readonly List<Area> _cleared;
        private readonly Standing[] _marks;

        // The `Drift` and `Swell` of each drawing, and the order in which the drawings are drawn once they are enlarged by `DriftedFrom`,
        // when some have moved behind others. Both are null where no drawing drifts or swells.
        private readonly (Vector2 Drift, float Swell)[]? _changes;
        private readonly ushort[]? _drifted;
        private float _growth,
            _share;

        /// <summary>
        /// A `Mark`, stored in little memory. A map has seventy thousand drawings but few different sprites, so each only holds the number
        /// of its sprite.
        /// </summary>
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

        /// <summary>The different sprites that are drawn. They share one texture.</summary>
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
            var i = _growth >= DriftedFrom && _drifted is not null ? _drifted[number] : number;
            ref readonly var standing = ref _marks[i];
            (sprite, ground) = (Sprites[standing.Sprite], default);
            if (standing.Rank >= _share)
                return false;
            foreach (var area in _cleared)
                if (area.Contains(standing.Place))
                    return false;
            var (drift, swell) = _changes?[i] ?? default;
            // Positions relative to `Origin` are exact, so that no gaps are seen within a drawing that consists of several pictures.
            ground = new Mark(standing.Place - Origin, sprite, standing.Size, standing.Rank, drift, swell).Grown(_growth, _share);
            return true;
        }
    }
}
