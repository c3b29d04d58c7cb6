using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// How much the places of a square of cells belong to one holder: 1 deep in its land, 0 far away. It knows no corners, so that the line on
/// which it is `Border` is round, and single cells that are missing do not show.
/// </summary>
internal sealed class LandField
{
    /// <summary>At this value land begins.</summary>
    public const float Border = 0.46f;

    /// <summary>So many cells beside a place take part in its value.</summary>
    public const int Reach = 3;

    // So far, at the most, the outline strays from the cells that are held, in bends of the length of some cells. What is built claims a
    // square, and nobody's land looks like one; but players build and move by the line, so it keeps within half a cell of their edge.
    private const float Straying = 0.15f;
    private const float Bend = 7.5f;

    private readonly List<Territory> _holds = [];
    private int[] _cells = [];
    private float[] _values = [];
    private int _width;
    private Vector2Int _first;

    /// <summary>A cell of each hold that reaches into the square; a border runs between any two.</summary>
    public IReadOnlyList<Territory> Holds => _holds;

    /// <summary>Reads a square of cells from `first` on, and what lies around it.</summary>
    public void Read(TerritoryGrid grid, Vector2Int first, int size)
    {
        (_first, _width) = (first, size + 2 * Reach);
        _holds.Clear();
        Array.Resize(ref _cells, _width * _width);
        Array.Resize(ref _values, _width * _width);
        for (var i = 0; i < _cells.Length; i++)
            _cells[i] = IndexOf(grid[Within(first.X - Reach + i % _width), Within(first.Y - Reach + i / _width)]);
    }

    /// <summary>From now on `At` answers for this one of `Holds`.</summary>
    public void Choose(int hold)
    {
        for (var i = 0; i < _cells.Length; i++)
            _values[i] = _cells[i] == hold ? 1 : 0;
    }

    /// <summary>Between which values it lies from the middle of this cell to that of the next one to the upper right.</summary>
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

    /// <summary>Its value at a part of the way there, and how it grows in each direction, for a cell.</summary>
    public (float Value, Vector2 Slope) At(int x, int y, Vector2 part)
    {
        var place = new Vector2(_first.X + x, _first.Y + y) + part;
        part += new Vector2(Noise.Swing(place, Bend, 11), Noise.Swing(place, Bend, 12)) * Straying;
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

    // A cubic B-spline: it stays between the values that it blends.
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

    // Land at the world's edge goes on beyond it.
    private static int Within(int cell) => Math.Clamp(cell, 0, Territory.CellCountWorldEdge - 1);

    private int IndexAt(int x, int y) => x + Reach + (y + Reach) * _width;

    // -1 for what nobody holds.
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
