using System.Numerics;

namespace Verdanth;

/// <summary>
/// Tells for each point of a square of cells how much it belongs to one holder's land: 1 deep within, 0 far away. The values change
/// smoothly from cell to cell, so that the border is a round line and single missing cells do not show.
/// </summary>
internal sealed class LandField
{
    /// <summary>
    /// Each point has a value for how much it belongs to a holder's land, from 0 far outside to 1 deep within. The land's border is drawn
    /// where the value is this high.
    /// </summary>
    public const float Border = 0.46f;

    /// <summary>How many cells to each side of a point are read to tell how much the point belongs to a holder's land.</summary>
    public const int Reach = 3;

    // How far the border strays from the cells' edges, in cells. The bends make a building's square look less straight. They are small,
    // because players build and move cities by this line.
    private const float BorderBend = 0.15f;

    // The length of the border's bends, in cells.
    private const float BendLength = 7.5f;

    private readonly List<Territory> _holds = [];

    // The index in `_holds` for each cell, row by row; -1 for a cell that nobody holds.
    private int[] _cells = [];

    // 1 for each cell of the land that `Choose` has chosen, 0 for all others.
    private float[] _values = [];
    private int _width;
    private Vector2Int _first;

    /// <summary>
    /// The lands of the different owners in the square that `Read` has read, each given by one of its cells. A border runs wherever two of
    /// them meet.
    /// </summary>
    public IReadOnlyList<Territory> Holds => _holds;

    /// <summary>
    /// Reads who holds the cells of a square, and the cells around it. `first` is the square's lower left cell, and `size` the number of
    /// cells on each side.
    /// </summary>
    public void Read(TerritoryGrid grid, Vector2Int first, int size)
    {
        (_first, _width) = (first, size + 2 * Reach);
        _holds.Clear();
        Array.Resize(ref _cells, _width * _width);
        Array.Resize(ref _values, _width * _width);
        for (var i = 0; i < _cells.Length; i++)
            _cells[i] = IndexOf(grid[Within(first.X - Reach + i % _width), Within(first.Y - Reach + i / _width)]);
    }

    /// <summary>Chooses one of `Holds` by its index: from now on `At` and `Between` tell how much points belong to that land.</summary>
    public void Choose(int hold)
    {
        for (var i = 0; i < _cells.Length; i++)
            _values[i] = _cells[i] == hold ? 1 : 0;
    }

    /// <summary>
    /// Returns how much the points of a square belong to the chosen land at least and at most, from 0 to 1. The square lies between the
    /// middles of four cells: this cell, and its neighbours to the right, above and to the upper right.
    /// </summary>
    public (float Least, float Most) Between(int x, int y)
    {
        var (least, most) = (float.MaxValue, float.MinValue);
        for (var j = -2; j < 4; j++)
        for (var i = -2; i < 4; i++)
        {
            var value = _values[IndexAt(x + i, y + j)];
            (least, most) = (MathF.Min(least, value), MathF.Max(most, value));
        }
        return (least, most);
    }

    /// <summary>
    /// Returns how much a point belongs to the chosen land, from 0 to 1. The point lies in the square between the middles of four cells:
    /// this cell, and its neighbours to the right, above and to the upper right. `part` tells where in the square the point is, from 0 to 1
    /// both ways. `Slope` is how much the value grows per cell in each direction.
    /// </summary>
    public (float Value, Vector2 Slope) At(int x, int y, Vector2 part)
    {
        var place = new Vector2(_first.X + x, _first.Y + y) + part;
        part += new Vector2(Noise.Swing(place, BendLength, 11), Noise.Swing(place, BendLength, 12)) * BorderBend;
        var whole = new Vector2(MathF.Floor(part.X), MathF.Floor(part.Y));
        (x, y, part) = (x + (int)whole.X, y + (int)whole.Y, part - whole);
        var (across, acrossSlope) = (Weights(part.X), Slopes(part.X));
        var (up, upSlope) = (Weights(part.Y), Slopes(part.Y));
        var (value, slope) = (0f, Vector2.Zero);
        for (var j = 0; j < 4; j++)
        {
            var row = IndexAt(x - 1, y - 1 + j);
            var values = new Vector4(_values[row], _values[row + 1], _values[row + 2], _values[row + 3]);
            var here = Vector4.Dot(across, values);
            value += up[j] * here;
            slope += new Vector2(up[j] * Vector4.Dot(acrossSlope, values), upSlope[j] * here);
        }
        return (value, slope);
    }

    // Returns how much each of four cells in a row counts for a point between the middle two. The result changes smoothly as the point
    // moves.
    private static Vector4 Weights(float t)
    {
        var rest = 1 - t;
        return new Vector4(rest * rest * rest, (3 * t - 6) * t * t + 4, (3 * rest - 6) * rest * rest + 4, t * t * t) / 6;
    }

    private static Vector4 Slopes(float t)
    {
        var rest = 1 - t;
        return new Vector4(-rest * rest, (3 * t - 4) * t, -(3 * rest - 4) * rest, t * t) / 2;
    }

    // Returns the nearest row or column inside the world. So the land at the world's edge seems to go on beyond it.
    private static int Within(int cell) => Math.Clamp(cell, 0, Territory.CellCountWorldEdge - 1);

    private int IndexAt(int x, int y) => x + Reach + (y + Reach) * _width;

    // Returns the index in `_holds` of the land to which a cell belongs, and adds that land if it is new; -1 for a cell that nobody holds.
    private int IndexOf(in Territory cell)
    {
        if (cell.TerritoryMainState == EClientTerritoryMainState.None)
            return -1;
        for (var i = 0; i < _holds.Count; i++)
            if (!Territory.IsOutLined(_holds[i], cell))
                return i;
        _holds.Add(cell);
        return _holds.Count - 1;
    }
}
