using System.Numerics;

namespace Verdanth;

/// <summary>
/// Draws the clouds over unexplored land, and their shadow on the land. One texture of clouds is repeated side by side on several meshes.
/// Each mesh is a grid, which is made anew when the camera moves. Towards the fog's edge the gaps between the clouds grow, so that the fog
/// ends in single clouds.
/// </summary>
public sealed class FogSheet : Component
{
    // The greatest number of vertices that a mesh may have in one row across the screen.
    private const int MostInRow = 110;

    // The greatest number of vertices that a whole mesh may have.
    private const int MostCorners = (MostInRow + 2) * (MostInRow + 2);

    // The least distance between two vertices of a mesh is the larger of these two lengths. The first is in 1280ths of the width that the
    // camera shows, the second in map units.
    private const float LeastStepPoints = 22;
    private const float LeastStepUnits = 1.25f;

    // The fog also covers the coast and the islands around the map, but none is drawn farther than this many map units beyond the map's
    // edge.
    private const float MostBeyondMap = 3600;

    // The distance from the fog's edge at which the first clouds are drawn, in 1280ths of the width that the camera shows. It is below 0,
    // since the clouds begin a little outside the fog.
    private const float FirstCloudDepth = -2;

    // The distance from the fog's edge, in 1280ths of the width that the camera shows, from which on the clouds have no gaps.
    private const float ClosedDepth = 126;

    // While larger clouds replace smaller ones, `FogScale.Next` grows from 0 to 1. From this value on, the larger clouds cover the smaller
    // ones.
    private const float NextCloses = 0.7f;

    // The clouds' texture is stretched upwards: its height on the map is divided by this number. The clouds would look flat otherwise,
    // since the camera looks at the ground at a slant.
    private const float Flatness = 0.87f;

    // The offset from a cloud to its shadow, in 1280ths of the width that the camera shows.
    private static readonly Vector3 ShadeOffset = new(12, -26, 0);

    // The shadow of the clouds extends this much farther than the clouds, in 1280ths of the width that the camera shows.
    private const float ShadeMargin = 18;

    // When the camera is far away, the clouds are thick only in some parts of the fog, the banks. This is the length of a bank together
    // with the gap beside it, in map units.
    private const float BankLength = 3400;

    // The fog has a bank of thick clouds where the value of `Noise` is above this.
    private const float BankThreshold = 0.36f;

    // A bank of clouds is thickest where the value of `Noise` is this much above `BankThreshold`.
    private const float BankSlope = 0.22f;

    // The opacity of the thin clouds between the banks of thick ones, from 0 to 1.
    private const float ThinClouds = 0.45f;

    // The more of the land shines through the fog, the thinner the clouds between the banks of thick ones. They are thinnest when at least
    // this much of the land shines through, from 0 to 1.
    private const float BanksFormedAt = 0.42f;

    // A cloud's shadow reaches at most this many rows of the mesh farther down on the map than the cloud.
    private const int ShadeRows = 2;

    // The mesh of the clouds at the fog's edge, where there are gaps between them. Their size fits the camera's distance.
    [Required]
    private WorldMesh _mesh;

    // The mesh of the next larger clouds. It is drawn together with the smaller ones while the clouds change their size, because the
    // camera's distance changes.
    [Required]
    private WorldMesh _next;

    // The mesh of the clouds deep in the fog, where there are no gaps between them. It takes less work to draw.
    [Required]
    private WorldMesh _closed;

    [Required]
    private WorldMesh _shade;

    [Required]
    private Sprite _picture;

    // The vertices of the meshes, with their texture coordinates and colours. These arrays are large, so they are created only when the
    // camera first shows fog.
    private Vector3[] _corners = [];
    private Vector2[] _uvs = [];
    private Color[] _colours = [],
        _shades = [];
    private int[] _triangles = [];
    private Cut _cut;
    private Layers _layers;
    private float _sheer;

    /// <summary>Which sizes of the clouds are drawn.</summary>
    private enum Layers
    {
        None,
        One,

        /// <summary>The larger clouds are appearing over the smaller ones.</summary>
        Closing,

        /// <summary>The larger clouds cover the smaller ones, which fade away.</summary>
        Closed,
    }

