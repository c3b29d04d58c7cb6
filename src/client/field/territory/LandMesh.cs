using System.Numerics;
using System.Runtime.InteropServices;

namespace Verdanth;

/// <summary>
/// The triangles that show who holds the land in a square of cells. Land has a transparent tint, and a line and a glow along its border.
/// </summary>
public sealed class LandMesh
{
    private const float Cell = Territory.TerritoryCellSize;

    // Along the border of somebody's land runs a line with a glow on its inner side. The glow is this many times as wide as the line.
    private const float GlowWidthFactor = 9;

    // The greatest width of the glow along a land's border, in cells.
    private const float MaxGlowCells = 0.8f;

    // Opacity of the glow along a land's border, where the glow meets the border line.
    private const float GlowOpacity = 0.34f;

    // Opacity of the border line around somebody's land, which lets a little of the grass through.
    private const float LineOpacity = 0.8f;

    // The tint of land whose state is not `Active` is fainter by this factor.
    private const float InactiveWash = 0.45f;

    // Land whose state is not `Active` has a narrower line, by this factor.
    private const float InactiveWidth = 0.75f;

    // Opacity of the line around land whose state is not `Active`, in a mesh for a distant camera, whose `_pieces` is 1.
    private const float FarInactiveOpacity = 0.6f;

    // Opacity of the line around land whose state is not `Active`, in all other meshes. Such land has no glow, and its line is faint, so
    // that the border does not look drawn with a ruler.
    private const float NearInactiveOpacity = 0.28f;

    // The border consists of short straight lines. Around land whose state is not `Active`, each of them is drawn as this many dashes.
    private const int DashesPerPiece = 2;

    // A grey tint would look like fog over the land, so it is fainter by this factor.
    private const float GreyWash = 0.35f;

    // The tint has its full opacity when the strongest and the weakest channel of its colour differ by at least this much.
    private const float FullHue = 0.33f;

    // Lists for building a mesh. All meshes share them, since only one is built at a time.
    private static readonly LandField Field = new();
    private static readonly List<Corner> NewCorners = [];
    private static readonly List<Color> NewColours = [];
    private static readonly List<Vector3> NewPlaces = [];
    private static readonly List<int> NewIndices = [];

    private readonly WorldMesh _mesh;
    private readonly Node[] _nodes;
    private readonly int _pieces;
    private Corner[] _corners = [];
    private float _width;

    /// <summary>
    /// A corner of the mesh. It is moved by `Line` for each map unit of the border line's width, and by `Glow` for each map unit of the
    /// glow's width.
    /// </summary>
    private readonly record struct Corner(Vector2 Place, Vector2 Line = default, Vector2 Glow = default);

    /// <summary>
    /// A point, with how much it belongs to the land (`Value`, from 0 far outside to 1 deep within). `Inwards` points to where the value
    /// grows.
    /// </summary>
    private readonly record struct Node(Vector2 Place, float Value, Vector2 Inwards, bool IsOnBorder = false)
    {
        public bool IsInside => Value >= LandField.Border;
    }

    /// <summary>The colours of one holder's land, and the width and style of the line around it.</summary>
    private readonly record struct Paint(Color Wash, Color Glow, Color Line, float Width, bool IsDashed);

    /// <summary>
    /// `pieces` is the number of parts into which each cell's side is cut to draw a rounder border. With 1, which is for a distant camera,
    /// the border is a line without a glow.
    /// </summary>
    public LandMesh(SceneObject parent, int sortingOrder, int pieces)
    {
        _pieces = pieces;
        _nodes = new Node[(pieces + 1) * (pieces + 1)];
        _mesh = SceneObject.Detached("land").Add(new WorldMesh { SortingOrder = sortingOrder, IsLit = false });
        _mesh.Owner.Place(parent);
    }

    /// <summary>
    /// Builds the mesh for a square of cells. `first` is the square's lower left cell, `size` the number of cells on each side, and `wash`
    /// the opacity of the tint on land whose state is `Active`. The mesh lies half a cell farther up and to the right than the cells.
    /// </summary>
    public void Build(TerritoryGrid grid, Vector2Int first, int size, float wash, Func<Territory, Color> colourOf)
    {
        NewCorners.Clear();
        NewColours.Clear();
        Field.Read(grid, first, size);
        for (var hold = 0; hold < Field.Holds.Count; hold++)
        {
            Field.Choose(hold);
            var land = Field.Holds[hold];
            var colour = colourOf(land);
            var isInForce = land.TerritoryMainState == EClientTerritoryMainState.Active;
            var tint = wash * TintOf(colour);
            AddLand(
                first,
                size,
                new Paint(
                    colour.WithAlpha(isInForce ? tint : tint * InactiveWash),
                    colour.WithAlpha(GlowOpacity),
                    colour.WithAlpha(
                        isInForce ? LineOpacity
                        : _pieces > 1 ? NearInactiveOpacity
                        : FarInactiveOpacity
                    ),
                    isInForce ? 1 : InactiveWidth,
                    IsDashed: !isInForce
                )
            );
        }
        NewPlaces.Clear();
        NewIndices.Clear();
        for (var corner = 0; corner < NewCorners.Count; corner += 4)
        {
            // Only adds the corners of the mesh. `SetWidth` sets their positions later.
            NewPlaces.AddRange(default, default, default, default);
            NewIndices.AddRange(corner, corner + 1, corner + 2, corner, corner + 2, corner + 3);
        }
        _corners = [.. NewCorners];
        _mesh.Set(
            CollectionsMarshal.AsSpan(NewPlaces),
            CollectionsMarshal.AsSpan(NewIndices),
            colors: CollectionsMarshal.AsSpan(NewColours)
        );
        _width = -1;
    }

