using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// The cover of clouds over unexplored land: one picture, laid side by side. It is cut out for each view, as finely as can be seen. Where the
/// fog ends its hollows open first, so that it ends in heads of cloud and in wisps, and their shade falls on the land.
/// </summary>
public sealed class FogSheet : Component
{
    // Corners across the view, and all that may be laid; and points and units between two of them at the least.
    private const int MostAcross = 110;
    private const int Most = (MostAcross + 2) * (MostAcross + 2);
    private const float Fineness = 22;
    private const float LeastStep = 1.25f;

    // There is no fog farther from the map's edge.
    private const float Farthest = 3600;

    // Points from the fog's edge: where the highest heads begin, and where the deepest hollow has closed.
    private const float Begins = -2;
    private const float Closes = 126;

    // Of the way from one size of the clouds to the next, the larger ones take so much to close over the smaller ones.
    private const float Closing = 0.7f;

    // The lens looks at a slant, which would press the clouds flat.
    private const float Upright = 0.87f;

    // In points, where the shade of a cloud lies, and how much farther than the clouds it reaches.
    private static readonly Vector3 ShadeFall = new(12, -26, 0);
    private const float ShadeReach = 18;

    // From far out the clouds gather to a few banks: units from one to the next, from which part of that on there are some, and how much of
    // them is left between the banks.
    private const float BankSpacing = 3400;
    private const float BankFrom = 0.36f;
    private const float BankEdge = 0.22f;
    private const float Between = 0.45f;

    // They have gathered when so much of the land shines through.
    private const float GatheredAt = 0.42f;

    // It falls no farther than over so many steps between corners.
    private const int FallRows = 2;

    [Required]
    private WorldMesh _mesh = null!;

    [Required]
    private WorldMesh _next = null!;

    /// <summary>Where no hollow is open: the same clouds, drawn with less work.</summary>
    [Required]
    private WorldMesh _closed = null!;

    [Required]
    private WorldMesh _shade = null!;

    [Required]
    private Sprite _picture = null!;

    // With the meshes' own copies they take two megabytes, so there is none before any fog has come into view.
    private Vector3[] _corners = [];
    private Vector2[] _uvs = [];
    private Color[] _colours = [],
        _shades = [];
    private int[] _triangles = [];
    private Cut _cut;
    private Layers _layers;
    private float _sheer;

    /// <summary>How the two sizes lie on one another.</summary>
    private enum Layers
    {
        None,
        One,

        /// <summary>The larger clouds are coming over the smaller ones.</summary>
        Closing,

        /// <summary>They have closed, and the smaller ones go.</summary>
        Closed,
    }

    /// <summary>What the meshes were last made for.</summary>
    private readonly record struct Cut(
        int Version,
        float Point,
        Vector2 Low,
        float Step,
        int Columns,
        int Rows,
        bool IsClosed,
        float Gathered
    )
    {
        public int Count => Columns * Rows;
    }

    private void Begin()
    {
        (_corners, _uvs, _colours, _shades) = (new Vector3[Most], new Vector2[Most], new Color[Most], new Color[Most]);
        _triangles = new int[Most * 6];
        foreach (var mesh in (ReadOnlySpan<WorldMesh>)[_mesh, _next, _closed, _shade])
        {
            mesh.Texture = _picture.Texture;
            mesh.Set(_corners, []);
        }
        _shade.Effect = DrawEffect.CloudShade;
    }

    /// <summary>It may come into view soon.</summary>
    public void ExpectPicture() => Assets.Expect(_picture);

    /// <summary>Whether nothing is seen of this ground, all of which is in view.</summary>
    public bool Hides(Area ground)
    {
        if (_sheer > 0 || !_picture.IsThere)
            return false;
        // Not even a step that is rounded up belongs to ground that ends on a corner.
        const float rounding = 0.001f;
        var (low, high) = ((ground.Min - _cut.Low) / _cut.Step, (ground.Max - _cut.Low) / _cut.Step - new Vector2(rounding));
        var (left, right) = ((int)MathF.Floor(low.X), (int)MathF.Ceiling(high.X));
        var (lower, upper) = ((int)MathF.Floor(low.Y), (int)MathF.Ceiling(high.Y));
        if (left < 0 || lower < 0 || right >= _cut.Columns || upper >= _cut.Rows)
            return false;
        for (var y = lower; y <= upper; y++)
        for (var x = left; x <= right; x++)
            if (_colours[x + y * _cut.Columns].A < 1)
                return false;
        return true;
    }

