using System.Numerics;

namespace Verdanth;

/// <summary>
/// The mesh of a wood that is drawn tree by tree. Its first part is the ground, a grid whose corners can each have another opacity. Its
/// second part is the trees.
/// </summary>
public sealed class WoodShape
{
    public const int Columns = 12;
    public const int Rows = 8;
    public const int FloorCorners = (Columns + 1) * (Rows + 1);

    // How far a tree's shadow lies to its right, in widths of the tree.
    private const float ShadeAside = 0.2f;

    // The shade at a point on the ground comes mostly from the nearest tree. This number is added to each squared distance, in widths of
    // the tree, so that trees farther away count as well.
    private const float ShareSmoothing = 0.08f;

    // When the distance to a tree is measured, the part up or down the map is multiplied by this, since the ground is seen at an angle.
    private const float DepthFactor = 1.6f;

    public WoodShape(WoodPicture picture)
    {
        Corners = FindCorners(picture);
        Triangles = FindTriangles(Corners.Length);
        Uvs = FindUvs(picture);
        Shares = FindShares(picture);
        Colors = new Color[Corners.Length];
    }

    public Vector3[] Corners { get; }
    public ushort[] Triangles { get; }

    /// <summary>The position in the texture for each corner of the mesh.</summary>
    public Vector2[] Uvs { get; }

    /// <summary>
    /// For each corner of the grid that draws the ground: the fraction of the shade there that comes from each tree. The list holds the
    /// fractions of all trees for the first corner, then those for the second, and so on. For each corner they add up to 1.
    /// </summary>
    public float[] Shares { get; }

    /// <summary>
    /// The colours of the mesh's corners. All woods with this mesh share the array: each fills it with its own colours when it is drawn
    /// anew.
    /// </summary>
    public Color[] Colors { get; }

    private static Vector2 PartOfFloor(int corner) => new(corner % (Columns + 1) / (float)Columns, corner / (Columns + 1) / (float)Rows);

    private static Vector3[] FindCorners(WoodPicture picture)
    {
        var corners = new Vector3[FloorCorners + picture.Trees.Length * 4];
        var floor = WoodPicture.AreaOf(picture.Floor);
        for (var i = 0; i < FloorCorners; i++)
            corners[i] = new Vector3(floor.Min + floor.Size * PartOfFloor(i), 0);
        for (var i = 0; i < picture.Trees.Length; i++)
            PlaceTree(corners, i, picture.Areas[i], 1);
        return corners;
    }

    /// <summary>
    /// Sets the corners of a tree's drawing in the mesh. `part` is the tree's present size, as a fraction of its full size. The tree's foot
    /// keeps its position.
    /// </summary>
    public static void PlaceTree(Span<Vector3> corners, int number, in Area full, float part)
    {
        var (foot, half, top) = (full.Centre.X, full.Width / 2 * part, full.Y + full.Height * part);
        ReadOnlySpan<Vector3> tree =
        [
            new(foot - half, full.Y, 0),
            new(foot - half, top, 0),
            new(foot + half, top, 0),
            new(foot + half, full.Y, 0),
        ];
        tree.CopyTo(corners[(FloorCorners + number * 4)..]);
    }

    private static ushort[] FindTriangles(int corners)
    {
        var triangles = new ushort[(Rows * Columns + (corners - FloorCorners) / 4) * 6];
        var count = 0;
        for (var row = 0; row < Rows; row++)
        for (var column = 0; column < Columns; column++)
        {
            var corner = row * (Columns + 1) + column;
            var above = corner + Columns + 1;
            Add(corner, above, above + 1, corner + 1);
        }
        for (var corner = FloorCorners; corner < corners; corner += 4)
            Add(corner, corner + 1, corner + 2, corner + 3);
        return triangles;

        void Add(int a, int b, int c, int d)
        {
            ReadOnlySpan<ushort> both = [(ushort)a, (ushort)b, (ushort)c, (ushort)a, (ushort)c, (ushort)d];
            both.CopyTo(triangles.AsSpan(count));
            count += both.Length;
        }
    }

    private static Vector2[] FindUvs(WoodPicture picture)
    {
        var texture = picture.Floor.Texture;
        var page = new Vector2(texture.Width, texture.Height);
        var uvs = new Vector2[FloorCorners + picture.Trees.Length * 4];
        var floor = picture.Floor.Pixels;
        for (var i = 0; i < FloorCorners; i++)
        {
            var part = PartOfFloor(i);
            uvs[i] = (floor.Min + floor.Size * part with { Y = 1 - part.Y }) / page;
        }
        for (var i = 0; i < picture.Trees.Length; i++)
        {
            var (upper, lower) = (picture.Trees[i].Pixels.Min / page, picture.Trees[i].Pixels.Max / page);
            ReadOnlySpan<Vector2> tree = [new(upper.X, lower.Y), upper, new(lower.X, upper.Y), lower];
            tree.CopyTo(uvs.AsSpan(FloorCorners + i * 4));
        }
        return uvs;
    }

    private float[] FindShares(WoodPicture picture)
    {
        var all = new float[FloorCorners * picture.Trees.Length];
        for (var i = 0; i < FloorCorners; i++)
        {
            var shares = all.AsSpan(i * picture.Trees.Length, picture.Trees.Length);
            var sum = 0f;
            for (var tree = 0; tree < shares.Length; tree++)
            {
                // A tree's shadow lies to its right, and is flat.
                var width = picture.Areas[tree].Width;
                var way = MathUtil.SwizzleXY(Corners[i]) - WoodPicture.FootOf(picture.Trees[tree]) - new Vector2(width * ShadeAside, 0);
                var distance = (way * new Vector2(1, DepthFactor)).LengthSquared() / (width * width);
                shares[tree] = 1 / ((distance + ShareSmoothing) * (distance + ShareSmoothing));
                sum += shares[tree];
            }
            foreach (ref var share in shares)
                share /= sum;
        }
        return all;
    }
}