    /// <summary>The area and the fog for which the meshes were last made.</summary>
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
        (_corners, _uvs, _colours, _shades) = (
            new Vector3[MostCorners],
            new Vector2[MostCorners],
            new Color[MostCorners],
            new Color[MostCorners]
        );
        _triangles = new int[MostCorners * 6];
        foreach (var mesh in (ReadOnlySpan<WorldMesh>)[_mesh, _next, _closed, _shade])
        {
            mesh.Texture = _picture.Texture;
            mesh.Set(_corners, []);
        }
        _shade.Effect = DrawEffect.CloudShade;
    }

    /// <summary>Starts to load the clouds' texture, since the camera may show fog soon.</summary>
    public void ExpectPicture() => Assets.Expect(_picture);

    /// <summary>
    /// Whether the clouds hide all of the area `ground`, so that objects there need not be drawn. The area must lie within the camera's
    /// view.
    /// </summary>
    public bool Hides(Area ground)
    {
        if (_sheer > 0 || !_picture.IsThere)
            return false;
        // Subtracted so that a rounding error doesn't add a cell if the ground ends exactly on a line of the grid.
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

    /// <summary>Draws the clouds over the area `ground`. The smaller the area `view` that the camera shows, the finer the meshes.</summary>
    /// <param name="drift">How far the wind has moved the clouds, in widths of their picture.</param>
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
        var all = new Area(0, 0, WorldUtil.WorldSize, WorldUtil.WorldSize).Grown(MostBeyondMap);
        // Also draws clouds a little above the upper edge of the screen, since their shadow falls on land that the camera shows.
        ground = ground.Grown(-ShadeOffset.Y * edge.Point).Intersect(all);
        view = view.Intersect(all);
        var least = MathF.Max(LeastStepPoints * edge.Point, MathF.Max(view.Width, view.Height) / MostInRow);
        var step = LeastStepUnits;
        while (step < least || (ground.Width / step + 3) * (ground.Height / step + 3) > MostCorners)
            step *= MathF.Sqrt(2);
        var low = new Vector2(MathF.Floor(ground.X / step), MathF.Floor(ground.Y / step)) * step;
        var (columns, rows) = ((int)MathF.Ceiling((ground.Right - low.X) / step) + 1, (int)MathF.Ceiling((ground.Top - low.Y) / step) + 1);
        // When the clouds that the camera shows have no gaps, a mesh with four vertices is enough.
        var isClosed = cover.Hides(ground, (ClosedDepth + FogEdge.BayReach) * edge.Point);
        if (isClosed)
            (step, columns, rows) = (step * MathF.Max(columns, rows), 2, 2);
        var gathered = isClosed ? 0 : MathF.Min(sheer / BanksFormedAt, 1);
        var cut = new Cut(cover.Version, edge.Point, low, step, columns, rows, isClosed, gathered);
        var layers = LayersOf(scale, isSheer);
        if (cut != _cut)
            CutOut(edge, cut);
        if (cut != _cut || layers != _layers || hasChanged)
            Connect(cut, layers);
        (_cut, _layers) = (cut, layers);
        var (seen, nextSeen) = (MathF.Min((1 - scale.Next) / (1 - NextCloses), 1), MathF.Min(scale.Next / NextCloses, 1));
        if (isSheer)
        {
            // Clouds that the land shines through don't hide one another, so the old ones fade while the new ones appear. If little of the
            // land shines through, both are fully drawn for a moment.
            var part = float.Lerp(0.5f, 1, MathF.Min(sheer / BanksFormedAt, 1));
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
        _shade.Owner.LocalPosition = ShadeOffset * edge.Point;
    }

    private static Layers LayersOf(FogScale scale, bool isSheer)
    {
        if (scale.Next == 0)
            return Layers.One;
        return isSheer || scale.Next < NextCloses ? Layers.Closing : Layers.Closed;
    }

    private void CutOut(in FogEdge edge, in Cut cut)
    {
        for (var i = 0; i < cut.Count; i++)
        {
            var place = cut.Low + new Vector2(i % cut.Columns, i / cut.Columns) * cut.Step;
            _corners[i] = new Vector3(place, 0);
            var depth = cut.IsClosed ? ClosedDepth : edge.GetDepth(place);
            _colours[i] = Color.White.WithAlpha(PartAt(depth) * float.Lerp(1, BankAt(place), cut.Gathered));
            _shades[i] = Color.White.WithAlpha(PartAt(depth + ShadeMargin));
        }
        _corners.AsSpan(cut.Count).Fill(_corners[0]);
        Form(_shade, _shades);
        Form(_mesh, _colours);
        Form(_next, _colours);
        Form(_closed, _colours);

        static float BankAt(Vector2 place) =>
            float.Lerp(ThinClouds, 1, Math.Clamp((Noise.At(place / BankLength, 3) - BankThreshold) / BankSlope, 0, 1));
        static float PartAt(float depth) => Math.Clamp((depth - FirstCloudDepth) / (ClosedDepth - FirstCloudDepth), 0, 1);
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

    // Sets the texture coordinates of the meshes' vertices. The wind moves only the clouds' texture, not the meshes.
    private void Spread(float size, float drift, params ReadOnlySpan<WorldMesh> meshes)
    {
        // Texture coordinates are counted from the grid's lower left corner, since large numbers would lose precision.
        var low = _cut.Low;
        var first = new Vector2(low.X / size % 1 - drift % 1, -low.Y * Flatness / size % 1);
        for (var i = 0; i < _cut.Count; i++)
            _uvs[i] = first + new Vector2(_corners[i].X - low.X, (low.Y - _corners[i].Y) * Flatness) / size;
        foreach (var mesh in meshes)
            mesh.Spread(_uvs);
    }

    // Adds the triangles of the grid's squares to `_triangles`, from index `count` on. If `areClosed` is true, adds the squares where the
    // clouds have no gaps, and joins those that lie side by side. Otherwise adds all other squares with clouds. Returns the new number of
    // indices.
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

        // Whether clouds without gaps hide the shadow of this square, which falls to its right and down.
        bool IsHidden(int x, int y)
        {
            if (_sheer > 0)
                return false;
            for (var row = Math.Max(y - ShadeRows, 0); row <= y + 1; row++)
            for (var column = x; column <= Math.Min(x + 2, columns - 1); column++)
                if (_colours[column + row * columns].A < 1)
                    return false;
            return true;
        }
    }
}
