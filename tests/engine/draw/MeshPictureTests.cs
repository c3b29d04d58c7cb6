/*
 * Checks when a crowded WorldMesh is painted into a texture and shown as one picture, and when it
 * is drawn tree by tree. PaintingHost stands for a software renderer and notes the triangles of
 * each painting. Look advances frames and answers the triangles of the last one, so 20 means trees
 * and 2 means the picture, while the count of Paintings tells how often it was made anew. Move
 * reports changed corners, and the view is set by the arguments of Look.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Tests.Engine;

/// <summary>Where drawing is dear, a mesh of many drawings becomes one picture while it rests.</summary>
public sealed class MeshPictureTests : IDisposable
{
    private const int Trees = 10;
    private const int TreeTriangles = Trees * 2;

    private static readonly Vector3 Place = new(4000, 4000, 0);

    private readonly PaintingHost _host = new();
    private readonly Runtime _runtime;
    private readonly Lens _lens;
    private readonly WorldMesh _mesh;
    /// <summary>
    /// Tests change these in place and hand them to Move; passing them unchanged counts as movement
    /// too.
    /// </summary>
    private readonly Vector3[] _corners = new Vector3[Trees * 4];

    public MeshPictureTests()
    {
        _runtime = Runtime.Start(new RuntimeOptions { HeldClock = true, Host = _host });
        _lens = new SceneObject("Lens").Add<Lens>();
        _mesh = new SceneObject("wood").Add(
            new WorldMesh
            {
                Texture = new Texture(128, 128),
                IsOfDrawings = true,
                IsCrowded = true,
            }
        );
        _mesh.Owner.Position = Place;
        var triangles = new List<int>();
        var uvs = new List<Vector2>();
        for (var i = 0; i < Trees; i++)
        {
            var corner = i * 4;
            // Trees are 2 wide but stand 0.5 apart, so they overlap and cost more pixels than the
            // ground they cover.
            Vector3 low = new(i * 0.5f - 3, 0, 0),
                high = low + new Vector3(2, 2, 0);
            (_corners[corner], _corners[corner + 1]) = (low, low with { Y = high.Y });
            (_corners[corner + 2], _corners[corner + 3]) = (high, high with { Y = low.Y });
            triangles.AddRange(corner, corner + 1, corner + 2, corner, corner + 2, corner + 3);
            uvs.AddRange(new(0, 1), new(0, 0), new(1, 0), new(1, 1));
        }
        _mesh.Set(_corners, triangles.ToArray(), uvs.ToArray());
    }

    // Draws so many frames; answers how many triangles the last one took.
    private int Look(int frames, float x = 0, float distance = 40)
    {
        _lens.Owner.Position = Place + new Vector3(x, 0, 0) - _lens.Forward * distance;
        for (var i = 0; i < frames; i++)
        {
            _runtime.Step();
            Drawing.Current.Collect();
        }
        return Drawing.Current.List.IndexCount / 3;
    }

    private Area OnScreen()
    {
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var vertex in Drawing.Current.List.Vertices)
        {
            // Dividing by W gives -1 to 1, which is then stretched over the screen: 0 lands in the
            // middle, at 640 of 1280.
            var pixel = (new Vector2(vertex.Position.X, vertex.Position.Y) / vertex.Position.W + Vector2.One) / 2 * Screen.Size;
            (min, max) = (Vector2.Min(min, pixel), Vector2.Max(max, pixel));
        }
        return Area.Between(min, max);
    }

    [Fact]
    public void One_picture_serves_until_a_tree_moves()
    {
        Assert.Equal(2, Look(30));
        var picture = OnScreen();
        // Looking from the side and coming back must not cause a second painting.
        Look(30, x: 3);
        Look(30);
        Assert.Equal([TreeTriangles], _host.Paintings);

        _mesh.Move(_corners);
        // The frame right after a move shows the trees themselves; a new picture comes only after
        // they have rested.
        Assert.Equal(TreeTriangles, Look(1));
        // It lay where they do, with a clear rim.
        var trees = OnScreen();
        Assert.InRange(Vector2.Distance(trees.Min, picture.Min), 0.5f, 4);
        Assert.InRange(Vector2.Distance(trees.Max, picture.Max), 0.5f, 4);
        Assert.Equal(2, Look(30));
        Assert.Equal(2, _host.Paintings.Count);
    }

    /// <summary>Where a city stands in a wood most of its trees are gone, and each empty pixel would be paid for.</summary>
    [Fact]
    public void What_is_empty_of_it_is_left_out()
    {
        // One tree far from the others.
        for (var i = 0; i < 4; i++)
            _corners[i] += new Vector3(-7, 4, 0);
        _mesh.Move(_corners);
        Look(1, distance: 100);
        var trees = OnScreen();
        Look(30, distance: 100);
        Assert.Single(_host.Paintings);
        var picture = OnScreen();
        // The intersection equals the trees' own bounds only if the picture covers them fully.
        Assert.True(trees.Intersect(picture) == trees);
        // The lone tree at -10 to -8 and the others at -2.5 to 3.5 span 13.5 by 6, or 81, of which
        // trees cover 4 + 12 = 16. A third is thus enough if the gap is left out, and too little
        // for one full rectangle.
        Assert.InRange(PaintedPixels(), 1, picture.Width * picture.Height / 3);
    }

    // All that is drawn are rectangles, each of two triangles.
    private static float PaintedPixels()
    {
        var (vertices, pixels) = (Drawing.Current.List.Vertices.ToArray(), 0f);
        for (var i = 0; i < vertices.Length; i += 4)
        {
            // Corner i + 2 lies opposite corner i. There is no division by W as in OnScreen, so
            // this holds for positions whose W is 1.
            var size = (vertices[i + 2].Position - vertices[i].Position) * new Vector4(Screen.Size, 0, 0) / 2;
            pixels += size.X * size.Y;
        }
        return pixels;
    }

    /// <summary>All of the screen is new then, and the trees' own way costs most.</summary>
    [Fact]
    public void While_the_view_moves_a_picture_serves_for_two_frames_though_trees_move()
    {
        Look(30);
        for (var i = 1; i <= 10; i++)
        {
            _mesh.Move(_corners);
            // Trees and view both move in each of these frames, yet the answer must stay 2. A
            // painting serves two frames, so ten frames add five to the first.
            Assert.Equal(2, Look(1, x: i * 0.1f));
        }
        Assert.Equal(1 + 5, _host.Paintings.Count);
    }

    [Fact]
    public void It_is_as_fine_as_the_view_needs_and_goes_when_nobody_looks()
    {
        Look(30);
        // A little nearer or farther it stays.
        Look(30, distance: 45);
        Assert.Single(_host.Paintings);
        // Sixteen times as far, the picture would be much finer than needed, so it is painted
        // again.
        Look(30, distance: 640);
        Assert.Equal(2, _host.Paintings.Count);
        // Out of view for 200 frames, the picture is dropped. The first frame back must paint a
        // third one at once and not fall back to 20 triangles.
        Look(200, x: 1000, distance: 640);
        Assert.Equal(2, Look(1, distance: 640));
        Assert.Equal(3, _host.Paintings.Count);
    }

    public void Dispose() => _runtime.Dispose();
}
