using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Finds where a frame differs from the one before. Each tile of the screen has a hash of all triangles that touch it, in their order.
/// </summary>
internal sealed class PictureTiles
{
    // How far a renderer may move a triangle's corners, in pixels. A pixel is drawn when its middle lies in the triangle.
    private const float MaxCornerShift = 0.01f;

    // Drawing one more area takes as much time as drawing this many more tiles.
    private const int AreaCost = 6;

    private const ulong HashFactor = 0x9E3779B97F4A7C15;

    private readonly record struct Corner(Vector2 Pixel, ulong Mark);

    private readonly GrowingRoom<Corner> _corners = new();
    private readonly GrowingRoom<TileArea> _reaches = new();
    private ulong[] _marks = [],
        _before = [];
    private TileArea _screen;
    private Vector2 _size;

    // How many of the draw list's indices, from the first on, something opaque hides in each tile; -1 where nothing does.
    private int[] _hidden = [];
    private int _nextHidden;

    /// <summary>Makes the whole next frame count as different.</summary>
    public void Forget() => _before = [];

    public void Begin(DrawList list, Color background)
    {
        if (_size != list.Size)
        {
            Forget();
            _size = list.Size;
            _screen = new TileArea(0, 0, Tiles(_size.X), Tiles(_size.Y));
            _marks = new ulong[_screen.Count];
            _hidden = new int[_screen.Count];
        }
        Array.Fill(_marks, background.Packed);
        Array.Fill(_hidden, -1);
        _nextHidden = 0;
        var triangles = list.IndexCount / 3;
        _reaches.Begin(triangles);
        _reaches.Reserve(triangles);
        Measure(list.Vertices);

        static int Tiles(float pixels) => (int)MathF.Ceiling(pixels / TileArea.Side);
    }

    private void Measure(ReadOnlySpan<DrawVertex> vertices)
    {
        _corners.Begin(vertices.Length);
        _corners.Reserve(vertices.Length);
        var corners = _corners.All;
        var words = MemoryMarshal.Cast<DrawVertex, ulong>(vertices);
        var half = _size / 2;
        for (var i = 0; i < vertices.Length; i++)
        {
            var place = vertices[i].Position;
            // What lies behind the lens has no place on the screen.
            var pixel = place.W > 0 ? half + new Vector2(place.X, -place.Y) / place.W * half : new Vector2(float.NaN);
            var vertex = words.Slice(i * 4, 4);
            // The hash leaves out the texture's index in the draw call, which may change while the texture stays the same.
            var look = vertex[3] & ~(0xFFul << 32);
            corners[i] = new Corner(pixel, Mix(Mix(Mix(Mix(HashFactor, vertex[0]), vertex[1]), vertex[2]), look));
        }
    }

    private static ulong Mix(ulong mark, ulong next) => BitOperations.RotateLeft((mark ^ next) * HashFactor, 29);

    /// <summary>Adds a run's triangles, and returns the tiles that they may touch. All runs must be added in their order.</summary>
    public TileArea Add(DrawList list, in DrawList.Call call, in DrawRun run)
    {
        var texture = call.Textures[run.Slot]!;
        var how = Mix(HashFactor, texture.IsWhole ? texture.Stamp : 0);
        how = Mix(how, (ulong)(run.Copy + 1 ?? 0) << 16 | (ulong)run.Shading);
        var clip = new Area(0, 0, _size.X, _size.Y);
        if (call.Clip is { } within)
        {
            clip = clip.Intersect(FromTop(within));
            how = Mix(how, (ulong)within.GetHashCode());
        }
        var all = default(TileArea);
        var indices = list.Indices;
        var hidden = list.Hidden;
        var corners = _corners.All;
        var reaches = _reaches.All;
        for (var i = run.FirstIndex; i < run.FirstIndex + run.IndexCount; i += 3)
        {
            for (; _nextHidden < hidden.Length && hidden[_nextHidden].Indices <= i; _nextHidden++)
                Cover(hidden[_nextHidden]);
            ref readonly var a = ref corners[indices[i]];
            ref readonly var b = ref corners[indices[i + 1]];
            ref readonly var c = ref corners[indices[i + 2]];
            var reach = Reach(a.Pixel, b.Pixel, c.Pixel, clip);
            reaches[i / 3] = reach;
            if (reach.Count == 0)
                continue;
            all = all.Count == 0 ? reach : all.With(reach);
            Mark(reach, Mix(Mix(Mix(how, a.Mark), b.Mark), c.Mark), a.Pixel, b.Pixel, c.Pixel);
        }
        return all;
    }

    // Resets the tiles that something opaque covers next: what lies below it makes no difference.
    private void Cover((Area Area, int Indices) solid)
    {
        var area = Inside(FromTop(solid.Area));
        for (var row = area.Top; row < area.Bottom; row++)
        for (var column = area.Left; column < area.Right; column++)
            (_marks[row * _screen.Right + column], _hidden[row * _screen.Right + column]) = (0, solid.Indices);
    }

