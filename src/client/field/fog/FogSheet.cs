using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// The cover of clouds over unexplored land: one picture, laid side by side. It is cut out for each view, as finely as can be seen. Where the
/// fog ends its hollows open first, so that it ends in heads of cloud and in wisps, and their shade falls on the land.
/// </summary>
public sealed class FogSheet : Component
{
    // Corners across the view, and units between two of them at the least.
    private const int MostAcross = 88;
    private const float LeastStep = 1.25f;

    // There is no fog farther from the map's edge.
    private const float Farthest = 3600;

    // Points from the fog's edge: where the highest heads begin, and where the deepest hollow has closed.
    private const float Begins = 5,
        Closes = 120;

    // Of the way from one size of the clouds to the next, the larger ones take so much to close over the smaller ones.
    private const float Closing = 0.7f;

    // The lens looks at a slant, which would press the clouds flat.
    private const float Upright = 0.87f;

    // In points, where the shade of a cloud lies.
    private static readonly Vector3 ShadeFall = new(10, -24, 0);

    [Required]
    private WorldMesh _mesh = null!;

    [Required]
    private WorldMesh _next = null!;

    [Required]
    private WorldMesh _shade = null!;

    [Required]
    private Sprite _picture = null!;

    private readonly Vector3[] _corners = new Vector3[(MostAcross + 2) * (MostAcross + 2)];
    private readonly Vector2[] _uvs = new Vector2[(MostAcross + 2) * (MostAcross + 2)];
    private readonly Color[] _colours = new Color[(MostAcross + 2) * (MostAcross + 2)];
    private readonly int[] _triangles = new int[(MostAcross + 1) * (MostAcross + 1) * 6];
    private Cut _cut;

    /// <summary>What the meshes were last made for.</summary>
    private readonly record struct Cut(int Version, float Point, Vector2 Low, float Step, int Columns, int Rows)
    {
        public int Count => Columns * Rows;
    }

    protected override void OnCreated()
    {
        foreach (var mesh in (ReadOnlySpan<WorldMesh>)[_mesh, _next, _shade])
        {
            mesh.Texture = _picture.Texture;
            mesh.Set(_corners, []);
        }
        _shade.Effect = DrawEffect.CloudShade;
    }

    /// <summary>Units from the fog's edge, from which on nothing below is seen.</summary>
    public static float ClosesAt(in FogEdge edge) => (Closes + FogEdge.Free) * edge.Point;

    public void Show(FogCover cover, in FogEdge edge, Area view, FogScale scale)
    {
        view = view.Intersect(new Area(0, 0, WorldUtil.WorldSize, WorldUtil.WorldSize).Grown(Farthest));
        var step = LeastStep;
        while (MathF.Max(view.Width, view.Height) / step > MostAcross)
            step *= MathF.Sqrt(2);
        var low = new Vector2(MathF.Floor(view.X / step), MathF.Floor(view.Y / step)) * step;
        var (columns, rows) = ((int)MathF.Ceiling((view.Right - low.X) / step) + 1, (int)MathF.Ceiling((view.Top - low.Y) / step) + 1);
        // Under a sky that is closed everywhere four corners do.
        if (cover.Hides(view, ClosesAt(edge)))
            (step, columns, rows) = (step * MathF.Max(columns, rows), 2, 2);
        var cut = new Cut(cover.Version, edge.Point, low, step, columns, rows);
        if (cut != _cut)
            CutOut(edge, cut);
        _cut = cut;
        _next.Enabled = scale.Next > 0;
        if (_next.Enabled)
        {
            Spread(scale.NextSize, _next);
            FogLight.FallOn(_next, MathF.Min(scale.Next / Closing, 1));
        }
        Spread(scale.Size, _mesh, _shade);
        FogLight.FallOn(_mesh, MathF.Min((1 - scale.Next) / (1 - Closing), 1));
        _shade.Owner.LocalPosition = ShadeFall * edge.Point;
    }

    private void CutOut(in FogEdge edge, in Cut cut)
    {
        for (var i = 0; i < cut.Count; i++)
        {
            var place = cut.Low + new Vector2(i % cut.Columns, i / cut.Columns) * cut.Step;
            _corners[i] = new Vector3(place, 0);
            _colours[i] = Color.White.WithAlpha(Math.Clamp((edge.GetDepth(place) - Begins) / (Closes - Begins), 0, 1));
        }
        _corners.AsSpan(cut.Count).Fill(_corners[0]);
        var count = Connect(cut.Columns, cut.Rows, withClosed: false);
        Form(_shade, count);
        count = Connect(cut.Columns, cut.Rows, withClosed: true);
        Form(_mesh, count);
        Form(_next, count);
    }

    private void Form(WorldMesh mesh, int indices)
    {
        mesh.Move(_corners);
        mesh.Paint(_colours);
        mesh.SetTriangles(_triangles.AsSpan(0, indices));
    }

    // The wind moves the picture, and not the mesh.
    private void Spread(float size, params ReadOnlySpan<WorldMesh> meshes)
    {
        // Counted from a corner in view: far from it the numbers would be too coarse.
        var low = _cut.Low;
        var first = new Vector2(low.X / size % 1 - FogScale.Drift % 1, -low.Y * Upright / size % 1);
        for (var i = 0; i < _cut.Count; i++)
            _uvs[i] = first + new Vector2(_corners[i].X - low.X, (low.Y - _corners[i].Y) * Upright) / size;
        foreach (var mesh in meshes)
            mesh.Spread(_uvs);
    }

    // Closed squares that lie side by side become one. Answers the number of indices.
    private int Connect(int columns, int rows, bool withClosed)
    {
        var count = 0;
        for (var y = 0; y < rows - 1; y++)
        for (var x = 0; x < columns - 1; )
        {
            var (lower, upper) = (x + y * columns, x + (y + 1) * columns);
            var length = 1;
            var isClosed = IsClosed(x);
            if (isClosed)
                while (x + length < columns - 1 && IsClosed(x + length))
                    length++;
            var isSeen = AlphaAt(lower) + AlphaAt(upper) + AlphaAt(lower + 1) + AlphaAt(upper + 1) > 0;
            if (isSeen && (withClosed || !isClosed))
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
}
