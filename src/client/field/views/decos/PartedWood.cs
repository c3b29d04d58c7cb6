using System.Numerics;
using System.Runtime.InteropServices;
using Engine;

namespace Verdanth;

/// <summary>Ground that trees keep free, for soldiers or for what is built there: a box with a round rim, or of that only what lies below feet.</summary>
public readonly record struct Glade(Vector2 Place, float HalfWidth, float HalfDepth, float Rim)
{
    // How far a tree reaches around its trunk, in parts of its drawing's width: crowns may hang over the edge.
    private const float Crown = 0.1f;

    // Of a tree's drawing, what its crown leaves free at both sides and above. One that is so wide by its height is no narrower near its top.
    private static readonly Vector2 Corners = new(0.25f, 0.35f);
    private static readonly Vector2 BroadCorners = new(0.25f, 0.15f);
    private const float Broad = 0.6f;

    /// <summary>
    /// In parts of a tree's width: some trees around it give way so much earlier than others. A clearing has no straight edge then; soldiers, who
    /// pass, need none like it.
    /// </summary>
    public float Raggedness { get; init; }

    /// <summary>Soldiers, who are drawn above all trees: none grows where they stand, however low.</summary>
    public bool IsBare { get; private init; }

    /// <summary>Places in it, around which `Rim` is free; trees between them stay. Null where all of it is free.</summary>
    private List<Vector2>? Feet { get; init; }

    /// <summary>Armies fight there: its trees stay away a little longer.</summary>
    public bool IsFelled { get; init; }

    /// <summary>An army camps there.</summary>
    public bool IsCamp { get; private init; }

    /// <summary>When soldiers there were last in a tree's way: fighters as if they stayed a little longer. 0 for what is built.</summary>
    public double TroddenAt =>
        IsFelled ? GameClock.Time + GivingWay.FallowSeconds
        : IsBare ? GameClock.Time
        : 0;

    public float Reach => HalfWidth + HalfDepth + Rim;

    /// <summary>Of an army that rests: its radius along the screen.</summary>
    public static Glade OfCamp(Vector2 place, float radius) =>
        new(place, radius * (1 - TroopAppearance.Flatness), 0, radius * TroopAppearance.Flatness) { IsBare = true, IsCamp = true };

    /// <summary>Of a large beast that fights, with half its width.</summary>
    public static Glade OfBeast(Vector2 place, float radius) => OfCamp(place, radius) with { IsCamp = false };

    /// <summary>Of soldiers on the march or in a fight. `feet` is theirs, and changes as they go on.</summary>
    public static Glade Below(List<Vector2> feet, float room)
    {
        var (low, high) = (feet[0], feet[0]);
        foreach (var place in feet)
            (low, high) = (Vector2.Min(low, place), Vector2.Max(high, place));
        var half = (high - low) / 2;
        return new Glade(low + half, half.X, half.Y, room) { IsBare = true, Feet = feet };
    }

    /// <summary>Whether a point may be so near to its edge.</summary>
    public bool IsNear(Vector2 point, float distance) => Vector2.DistanceSquared(point, Place) < (Reach + distance) * (Reach + distance);

    /// <summary>How far a point is from its edge; 0 within.</summary>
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
    /// Whether a tree whose drawing covers this much of the map reaches into it. Soldiers are drawn above all trees: whoever stands in the middle
    /// of that drawing would seem to walk on the crown. Who stands before its trunk hides that, as he should.
    /// </summary>
    public bool Touches(in Area tree)
    {
        // Most are far away.
        if (!IsNear(tree.Centre, (tree.Width + tree.Height) / 2))
            return false;
        if (Feet is not null)
        {
            var bare = tree.Size * (tree.Width > Broad * tree.Height ? BroadCorners : Corners);
            var trodden = Area.Between(tree.Min + new Vector2(bare.X - Rim, Rim), tree.Max + new Vector2(Rim - bare.X, -bare.Y));
            foreach (var place in Feet)
                if (trodden.Contains(place))
                    return true;
            return false;
        }
        var reach = tree.Width * Crown;
        var rise = new Vector2(0, MathF.Max(0, tree.Height / 2 - reach));
        return DistanceTo(tree.Centre) < reach || DistanceTo(tree.Centre - rise) < reach;
    }
}

/// <summary>
/// A wood with soldiers or a city in it, drawn tree by tree: those in their way are gone, and grow again behind them.
/// </summary>
public sealed class PartedWood
{
    // A crown reaches so far around its middle, in parts of its width.
    private const float CrownReach = 0.25f;

    // The shade on the ground goes and comes with the trees that stand there: it is gone when so much of them is seen, and whole from the second
    // number on.
    private const int Columns = WoodShape.Columns;
    private const int Rows = WoodShape.Rows;
    private const int FloorCorners = WoodShape.FloorCorners;
    private const float Bare = 0.3f;
    private const float Shady = 0.85f;