    /// <summary>Lays it over some ground, as fine as that view needs it.</summary>
    /// <param name="drift">How far the wind has taken its clouds.</param>
    /// <param name="sheer">From 0 to 1: how much of the land shines through.</param>
    public void Show(FogCover cover, in FogEdge edge, Area ground, Area view, FogScale scale, float drift, float sheer)
    {
        if (_corners.Length == 0)
            Begin();
        var isSheer = sheer > 0;
        var hasChanged = isSheer != _sheer > 0;
        if (hasChanged)
            WorldView.Current.ChangeCover();
        _sheer = sheer;
        var all = new Area(0, 0, WorldUtil.WorldSize, WorldUtil.WorldSize).Grown(Farthest);
        // What lies beyond the upper edge throws its shade on what is seen.
        ground = ground.Grown(-ShadeFall.Y * edge.Point).Intersect(all);
        view = view.Intersect(all);
        var least = MathF.Max(Fineness * edge.Point, MathF.Max(view.Width, view.Height) / MostAcross);
        var step = LeastStep;
        while (step < least || (ground.Width / step + 3) * (ground.Height / step + 3) > Most)
            step *= MathF.Sqrt(2);
        var low = new Vector2(MathF.Floor(ground.X / step), MathF.Floor(ground.Y / step)) * step;
        var (columns, rows) = ((int)MathF.Ceiling((ground.Right - low.X) / step) + 1, (int)MathF.Ceiling((ground.Top - low.Y) / step) + 1);
        // Under a sky that is closed everywhere four corners do.
        var isClosed = cover.Hides(ground, (Closes + FogEdge.Free) * edge.Point);
        if (isClosed)
            (step, columns, rows) = (step * MathF.Max(columns, rows), 2, 2);
        var gathered = isClosed ? 0 : MathF.Min(sheer / GatheredAt, 1);
        var cut = new Cut(cover.Version, edge.Point, low, step, columns, rows, isClosed, gathered);
        var layers = LayersOf(scale, isSheer);
        if (cut != _cut)
            CutOut(edge, cut);
        if (cut != _cut || layers != _layers || hasChanged)
            Connect(cut, layers);
        (_cut, _layers) = (cut, layers);
        var (seen, nextSeen) = (MathF.Min((1 - scale.Next) / (1 - Closing), 1), MathF.Min(scale.Next / Closing, 1));
        if (isSheer)
        {
            // These hide nothing, so the last ones shrink head by head while the next ones grow. A sky that is almost closed stays so: there both stand
            // for a moment.
            var part = float.Lerp(0.5f, 1, MathF.Min(sheer / GatheredAt, 1));
            (seen, nextSeen) = (MathF.Min((1 - scale.Next) / part, 1), MathF.Min(scale.Next / part, 1));
        }
        Spread(layers == Layers.Closed ? scale.NextSize : scale.Size, drift, _closed);
        FogLight.FallOn(_closed, isSheer ? seen : 1, sheer, isClosed: true);
        _next.Enabled = scale.Next > 0;
        if (_next.Enabled)
        {
            Spread(scale.NextSize, drift, _next);
            FogLight.FallOn(_next, nextSeen, sheer);
        }
        Spread(scale.Size, drift, _mesh, _shade);
        _shade.Sheer = sheer;
        FogLight.FallOn(_mesh, seen, sheer);
        _shade.Owner.LocalPosition = ShadeFall * edge.Point;
    }

    private static Layers LayersOf(FogScale scale, bool isSheer)
    {
        if (scale.Next == 0)
            return Layers.One;
        return isSheer || scale.Next < Closing ? Layers.Closing : Layers.Closed;
    }

