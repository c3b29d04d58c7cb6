using System.Numerics;
using System.Runtime.InteropServices;

namespace Verdanth;

/// <summary>
/// Ground on which no trees may stand, since soldiers, a city or another object are there. It is a rectangle, with a rim of the width `Rim`
/// around it. If `Feet` is set, only the ground around each soldier's feet is free.
/// </summary>
public readonly record struct Glade(Vector2 Place, float HalfWidth, float HalfDepth, float Rim)
{
    // How much ground a tree takes to each side of its trunk, as a fraction of its drawing's width. Its crown is wider, and may hang over
    // ground that has to be free of trees.
    private const float TrunkReach = 0.1f;

    // The empty margins of a tree's drawing around the crown, as fractions of the drawing: at each side, and above.
    private static readonly Vector2 CrownMargins = new(0.25f, 0.35f);

    // The empty margins of a broad tree's drawing, as fractions of the drawing: at each side, and above. The crown of such a tree is as
    // wide at the top as below.
    private static readonly Vector2 BroadCrownMargins = new(0.25f, 0.15f);

    // A tree is broad if it is wider than this part of its height.
    private const float BroadFrom = 0.6f;

    /// <summary>
    /// Trees up to this far outside the glade may be removed as well, in widths of a tree. The distance differs from tree to tree, so that
    /// a clearing has no straight edge. It is 0 for soldiers, who soon march on.
    /// </summary>
    public float Raggedness { get; init; }

    /// <summary>
    /// True when troops are on this ground, and false when a city or another object is. Troops are drawn above all trees, so not even a low
    /// tree may stand there.
    /// </summary>
    public bool IsBare { get; private init; }

    // The positions of the soldiers' feet. No tree may stand within `Rim` of them, but trees between the soldiers stay. Null if all of the
    // glade has to be free.
    private List<Vector2>? Feet { get; init; }

    /// <summary>True when armies fight here. The trees then come back a little later than behind soldiers who only march through.</summary>
    public bool IsFelled { get; init; }

    /// <summary>True when an army camps here.</summary>
    public bool IsCamp { get; private init; }

    /// <summary>
    /// The time from which a removed tree waits before it comes back. Where soldiers are, it is the present time, and where armies fight, a
    /// little later. It is 0 for the ground of buildings: when they are gone, trees come back without delay.
    /// </summary>
    public double TroddenAt =>
        IsFelled ? GameClock.Time + GivingWay.FallowSeconds
        : IsBare ? GameClock.Time
        : 0;

    public float Reach => HalfWidth + HalfDepth + Rim;

    /// <summary>Returns the glade of an army that rests. `radius` is half the width of the glade, in map units.</summary>
    public static Glade OfCamp(Vector2 place, float radius) =>
        new(place, radius * (1 - TroopAppearance.Flatness), 0, radius * TroopAppearance.Flatness) { IsBare = true, IsCamp = true };

    /// <summary>Returns the glade of a large beast that fights. `radius` is half the width of the glade, in map units.</summary>
    public static Glade OfBeast(Vector2 place, float radius) => OfCamp(place, radius) with { IsCamp = false };

    /// <summary>
    /// Returns the glade of soldiers on the march or in a fight. `feet` is the troop's own list of positions, not a copy. No tree may stand
    /// within `room` map units of a soldier's feet.
    /// </summary>
    public static Glade Below(List<Vector2> feet, float room)
    {
        var (low, high) = (feet[0], feet[0]);
        foreach (var place in feet)
            (low, high) = (Vector2.Min(low, place), Vector2.Max(high, place));
        var half = (high - low) / 2;
        return new Glade(low + half, half.X, half.Y, room) { IsBare = true, Feet = feet };
    }

    /// <summary>Whether a point is within this distance of the glade's edge, by a rough but quick measure.</summary>
    public bool IsNear(Vector2 point, float distance) => Vector2.DistanceSquared(point, Place) < (Reach + distance) * (Reach + distance);

    /// <summary>Returns how far a point is from the glade's edge; 0 for a point in the glade.</summary>
    public float DistanceTo(Vector2 point)
    {
        if (Feet is null)
            return MathF.Max(0, Vector2.Max(Vector2.Zero, Vector2.Abs(point - Place) - new Vector2(HalfWidth, HalfDepth)).Length() - Rim);
        var nearest = float.PositiveInfinity;
        foreach (var place in Feet)
            nearest = MathF.Min(nearest, Vector2.DistanceSquared(place, point));
        return MathF.Max(0, MathF.Sqrt(nearest) - Rim);
    }

    /// <summary>
    /// Whether a tree has to be removed for the soldiers on this glade. `tree` is the area of the map that its drawing covers. Soldiers are
    /// drawn above all trees. In the middle of the drawing they would seem to walk on the treetop, so the tree has to go. When they are in
    /// front of the trunk, it may stay.
    /// </summary>
    public bool Touches(in Area tree)
    {
        // Most trees are far from the ground that has to be free, so the quick measure comes first.
        if (!IsNear(tree.Centre, (tree.Width + tree.Height) / 2))
            return false;
        if (Feet is not null)
        {
            var bare = tree.Size * (tree.Width > BroadFrom * tree.Height ? BroadCrownMargins : CrownMargins);
            var trodden = Area.Between(tree.Min + new Vector2(bare.X - Rim, Rim), tree.Max + new Vector2(Rim - bare.X, -bare.Y));
            foreach (var place in Feet)
                if (trodden.Contains(place))
                    return true;
            return false;
        }
        var reach = tree.Width * TrunkReach;
        var rise = new Vector2(0, MathF.Max(0, tree.Height / 2 - reach));
        return DistanceTo(tree.Centre) < reach || DistanceTo(tree.Centre - rise) < reach;
    }
}