    private static float TintOf(Color colour)
    {
        var hue = MathF.Max(colour.R, MathF.Max(colour.G, colour.B)) - MathF.Min(colour.R, MathF.Min(colour.G, colour.B));
        return Math.Clamp(hue / FullHue, GreyWash, 1);
    }

    /// <summary>
    /// Sets the width of the border line around the land, in map units. Must be called after `Build`, before the mesh is seen.
    /// </summary>
    public void SetWidth(float width)
    {
        if (width == _width)
            return;
        _width = width;
        var glow = MathF.Min(width * GlowWidthFactor, Cell * MaxGlowCells);
        var places = _mesh.Corners;
        for (var i = 0; i < places.Length; i++)
            places[i] = new Vector3(_corners[i].Place + _corners[i].Line * width + _corners[i].Glow * glow, 0);
        _mesh.Move();
    }

    private void AddLand(Vector2Int first, int size, in Paint paint)
    {
        for (var y = 0; y < size; y++)
        {
            // Neighbouring cells in a row that lie wholly within one holder's land get a single rectangle.
            var run = 0;
            for (var x = 0; x <= size; x++)
            {
                var (least, most) = x < size ? Field.Between(x, y) : default;
                if (least >= LandField.Border)
                {
                    run++;
                    continue;
                }
                if (run > 0)
                    AddRun(first + new Vector2Int(x - run, y), run, paint.Wash);
                run = 0;
                if (most >= LandField.Border)
                    AddOutline(first, x, y, paint);
            }
        }
    }

    private void AddRun(Vector2Int from, int length, Color wash)
    {
        var low = MiddleOf(from);
        var high = low + new Vector2(length, 1) * Cell;
        AddQuad(new(low), new(new(high.X, low.Y)), wash, new(high), new(new(low.X, high.Y)), wash);
    }

    private void AddOutline(Vector2Int first, int x, int y, in Paint paint)
    {
        var low = MiddleOf(first + new Vector2Int(x, y));
        for (var i = 0; i < _nodes.Length; i++)
        {
            var part = new Vector2(i % (_pieces + 1), i / (_pieces + 1)) / _pieces;
            var (value, slope) = Field.At(x, y, part);
            _nodes[i] = new Node(low + part * Cell, value, slope);
        }
        for (var row = 0; row < _pieces; row++)
        for (var column = 0; column < _pieces; column++)
        {
            var corner = column + row * (_pieces + 1);
            AddPiece([_nodes[corner], _nodes[corner + 1], _nodes[corner + _pieces + 2], _nodes[corner + _pieces + 1]], paint);
        }
    }

    // Adds the part of a small square that belongs to one holder's land, and the border that runs through the square.
    private void AddPiece(ReadOnlySpan<Node> square, in Paint paint)
    {
        Span<Node> land = stackalloc Node[8];
        var count = 0;
        for (var i = 0; i < square.Length; i++)
        {
            var (from, to) = (square[i], square[(i + 1) % square.Length]);
            if (from.IsInside)
                land[count++] = from;
            if (from.IsInside != to.IsInside)
                land[count++] = Cross(from, to);
        }
        for (var i = 1; i + 1 < count; i += 2)
            AddQuad(
                new(land[0].Place),
                new(land[i].Place),
                paint.Wash,
                new(land[i + 1].Place),
                new(land[Math.Min(i + 2, count - 1)].Place),
                paint.Wash
            );
        for (var i = 0; i < count; i++)
        {
            var (from, to) = (land[i], land[(i + 1) % count]);
            if (from.IsOnBorder && to.IsOnBorder)
                AddBorder(from, to, paint);
        }
    }

    private void AddBorder(in Node from, in Node to, in Paint paint)
    {
        if (paint.IsDashed)
        {
            for (var dash = 0; dash < DashesPerPiece; dash++)
                AddLine(Between(from, to, (float)dash / DashesPerPiece), Between(from, to, (dash + 0.5f) / DashesPerPiece), paint);
            return;
        }
        if (_pieces > 1)
            AddQuad(
                new(from.Place),
                new(to.Place),
                paint.Glow,
                new(to.Place, Glow: to.Inwards),
                new(from.Place, Glow: from.Inwards),
                paint.Glow.WithAlpha(0)
            );
        AddLine(from, to, paint);
    }

    private void AddLine(in Node from, in Node to, in Paint paint) =>
        AddQuad(
            new(from.Place),
            new(to.Place),
            paint.Line,
            new(to.Place, to.Inwards * paint.Width),
            new(from.Place, from.Inwards * paint.Width),
            paint.Line
        );

    private static Node Cross(in Node from, in Node to) => Between(from, to, (LandField.Border - from.Value) / (to.Value - from.Value));

    // Returns the point of the land's border that lies `part` (0 to 1) of the way between two points.
    private static Node Between(in Node from, in Node to, float part)
    {
        var inwards = Geometry.Direction(Vector2.Lerp(from.Inwards, to.Inwards, part));
        return new Node(Vector2.Lerp(from.Place, to.Place, part), LandField.Border, inwards, IsOnBorder: true);
    }

    private static Vector2 MiddleOf(Vector2Int cell) => new Vector2(cell.X + 0.5f, cell.Y + 0.5f) * Cell;

    private void AddQuad(Corner first, Corner second, Color outer, Corner third, Corner fourth, Color inner)
    {
        NewCorners.AddRange(first, second, third, fourth);
        NewColours.AddRange(outer, outer, inner, inner);
    }
}
