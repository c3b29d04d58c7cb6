using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// The triangles of some cells of a grid: a wash over held land, and a line with a glow along the inside of each border. The lines change
/// their width without being made anew.
/// </summary>
public sealed class BorderMesh
{
    private const float Cell = Territory.TerritoryCellSize;

    // The glow is so many lines wide, and never more than half a cell.
    private const float GlowWidths = 7,
        GlowStrength = 0.38f;

    private const int DashesInCell = 5;
    private const float DashShare = 0.58f;

    // Land that is not in force has this much of the wash.
    private const float WeakWash = 0.45f;

    // From a cell to its neighbour beyond each side.
    private static readonly Vector2Int[] Sides = [new(-1, 0), new(0, 1), new(1, 0), new(0, -1)];

    private readonly WorldMesh _mesh;
    private readonly List<Corner> _corners = [];
    private readonly List<Color> _colours = [];
    private Vector3[] _places = [];
    private float _width;

    /// <summary>A place on a border, and how far a line or a glow of width 1 moves it.</summary>
    private readonly record struct Corner(Vector2 Place, Vector2 Line = default, Vector2 Glow = default);

    public BorderMesh(SceneObject parent, int sortingOrder)
    {
        _mesh = SceneObject.Detached("land").Add(new WorldMesh { SortingOrder = sortingOrder });
        _mesh.Owner.Place(parent);
    }

    /// <summary>Multiplies the colours of all cells.</summary>
    public Color Tint
    {
        set => _mesh.Color = value;
    }

    /// <summary>Draws a square of cells from `first` on. `wash` is how strongly land in force is tinted.</summary>
    public void Build(TerritoryGrid grid, Vector2Int first, int size, float wash, Func<Territory, Color> colourOf)
    {
        _corners.Clear();
        _colours.Clear();
        for (var y = first.Y; y < first.Y + size; y++)
        for (var x = first.X; x < first.X + size; x++)
        {
            var cell = grid[x, y];
            if (cell.TerritoryMainState == EClientTerritoryMainState.None)
                continue;
            var colour = colourOf(cell);
            var isInForce = cell.TerritoryMainState == EClientTerritoryMainState.Active;
            // One wash covers a whole run of equal cells.
            if (x == first.X || IsBorder(grid, cell, Sides[0]))
                AddWash(grid, cell, first.X + size, colour.WithAlpha(isInForce ? wash : wash * WeakWash));
            foreach (var side in Sides)
                if (IsBorder(grid, cell, side))
                    AddBorder(grid, cell, side, colour, isInForce);
        }
        _places = new Vector3[_corners.Count];
        var indices = new int[_corners.Count / 4 * 6];
        ReadOnlySpan<int> quad = [0, 1, 2, 0, 2, 3];
        for (var i = 0; i < indices.Length; i++)
            indices[i] = i / 6 * 4 + quad[i % 6];
        _mesh.Set(_places, indices, colors: [.. _colours]);
        _width = 0;
    }

    /// <summary>Must follow `Build` before the mesh is seen.</summary>
    public void SetWidth(float width)
    {
        if (width == _width)
            return;
        _width = width;
        var glow = MathF.Min(width * GlowWidths, Cell / 2);
        for (var i = 0; i < _places.Length; i++)
            _places[i] = new Vector3(_corners[i].Place + _corners[i].Line * width + _corners[i].Glow * glow, 0);
        _mesh.Move(_places);
    }

    private static bool IsBorder(TerritoryGrid grid, in Territory cell, Vector2Int step) =>
        Territory.IsOutLined(cell, grid[cell.Index.x + step.X, cell.Index.y + step.Y]);

    private void AddWash(TerritoryGrid grid, in Territory cell, int end, Color colour)
    {
        var length = 1;
        while (cell.Index.x + length < end && !IsBorder(grid, cell, new(length, 0)))
            length++;
        var low = new Vector2(cell.Index.x, cell.Index.y) * Cell;
        var high = low + new Vector2(length, 1) * Cell;
        AddQuad(new(low), new(new(high.X, low.Y)), colour, new(high), new(new(low.X, high.Y)), colour);
    }

    private void AddBorder(TerritoryGrid grid, in Territory cell, Vector2Int side, Color colour, bool isSolid)
    {
        var outwards = new Vector2(side.X, side.Y);
        var along = new Vector2(-side.Y, side.X);
        var middle = (new Vector2(cell.Index.x + 0.5f, cell.Index.y + 0.5f) + outwards / 2) * Cell;
        var from = middle - along * Cell / 2;
        var to = middle + along * Cell / 2;
        var fromInwards = -outwards - along * Mitre(grid, cell, side, new(side.Y, -side.X));
        var toInwards = -outwards + along * Mitre(grid, cell, side, new(-side.Y, side.X));
        if (isSolid)
        {
            var glow = colour.WithAlpha(GlowStrength);
            AddQuad(new(from), new(to), glow, new(to, Glow: toInwards), new(from, Glow: fromInwards), colour.WithAlpha(0));
            AddQuad(new(from), new(to), colour, new(to, toInwards), new(from, fromInwards), colour);
            return;
        }
        // Half a dash at each end, so that corners are drawn.
        for (var dash = 0; dash <= DashesInCell; dash++)
        {
            var start = Vector2.Lerp(from, to, MathF.Max(0, (dash - DashShare / 2) / DashesInCell));
            var end = Vector2.Lerp(from, to, MathF.Min(1, (dash + DashShare / 2) / DashesInCell));
            var startInwards = dash == 0 ? fromInwards : -outwards;
            var endInwards = dash == DashesInCell ? toInwards : -outwards;
            AddQuad(new(start), new(end), colour, new(end, endInwards), new(start, startInwards), colour);
        }
    }

    /// <summary>How a line's inner edge ends: shorter at an outer corner, longer at an inner one, square where the border goes on.</summary>
    private static int Mitre(TerritoryGrid grid, in Territory cell, Vector2Int side, Vector2Int onwards)
    {
        if (IsBorder(grid, cell, onwards))
            return -1;
        return IsBorder(grid, cell, new(side.X + onwards.X, side.Y + onwards.Y)) ? 0 : 1;
    }

    private void AddQuad(Corner first, Corner second, Color outer, Corner third, Corner fourth, Color inner)
    {
        _corners.AddRange([first, second, third, fourth]);
        _colours.AddRange([outer, outer, inner, inner]);
    }
}