    // Converts an area in pixels from the lower left to one from the upper left.
    private Area FromTop(Area area) => area with { Y = _size.Y - area.Top };

    // Returns the tiles that lie completely in an area. The last tiles reach beyond the screen.
    private TileArea Inside(Area area) =>
        new TileArea(
            (int)MathF.Ceiling(area.X / TileArea.Side),
            (int)MathF.Ceiling(area.Y / TileArea.Side),
            area.Right >= _size.X ? _screen.Right : (int)MathF.Floor(area.Right / TileArea.Side),
            area.Top >= _size.Y ? _screen.Bottom : (int)MathF.Floor(area.Top / TileArea.Side)
        ).Intersect(_screen);

    private static TileArea Reach(Vector2 a, Vector2 b, Vector2 c, in Area clip)
    {
        var min = Vector2.Min(a, Vector2.Min(b, c));
        var max = Vector2.Max(a, Vector2.Max(b, c));
        if (float.IsNaN(a.X + b.X + c.X))
            (min, max) = (clip.Min, clip.Max);
        min = Vector2.Max(min, clip.Min) - new Vector2(0.5f + MaxCornerShift);
        max = Vector2.Min(max, clip.Max) - new Vector2(0.5f - MaxCornerShift);
        var (left, top) = ((int)MathF.Ceiling(min.X), (int)MathF.Ceiling(min.Y));
        var (right, bottom) = ((int)MathF.Ceiling(max.X), (int)MathF.Ceiling(max.Y));
        if (left >= right || top >= bottom)
            return default;
        const int rest = TileArea.Side - 1;
        return new TileArea(left / TileArea.Side, top / TileArea.Side, (right + rest) / TileArea.Side, (bottom + rest) / TileArea.Side);
    }

    private void Mark(TileArea reach, ulong mark, Vector2 a, Vector2 b, Vector2 c)
    {
        var isLarge = reach.Count > 2 && !float.IsNaN(a.X + b.X + c.X);
        var turn = Vector2.Cross(b - a, c - a) < 0 ? -1 : 1;
        for (var row = reach.Top; row < reach.Bottom; row++)
        for (var column = reach.Left; column < reach.Right; column++)
        {
            var middle = new Vector2(column + 0.5f, row + 0.5f) * TileArea.Side;
            if (isLarge && (IsBeside(a, b, middle, turn) || IsBeside(b, c, middle, turn) || IsBeside(c, a, middle, turn)))
                continue;
            ref var tile = ref _marks[row * _screen.Right + column];
            tile = Mix(tile, mark);
        }
    }

    // Whether the whole tile around `middle` lies on the outer side of a triangle's edge.
    private static bool IsBeside(Vector2 from, Vector2 to, Vector2 middle, int turn)
    {
        var edge = to - from;
        var reach = (MathF.Abs(edge.X) + MathF.Abs(edge.Y)) * (TileArea.Side / 2 + 1);
        return Vector2.Cross(edge, middle - from) * turn < -reach;
    }

    /// <summary>Whether any part of the triangle at that index is seen in the area.</summary>
    public bool Shows(int index, TileArea area)
    {
        var reach = _reaches.All[index / 3].Intersect(area);
        for (var row = reach.Top; row < reach.Bottom; row++)
        for (var column = reach.Left; column < reach.Right; column++)
            if (index >= _hidden[row * _screen.Right + column])
                return true;
        return false;
    }

    /// <summary>Whether something opaque covers the whole area.</summary>
    public bool IsHidden(TileArea area)
    {
        for (var row = area.Top; row < area.Bottom; row++)
        for (var column = area.Left; column < area.Right; column++)
            if (_hidden[row * _screen.Right + column] < 0)
                return false;
        return true;
    }

    /// <summary>
    /// Fills the list with a few areas that hold all differences from the frame before. The next frame is compared with this one.
    /// </summary>
    public void Compare(List<TileArea> changed)
    {
        changed.Clear();
        if (_before.Length == 0)
        {
            changed.Add(_screen);
            _before = new ulong[_marks.Length];
        }
        else
            for (var i = 0; i < _marks.Length; i++)
                if (_marks[i] != _before[i])
                    Gather(changed, new TileArea(i % _screen.Right, i / _screen.Right, i % _screen.Right + 1, i / _screen.Right + 1));
        (_marks, _before) = (_before, _marks);
    }

    private static void Gather(List<TileArea> areas, TileArea one)
    {
        // The area has grown, and may now be near to others.
        for (var near = Nearest(areas, one); near >= 0; near = Nearest(areas, one))
        {
            one = areas[near].With(one);
            areas.RemoveAt(near);
        }
        areas.Add(one);
    }

    // Returns the area that is best joined with `one`; -1 when drawing `one` apart is faster.
    private static int Nearest(List<TileArea> areas, TileArea one)
    {
        var (nearest, least) = (-1, AreaCost);
        for (var i = 0; i < areas.Count; i++)
        {
            var more = areas[i].With(one).Count - areas[i].Count - one.Count;
            if (more <= least)
                (nearest, least) = (i, more);
        }
        return nearest;
    }
}
