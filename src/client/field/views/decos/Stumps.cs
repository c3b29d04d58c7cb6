using System.Numerics;

namespace Verdanth;

/// <summary>The stumps of a few trees in a wood that soldiers have crossed, which are seen until the trees grow again.</summary>
public sealed class Stumps
{
    // Width of a stump, as a fraction of its tree's width.
    private const float StumpWidth = 0.42f;

    // Height of a stump, as a fraction of its own width.
    private const float StumpHeight = 0.77f;

    // The least distance between two stumps, in widths of a tree.
    private const float LeastSpacing = 1.5f;

    // Trees that are slimmer than this part of the widest one leave no stump.
    private const float LeastTreeWidth = 0.6f;

    // The empty margin of a tree's drawing around the crown, as a fraction of the drawing: on the left, on the right and above.
    private const float CrownMargin = 0.1f;

    // How much of a tree's drawing is below its crown, as a fraction of the drawing's height. Stumps behind the crown are hidden.
    private const float TrunkHeight = 0.3f;

    // When this fraction of a tree has grown, it hides the stumps behind it.
    private const float HidingPart = 0.25f;

    private readonly WorldMesh _mesh;
    private readonly WoodPicture _picture;

    // The numbers of the trees that leave a stump.
    private readonly int[] _trees;

    // For each stump, the numbers of the trees that hide it when they are there: their crowns are in front of it, or they stand at its
    // position.
    private readonly int[][] _covering;
    private readonly Color[] _colors;

    private Stumps(WorldSprite wood, WoodPicture picture, Sprite stump)
    {
        _picture = picture;
        _trees = Choose(picture.Areas);
        _covering = Array.ConvertAll(_trees, FindCovering);
        _colors = new Color[_trees.Length * 4];
        var corners = Corners();
        _mesh = SceneObject
            .Detached("stumps")
            .Add(
                new WorldMesh
                {
                    Texture = stump.Texture,
                    SortingOrder = wood.SortingOrder,
                    IsOfDrawings = true,
                }
            );
        _mesh.Set(corners, Triangles(), Uvs(stump), _colors);
        _mesh.Owner.Layer = wood.Owner.Layer;
        _mesh.Owner.Place(wood.Owner);
    }

    /// <summary>Returns the stumps of a wood; null while their picture is not loaded.</summary>
    public static Stumps? In(WorldSprite wood, WoodPicture picture)
    {
        if (FieldSprites.Get("battle/stump") is not { } stump)
            return null;
        if (stump.IsThere)
            return new Stumps(wood, picture, stump);
        Assets.Expect(stump);
        return null;
    }

    /// <summary>
    /// Fades the stumps. `presences` is how much of each tree of the wood has grown, from 0 to 1, and `troddenAt` when soldiers were last
    /// at its position.
    /// </summary>
    public void Paint(float[] presences, double[] troddenAt)
    {
        for (var i = 0; i < _trees.Length; i++)
        {
            var presence = troddenAt[_trees[i]] > 0 ? SeenBeside(presences[_trees[i]]) : 0;
            foreach (var tree in _covering[i])
                presence = MathF.Min(presence, SeenBeside(presences[tree]));
            _colors.AsSpan(i * 4, 4).Fill(Color.White.WithAlpha(presence));
        }
        _mesh.Paint(_colors);
    }

    private static float SeenBeside(float tree) => MathF.Max(0, 1 - tree / HidingPart);

    public void End() => _mesh.Owner.Destroy();

    private static int[] Choose(Area[] trees)
    {
        var chosen = new List<int>();
        var least = LeastTreeWidth * trees.Max(static tree => tree.Width);
        for (var i = 0; i < trees.Length; i++)
        {
            var tree = trees[i];
            if (
                tree.Width >= least
                && chosen.TrueForAll(other => Vector2.Distance(FootOf(trees[other]), FootOf(tree)) > LeastSpacing * tree.Width)
            )
                chosen.Add(i);
        }
        return [.. chosen];
    }

    private int[] FindCovering(int tree)
    {
        var stump = StumpOf(_picture.Areas[tree]);
        var before = new List<int>();
        // The trees are sorted from the rear to the front, so those after the stump's own tree stand in front of it.
        for (var i = 0; i < _picture.Areas.Length; i++)
        {
            var area = _picture.Areas[i];
            var crown = Area.Between(area.Min + area.Size * new Vector2(CrownMargin, TrunkHeight), area.Max - area.Size * CrownMargin);
            if (i > tree && crown.Overlaps(stump) || i != tree && stump.Contains(FootOf(area)))
                before.Add(i);
        }
        return [.. before];
    }

    private static Area StumpOf(in Area tree)
    {
        var (foot, size) = (FootOf(tree), new Vector2(1, StumpHeight) * (tree.Width * StumpWidth));
        return new Area(foot.X - size.X / 2, foot.Y, size.X, size.Y);
    }

    private static Vector2 FootOf(in Area tree) => new(tree.Min.X + tree.Width / 2, tree.Min.Y);

    private Vector3[] Corners()
    {
        var corners = new Vector3[_trees.Length * 4];
        for (var i = 0; i < _trees.Length; i++)
        {
            var stump = StumpOf(_picture.Areas[_trees[i]]);
            corners[i * 4] = new Vector3(stump.Min, 0);
            corners[i * 4 + 1] = new Vector3(stump.X, stump.Top, 0);
            corners[i * 4 + 2] = new Vector3(stump.Max, 0);
            corners[i * 4 + 3] = new Vector3(stump.Right, stump.Y, 0);
        }
        return corners;
    }

    private int[] Triangles()
    {
        var triangles = new List<int>();
        for (var corner = 0; corner < _colors.Length; corner += 4)
            triangles.AddRange(corner, corner + 1, corner + 2, corner, corner + 2, corner + 3);
        return [.. triangles];
    }

    private Vector2[] Uvs(Sprite stump)
    {
        var page = new Vector2(stump.Texture.Width, stump.Texture.Height);
        var (upper, lower) = (stump.Pixels.Min / page, stump.Pixels.Max / page);
        ReadOnlySpan<Vector2> one = [new(upper.X, lower.Y), upper, new(lower.X, upper.Y), lower];
        var uvs = new Vector2[_colors.Length];
        for (var corner = 0; corner < uvs.Length; corner += 4)
            one.CopyTo(uvs.AsSpan(corner));
        return uvs;
    }
}