/// <summary>
/// A wood with soldiers or a city in it, drawn tree by tree: the trees in their way are gone, and grow again behind them.
/// </summary>
public sealed class PartedWood
{
    // How far a tree's crown reaches from the middle of the tree's drawing, as a fraction of the drawing's width. The rest of the drawing
    // is an empty margin.
    private const float CrownReach = 0.25f;

    private const int Columns = WoodShape.Columns;
    private const int Rows = WoodShape.Rows;
    private const int FloorCorners = WoodShape.FloorCorners;

    // The wood's shade on the ground disappears if no more than this fraction of its trees is left.
    private const float ShadeFrom = 0.3f;

    // The wood's shade on the ground is full if at least this fraction of its trees is left.
    private const float FullShadeFrom = 0.85f;

    // A wood that was removed completely for cities and other objects comes back when no more than this fraction of its trees is in their
    // way.
    private const float LeastCleared = 0.5f;

    // If more than this fraction of a wood's trees is in the way of cities and other objects, the whole wood is removed: the last trees
    // would look like a fence beside a clearing. This happens only out of view.
    private const float MostCleared = 0.6f;

    // A tree that comes back begins at this part of its size, so that it is never tiny.
    private const float FirstSize = 0.7f;

    // A tree that comes back is transparent at first. It is opaque when this fraction of it has grown.
    private const float SolidFrom = 0.25f;

    // After soldiers have passed, trees that are lower than this part of the highest one come back after all others. Alone on open ground
    // they would look like toys.
    private const float SmallTreeHeight = 0.5f;

    // After soldiers have passed, the large trees come back first. They are all there after this part of the time until all trees are back.
    private const float LargeTreesTime = 0.7f;

    private readonly WorldMesh _mesh;
    private readonly WoodPicture _picture;
    private readonly float _smallHeight;

    // How much of each tree has grown, from 0 to 1.
    private readonly float[] _presences;
    private readonly bool[] _isInTheWay;

    // True when the whole wood is removed, since most of its trees are in the way of cities or other objects.
    private bool _isCleared;

    // When soldiers were last at each tree's position; 0 for a tree that has not given way to any.
    private readonly double[] _troddenAt;

    // The stumps of trees that have given way to soldiers; null in woods that soldiers have not crossed.
    private Stumps? _stumps;

    // The corners of a mesh that belongs to this wood alone; null until one of its trees fades or grows. Until then, all woods with the
    // same drawing share one mesh.
    private Vector3[]? _corners;

