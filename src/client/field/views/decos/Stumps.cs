using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>What is left of a few of a wood's trees behind soldiers, until the trees grow again.</summary>
public sealed class Stumps
{
    // Of a tree's width, and its height by its own width.
    private const float Width = 0.42f;
    private const float Height = 0.77f;

    // In a tree's widths: no other stump is nearer. Trees between them leave nothing, nor do those that are so much slimmer than the widest.
    private const float Apart = 1.5f;
    private const float Slim = 0.6f;

    // Of a tree's drawing, what its crown leaves free at both sides and above, and how far it is from the ground: a stump behind it is not seen.
    private const float Edge = 0.1f;
    private const float Trunk = 0.3f;

    // How much of a tree is there when it hides the stump.
    private const float Sapling = 0.25f;

    private readonly WorldMesh _mesh;
    private readonly WoodPicture _picture;
    private readonly int[] _trees;

    // For each of them, the trees whose crowns are before its stump, and those that stand where it is.
    private readonly int[][] _before;
    private readonly Color[] _colors;

    private Stumps(WorldSprite wood, WoodPicture picture, Sprite stump)
    {
        _picture = picture;
        _trees = Choose(picture.Areas);
        _before = Array.ConvertAll(_trees, FindBefore);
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

    /// <summary>Null while its picture has yet to come.</summary>
    public static Stumps? In(WorldSprite wood, WoodPicture picture)
    {
        if (FieldSprites.Get("battle/stump") is not { } stump)
            return null;
        if (stump.IsThere)
            return new Stumps(wood, picture, stump);
        Assets.Expect(stump);
        return null;
    }

    /// <summary>By how much of each tree of the wood is there, from 0 to 1, and when soldiers were last in its place.</summary>
    public void Paint(float[] presences, double[] troddenAt)
    {
        for (var i = 0; i < _trees.Length; i++)
        {
            var presence = troddenAt[_trees[i]] > 0 ? SeenBeside(presences[_trees[i]]) : 0;
            foreach (var tree in _before[i])
                presence = MathF.Min(presence, SeenBeside(presences[tree]));
            _colors.AsSpan(i * 4, 4).Fill(Color.White.WithAlpha(presence));
        }
        _mesh.Paint(_colors);
    }

    private static float SeenBeside(float tree) => MathF.Max(0, 1 - tree / Sapling);

    public void End() => _mesh.Owner.Destroy();

    private static int[] Choose(Area[] trees)
    {
        var chosen = new List<int>();
        var least = Slim * trees.Max(static tree => tree.Width);
        for (var i = 0; i < trees.Length; i++)
        {
            var tree = trees[i];
            if (
                tree.Width >= least
                && chosen.TrueForAll(other => Vector2.Distance(FootOf(trees[other]), FootOf(tree)) > Apart * tree.Width)
            )
                chosen.Add(i);
        }
        return [.. chosen];
    }

    private int[] FindBefore(int tree)
    {
        var stump = StumpOf(_picture.Areas[tree]);
        var before = new List<int>();
        // They are in the order from the rear to the front.
        for (var i = 0; i < _picture.Areas.Length; i++)
        {
            var area = _picture.Areas[i];
            var crown = Area.Between(area.Min + area.Size * new Vector2(Edge, Trunk), area.Max - area.Size * Edge);
            if (i > tree && crown.Overlaps(stump) || i != tree && stump.Contains(FootOf(area)))
                before.Add(i);
        }
        return [.. before];
    }

    private static Area StumpOf(in Area tree)
    {
        var (foot, size) = (FootOf(tree), new Vector2(1, Height) * (tree.Width * Width));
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