    private void CutOut(in FogEdge edge, in Cut cut)
    {
        for (var i = 0; i < cut.Count; i++)
        {
            var place = cut.Low + new Vector2(i % cut.Columns, i / cut.Columns) * cut.Step;
            _corners[i] = new Vector3(place, 0);
            var depth = cut.IsClosed ? Closes : edge.GetDepth(place);
            _colours[i] = Color.White.WithAlpha(PartAt(depth) * float.Lerp(1, BankAt(place), cut.Gathered));
            _shades[i] = Color.White.WithAlpha(PartAt(depth + ShadeReach));
        }
        _corners.AsSpan(cut.Count).Fill(_corners[0]);
        Form(_shade, _shades);
        Form(_mesh, _colours);
        Form(_next, _colours);
        Form(_closed, _colours);

        static float BankAt(Vector2 place) =>
            float.Lerp(Between, 1, Math.Clamp((Noise.At(place / BankSpacing, 3) - BankFrom) / BankEdge, 0, 1));
        static float PartAt(float depth) => Math.Clamp((depth - Begins) / (Closes - Begins), 0, 1);
    }

    private void Form(WorldMesh mesh, Color[] colours)
    {
        mesh.Move(_corners);
        mesh.Paint(colours);
    }

    private void Connect(in Cut cut, Layers layers)
    {
        _shade.SetTriangles(_triangles.AsSpan(0, ConnectShades(cut.Columns, cut.Rows)));
        var open = Connect(cut.Columns, cut.Rows, areClosed: false, 0);
        _mesh.SetTriangles(_triangles.AsSpan(0, open));
        var all = Connect(cut.Columns, cut.Rows, areClosed: true, open);
        _closed.SetTriangles(_triangles.AsSpan(open, all - open));
        _next.SetTriangles(_triangles.AsSpan(0, layers == Layers.Closing ? all : open));
    }

    // The wind moves the picture, and not the mesh.
    private void Spread(float size, float drift, params ReadOnlySpan<WorldMesh> meshes)
    {
        // Counted from a corner in view: far from it the numbers would be too coarse.
        var low = _cut.Low;
        var first = new Vector2(low.X / size % 1 - drift % 1, -low.Y * Upright / size % 1);
        for (var i = 0; i < _cut.Count; i++)
            _uvs[i] = first + new Vector2(_corners[i].X - low.X, (low.Y - _corners[i].Y) * Upright) / size;
        foreach (var mesh in meshes)
            mesh.Spread(_uvs);
    }

    // Closed squares that lie side by side become one; the open ones among them are for another call. Answers the number of indices.
    private int Connect(int columns, int rows, bool areClosed, int count)
    {
        for (var y = 0; y < rows - 1; y++)
        for (var x = 0; x < columns - 1; )
        {
            var (lower, upper) = (x + y * columns, x + (y + 1) * columns);
            var length = 1;
            var isClosed = IsClosed(x);
            if (isClosed)
                while (x + length < columns - 1 && IsClosed(x + length))
                    length++;
            if (isClosed == areClosed && AlphaAt(lower) + AlphaAt(upper) + AlphaAt(lower + 1) + AlphaAt(upper + 1) > 0)
            {
                ReadOnlySpan<int> square = [lower, upper, upper + length, lower, upper + length, lower + length];
                square.CopyTo(_triangles.AsSpan(count));
                count += 6;
            }
            x += length;

            bool IsClosed(int column) =>
                AlphaAt(column + y * columns) + AlphaAt(column + 1 + y * columns) == 2
                && AlphaAt(column + (y + 1) * columns) + AlphaAt(column + 1 + (y + 1) * columns) == 2;
        }
        return count;

        float AlphaAt(int corner) => _colours[corner].A;
    }

    private int ConnectShades(int columns, int rows)
    {
        var count = 0;
        for (var y = 0; y < rows - 1; y++)
        for (var x = 0; x < columns - 1; x++)
        {
            var corner = x + y * columns;
            ReadOnlySpan<int> square = [corner, corner + columns, corner + columns + 1, corner, corner + columns + 1, corner + 1];
            var isSeen = false;
            foreach (var one in square)
                isSeen |= _shades[one].A > 0;
            if (!isSeen || IsHidden(x, y))
                continue;
            square.CopyTo(_triangles.AsSpan(count));
            count += square.Length;
        }
        return count;

        // Below clouds that have closed, where it falls too: to the right and down.
        bool IsHidden(int x, int y)
        {
            if (_sheer > 0)
                return false;
            for (var row = Math.Max(y - FallRows, 0); row <= y + 1; row++)
            for (var column = x; column <= Math.Min(x + 2, columns - 1); column++)
                if (_colours[column + row * columns].A < 1)
                    return false;
            return true;
        }
    }
}