    public PartedWood(WorldSprite whole, WoodPicture picture)
    {
        (Whole, _picture) = (whole, picture);
        _smallHeight = picture.Areas.Max(static tree => tree.Height) * SmallTreeHeight;
        _presences = new float[picture.Trees.Length];
        Array.Fill(_presences, 1);
        _isInTheWay = new bool[_presences.Length];
        _troddenAt = new double[_presences.Length];
        var shape = picture.Shape;
        _mesh = SceneObject
            .Detached("parted")
            .Add(
                new WorldMesh
                {
                    Texture = picture.Floor.Texture,
                    SortingOrder = whole.SortingOrder,
                    IsOfDrawings = true,
                    IsCrowded = true,
                }
            );
        _mesh.Share(shape.Corners, shape.Triangles, shape.Uvs);
        _mesh.Owner.Layer = whole.Owner.Layer;
        _mesh.Owner.Place(whole.Owner);
        whole.Enabled = false;
    }

    /// <summary>The wood's drawing in one piece, which is hidden while the trees are drawn singly.</summary>
    public WorldSprite Whole { get; }

    /// <summary>True when all trees are there and fully grown. Soldiers or objects may still be near.</summary>
    public bool IsWhole { get; private set; }

    /// <summary>
    /// True when no tree is fading or growing. The wood then stays as it is until the ground that has to be free of trees is checked again.
    /// </summary>
    public bool IsAtRest { get; private set; }

    /// <summary>
    /// Gives the single trees the colour of the wood's drawing in one piece. That colour changes when the wood fades, and with the time of
    /// day.
    /// </summary>
    public void KeepColour()
    {
        _mesh.HasPanes = Whole.HasPanes;
        _mesh.Color = Whole.Color;
    }

    /// <summary>
    /// Continues to fade trees in and out. `glades` is the ground in the wood that has to be free of trees, or null if that has not been
    /// checked again.
    /// </summary>
    public void Update(List<Glade>? glades, float seconds, bool isInSight)
    {
        KeepColour();
        var (hasChanged, hasGrown) = (glades is not null && Look(glades, isInSight), false);
        IsWhole = IsAtRest = true;
        for (var i = 0; i < _presences.Length; i++)
        {
            // Out of view, trees come back without delay.
            if (!isInSight)
                _troddenAt[i] = 0;
            var isWanted = IsWanted(i);
            // The tree has fully grown again, so it no longer matters when soldiers were at its position.
            if (isWanted && _presences[i] == 1)
                _troddenAt[i] = 0;
            else
                IsWhole = false;
            if (_presences[i] == (isWanted ? 1 : 0))
                continue;
            IsAtRest = false;
            _presences[i] = GivingWay.Grow(_presences[i], isWanted, seconds);
            hasGrown = true;
        }
        if (hasGrown)
            PlaceTrees();
        if (hasChanged || hasGrown)
            Paint();
    }

    /// <summary>Removes all trees that stand in `glades` at once, without a fade.</summary>
    public void Settle(List<Glade> glades)
    {
        Look(glades, isInSight: false);
        IsAtRest = false;
        for (var i = 0; i < _presences.Length; i++)
            _presences[i] = IsWanted(i) ? 1 : 0;
        if (_corners is not null)
            PlaceTrees();
        Paint();
    }

    private void PlaceTrees()
    {
        var shape = _picture.Shape;
        if (_corners is null)
        {
            _corners = [.. shape.Corners];
            _mesh.Share(_corners, shape.Triangles, shape.Uvs);
        }
        for (var i = 0; i < _presences.Length; i++)
            WoodShape.PlaceTree(_corners, i, _picture.Areas[i], float.Lerp(FirstSize, 1, _presences[i]));
        _mesh.Move();
    }

    private bool IsWanted(int tree) =>
        !_isCleared
        && !_isInTheWay[tree]
        && (_troddenAt[tree] == 0 || !WoodParter.Instance.LiesFallow(ref _troddenAt[tree], PlaceOf(tree), ReturnTimeOf(tree)));

    private Vector2 PlaceOf(int tree) =>
        MathUtil.SwizzleXY(Whole.Owner.Position) + _picture.Areas[tree].Centre * MathUtil.SwizzleXY(Whole.Owner.Scale);

    // Returns when a tree comes back after soldiers have passed, as a fraction of the time until all trees are back. Large trees come
    // first.
    private float ReturnTimeOf(int tree) =>
        _picture.Areas[tree].Height < _smallHeight ? LargeTreesTime + (1 - LargeTreesTime) * LuckOf(tree) : LargeTreesTime * LuckOf(tree);

