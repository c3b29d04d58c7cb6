using System.Numerics;

namespace Engine;

/// <summary>Finds those parts of a picture on which something is drawn, as few upright rectangles.</summary>
internal sealed class DrawnParts
{
    // Pixels to a side of the squares that are drawn as a whole or left out.
    private const int Side = 32;

    // Pixels beyond a drawing's edge that still show some of it, since the edge is blended with its neighbours.
    private const int BlendedPixels = 1;

    private readonly List<(Vector2 Low, Vector2 High)> _all = [];

    // The rectangles that hold squares of the row before: their first column, the column after their last, and their index in `_all`.
    private readonly List<(int First, int End, int Number)> _open = [],
        _next = [];
    private bool[] _squares = [];

    /// <summary>The lower left and upper right corner of each rectangle, from 0 to 1. No two rectangles share an upright edge.</summary>
    public List<(Vector2 Low, Vector2 High)> All => _all;

    /// <summary>Finds the parts on which a list draws, for a picture of the list's size.</summary>
    public void Find(DrawList list)
    {
        var (columns, rows) = (CountOf(list.Size.X), CountOf(list.Size.Y));
        if (_squares.Length != columns * rows)
            _squares = new bool[columns * rows];
        Array.Clear(_squares);
        var vertices = list.Vertices;
        var indices = list.Indices;
        for (var i = 0; i < indices.Length; i += 3)
        {
            var (a, b, c) = (PixelOf(vertices[indices[i]]), PixelOf(vertices[indices[i + 1]]), PixelOf(vertices[indices[i + 2]]));
            var low = (Vector2.Min(a, Vector2.Min(b, c)) - new Vector2(BlendedPixels)) / Side;
            var high = (Vector2.Max(a, Vector2.Max(b, c)) + new Vector2(BlendedPixels)) / Side;
            var (first, end) = (Math.Clamp((int)low.X, 0, columns), Math.Min((int)MathF.Ceiling(high.X), columns));
            for (var row = Math.Max((int)low.Y, 0); row < Math.Min((int)MathF.Ceiling(high.Y), rows); row++)
                _squares.AsSpan(row * columns + first, Math.Max(end - first, 0)).Fill(true);
        }

        _all.Clear();
        _open.Clear();
        for (var row = 0; row < rows; row++)
            AddRow(_squares.AsSpan(row * columns, columns), row, list.Size);

        static int CountOf(float pixels) => (int)MathF.Ceiling(pixels / Side);
        Vector2 PixelOf(in DrawVertex vertex) =>
            (new Vector2(vertex.Position.X, vertex.Position.Y) / vertex.Position.W + Vector2.One) / 2 * list.Size;
    }

    // Adds a row of squares. Squares in the same columns as a rectangle of the row before extend that rectangle.
    private void AddRow(ReadOnlySpan<bool> squares, int row, Vector2 size)
    {
        _next.Clear();
        for (var first = 0; first < squares.Length; first++)
        {
            if (!squares[first])
                continue;
            var end = first + 1;
            while (end < squares.Length && squares[end])
                end++;
            var (low, high) = (PlaceOf(first, row), PlaceOf(end, row + 1));
            var below = _open.FindIndex(one => one.First == first && one.End == end);
            var number = below < 0 ? _all.Count : _open[below].Number;
            if (below < 0)
                _all.Add((low, high));
            else
                _all[number] = (_all[number].Low, high);
            _next.Add((first, end, number));
            first = end;
        }
        _open.Clear();
        _open.AddRange(_next);

        Vector2 PlaceOf(int column, int line) => Vector2.Min(new Vector2(column, line) * Side / size, Vector2.One);
    }
}