    // Where places take more of a wood's trees than the second number, none of them stay: they would stand beside a clearing like a fence. They come
    // back when it takes less than the first. Nobody is to see either.
    private const float LeastCleared = 0.5f;
    private const float MostCleared = 0.6f;

    // A tree that comes back is never tiny: of its size, what it begins with, and how much of it is there when it is no longer seen through.
    private const float Young = 0.7f;
    private const float Solid = 0.25f;

    // Small trees come back after all others, or they would stand alone on open ground, like toys: of the highest one's height, and of the time in
    // which all come back, the part in which large ones do.
    private const float Small = 0.5f;
    private const float LargeTreesTime = 0.7f;

    private readonly WorldMesh _mesh;
    private readonly WoodPicture _picture;
    private readonly float _smallHeight;

    // How much of each tree is there, from 0 to 1: it grows from its foot.
    private readonly float[] _presences;
    private readonly bool[] _isInTheWay;
    private bool _isCleared;

    // When soldiers were last in a tree's place; 0 for one that has not given way to any.
    private readonly double[] _troddenAt;

    // Only in woods that soldiers have crossed.
    private Stumps? _stumps;

    // Only in woods whose trees have been seen to go or grow; the others share theirs.
    private Vector3[]? _corners;

    public PartedWood(WorldSprite whole, WoodPicture picture)
    {
        (Whole, _picture) = (whole, picture);
        _smallHeight = picture.Areas.Max(static tree => tree.Height) * Small;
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

    /// <summary>The wood as one drawing, which is hidden meanwhile.</summary>
    public WorldSprite Whole { get; }

    /// <summary>All trees are back, and nobody is near.</summary>
    public bool IsWhole { get; private set; }

    /// <summary>No tree goes or comes back before somebody looks again.</summary>
    public bool IsAtRest { get; private set; }

    /// <summary>The wood's colour changes with its fading and with the hour.</summary>
    public void KeepColour()
    {
        _mesh.HasPanes = Whole.HasPanes;
        _mesh.Color = Whole.Color;
    }

    /// <summary>Trees go on falling and growing. `glades` are new ones, or null when nobody has looked.</summary>
    public void Update(List<Glade>? glades, float seconds, bool isInSight)
    {
        KeepColour();
        var (hasChanged, hasGrown) = (glades is not null && Look(glades, isInSight), false);
        IsWhole = IsAtRest = true;
        for (var i = 0; i < _presences.Length; i++)
        {
            // Nobody sees it come back.
            if (!isInSight)
                _troddenAt[i] = 0;
            var isWanted = IsWanted(i);
            // It is back, and stands as if nobody had ever come.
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

    /// <summary>Nobody is to see the trees go.</summary>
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
            WoodShape.PlaceTree(_corners, i, _picture.Areas[i], float.Lerp(Young, 1, _presences[i]));
        _mesh.Move();
    }

    private bool IsWanted(int tree) =>
        !_isCleared
        && !_isInTheWay[tree]
        && (_troddenAt[tree] == 0 || !WoodParter.Instance.LiesFallow(ref _troddenAt[tree], PlaceOf(tree), TurnOf(tree)));

    private Vector2 PlaceOf(int tree) =>
        MathUtil.SwizzleXY(Whole.Owner.Position) + _picture.Areas[tree].Centre * MathUtil.SwizzleXY(Whole.Owner.Scale);

    // From 0 to 1: when it comes back behind soldiers.
    private float TurnOf(int tree) =>
        _picture.Areas[tree].Height < _smallHeight ? LargeTreesTime + (1 - LargeTreesTime) * LuckOf(tree) : LargeTreesTime * LuckOf(tree);

    private float LuckOf(int tree) => Noise.At(tree, _presences.Length, 1);

    private void Paint()
    {
        var colors = _picture.Shape.Colors;
        PaintFloor(colors);
        for (var i = 0; i < _presences.Length; i++)
            colors.AsSpan(FloorCorners + i * 4, 4).Fill(Color.White.WithAlpha(MathF.Min(1, _presences[i] / Solid)));
        _mesh.Paint(colors);
        _stumps?.Paint(_presences, _troddenAt);
    }

    // True when other trees than before are in somebody's way.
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

    /// <summary>The drawing in one piece takes its place again.</summary>
    public void End()
    {
        _mesh.Owner.Destroy();
        _stumps?.End();
        if (Whole.IsAlive())
            Whole.Enabled = true;
    }

    // Null for a tree that is in nobody's way. What stands there comes before soldiers, and of those fighters, who are the first of the glades.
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
            shades[i] = Math.Clamp((left - Bare) / (Shady - Bare), 0, 1);
        }
        // Colours run evenly over each field of the grid, so neighbours that differ much would show its lines.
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