    private float LuckOf(int tree) => Noise.At(tree, _presences.Length, 1);

    private void Paint()
    {
        var colors = _picture.Shape.Colors;
        PaintFloor(colors);
        for (var i = 0; i < _presences.Length; i++)
            colors.AsSpan(FloorCorners + i * 4, 4).Fill(Color.White.WithAlpha(MathF.Min(1, _presences[i] / SolidFrom)));
        _mesh.Paint(colors);
        _stumps?.Paint(_presences, _troddenAt);
    }

    // Checks which trees stand on ground that has to be free of trees. Returns true if this has changed since the last check.
    private bool Look(List<Glade> glades, bool isInSight)
    {
        var (hasChanged, cleared) = (false, 0);
        var (origin, scale) = Wood.FindAhead(Whole.Owner);
        for (var i = 0; i < _isInTheWay.Length; i++)
        {
            ref readonly var area = ref _picture.Areas[i];
            var covered = Area.Around(origin + area.Centre * scale, area.Size * Vector2.Abs(scale));
            var glade = FindAround(glades, covered, LuckOf(i));
            hasChanged |= _isInTheWay[i] != glade is not null;
            _isInTheWay[i] = glade is not null;
            if (glade is { IsBare: false })
                cleared++;
            _troddenAt[i] = Math.Max(_troddenAt[i], glade?.TroddenAt ?? 0);
        }
        var isCleared = isInSight ? _isCleared : cleared > (_isCleared ? LeastCleared : MostCleared) * _isInTheWay.Length;
        hasChanged |= isCleared != _isCleared;
        _isCleared = isCleared;
        if (_stumps is null && Array.Exists(_troddenAt, static time => time > 0))
        {
            _stumps = Stumps.In(Whole, _picture);
            hasChanged |= _stumps is not null;
        }
        return hasChanged;
    }

    /// <summary>Removes the single trees, and shows the drawing in one piece again.</summary>
    public void End()
    {
        _mesh.Owner.Destroy();
        _stumps?.End();
        if (Whole.IsAlive())
            Whole.Enabled = true;
    }

    // Returns the glade that a tree stands in; null for none. If there are several, the glade of a city or another object comes before
    // those of soldiers, and soldiers who fight come before others. The fighters' glades are the first in the list.
    private static Glade? FindAround(List<Glade> glades, in Area tree, float luck)
    {
        Glade? soldiers = null;
        foreach (ref readonly var glade in CollectionsMarshal.AsSpan(glades))
            if (glade.IsBare)
                soldiers ??= glade.Touches(tree) ? glade : null;
            else if (glade.DistanceTo(tree.Centre) < tree.Width * (CrownReach + glade.Raggedness * luck))
                return glade;
        return soldiers;
    }

    private void PaintFloor(Span<Color> colors)
    {
        Span<float> shades = stackalloc float[FloorCorners];
        for (var i = 0; i < FloorCorners; i++)
        {
            var left = 0f;
            var shares = _picture.Shape.Shares.AsSpan(i * _presences.Length, _presences.Length);
            for (var tree = 0; tree < shares.Length; tree++)
                left += shares[tree] * _presences[tree];
            shades[i] = Math.Clamp((left - ShadeFrom) / (FullShadeFrom - ShadeFrom), 0, 1);
        }
        // Evens out the shade between neighbouring corners of the ground's mesh. Otherwise the player would see the rectangles of the mesh.
        for (var i = 0; i < FloorCorners; i++)
        {
            var (column, row) = (i % (Columns + 1), i / (Columns + 1));
            var (before, after) = (column > 0 ? -1 : 0, column < Columns ? 1 : 0);
            var (below, above) = (row > 0 ? -Columns - 1 : 0, row < Rows ? Columns + 1 : 0);
            var shade = (Across(shades, i + below) + 2 * Across(shades, i) + Across(shades, i + above)) / 16;
            colors[i] = Color.White.WithAlpha(shade);

            float Across(ReadOnlySpan<float> all, int corner) => all[corner + before] + 2 * all[corner] + all[corner + after];
        }
    }
}
