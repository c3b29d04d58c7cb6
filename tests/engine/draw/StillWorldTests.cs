/*
 * Checks when the engine paints the lower part of the world into a picture that it can reuse, and
 * when it has to paint again. The constructor puts one sprite into Default, which belongs to that
 * picture, and one into Fog above it, looks twice so that a picture is ready, and then clears the
 * host's record. The tests move the lens with Look, which steps one frame and collects the draw
 * list, and then read the host's Paintings and the vertices. Looking twice from one place means a
 * frame at rest, so the number of calls matters.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Tests.Engine;

/// <summary>Where drawing is dear, the land seen from far above becomes one picture while the view moves over it.</summary>
public sealed class StillWorldTests : IDisposable
{
    /// <summary>
    /// Each entry in its Paintings is the number of triangles in one painting: 2 for a lone sprite,
    /// 0 for a part left empty.
    /// </summary>
    private readonly PaintingHost _host = new();
    private readonly Runtime _runtime;
    private readonly Lens _lens;
    private readonly WorldSprite _hill;

    public StillWorldTests()
    {
        _runtime = Runtime.Start(new RuntimeOptions { HeldClock = true, Host = _host });
        // The order of the names gives the layer numbers that Put takes: 0 is Default, 1 is Fog.
        SortingLayers.Define("Default", "Fog");
        _lens = new SceneObject("Lens").Add<Lens>();
        _lens.Owner.Angles = new Vector3(-30, 0, 0);
        _hill = Put(layer: 0);
        Put(layer: 1);
        // The whole of Default goes into the picture, whatever the order within it. Fog stays out
        // and is drawn by itself.
        WorldView.Current.StillUpTo = ("Default", int.MaxValue, null);
        // The first frame brings the view here, the second is at rest. Clearing comes after both,
        // so that the tests count from zero.
        Look(0, 0);
        Look(0, 0);
        _host.Paintings.Clear();
    }

    private static WorldSprite Put(int layer, float x = 0)
    {
        var texture = new Texture(100, 100);
        var sprite = new SceneObject("thing").Add<WorldSprite>();
        sprite.Owner.Position = new Vector3(4000 + x, 4000, 0);
        sprite.Sprite = new Sprite
        {
            Name = "thing",
            Texture = texture,
            Pixels = new Area(0, 0, 100, 100),
            Size = new Vector2(100, 100),
            Drawn = new Area(0, 0, 100, 100),
        };
        sprite.SortingLayer = layer;
        return sprite;
    }

    // Draws a frame; answers how many triangles that took without the picture's own.
    private int Look(float x, float y, float distance = 1000)
    {
        // Going back along the lens's own direction keeps the ground at (4000 + x, 4000 + y) in
        // the middle of the screen at any distance.
        _lens.Owner.Position = new Vector3(4000 + x, 4000 + y, 0) - _lens.Forward * distance;
        _runtime.Step();
        Drawing.Current.Collect();
        return Drawing.Current.List.IndexCount / 3;
    }

    private Vector2 OnScreen(Vector3 place) => _lens.ToScreen(place);

    /// <summary>As between two scenes: also when nothing at all is there.</summary>
    [Fact]
    public void Without_a_lens_the_world_is_not_drawn()
    {
        // ToList takes a copy first, because destroying roots may change the collections that are
        // being walked.
        foreach (var root in Runtime.Current.Scenes.All.SelectMany(static scene => scene.Roots).ToList())
            root.Destroy();
        _runtime.Step(2);
        Drawing.Current.Collect();
        Assert.Equal(0, Drawing.Current.List.IndexCount);
    }

    [Fact]
    public void One_picture_serves_while_the_view_moves_over_it()
    {
        // Moves of up to (4, 4) stay within the picture's margin and cost nothing. The jump to 40
        // further down leaves it and costs one painting.
        for (var i = 0; i < 5; i++)
        {
            Look(i, i);
            // The picture is larger than the screen, and comes first.
            Assert.InRange(Drawing.Current.List.Vertices[0].Uv.X, 0.01f, 0.3f);
        }
        Assert.Empty(_host.Paintings);
        Look(40, 0);
        Assert.Single(_host.Paintings);

        // At rest it must be as sharp as the land itself.
        Look(43, 0);
        Assert.Single(_host.Paintings);
        // The first frame at 43 was still a movement. Now the view stands still, and within these
        // two frames the picture made on the way is replaced.
        Look(43, 0);
        Look(43, 0);
        Assert.Equal(2, _host.Paintings.Count);
    }

    /// <summary>Then it lies ahead of the view, and not around it.</summary>
    [Theory]
    [InlineData(40, 0)]
    [InlineData(-40, 0)]
    [InlineData(0, 40)]
    [InlineData(0, -40)]
    public void A_picture_that_is_drawn_while_the_view_moves_fills_the_screen_at_once(float x, float y)
    {
        Look(x, y);
        Assert.Single(_host.Paintings);
        // Zero is the middle of the screen, so starting there cannot hide a gap at an edge.
        var (low, high) = (Vector2.Zero, Vector2.Zero);
        foreach (var vertex in Drawing.Current.List.Vertices)
        {
            // Division by W gives places from -1 to 1 across the screen.
            var place = new Vector2(vertex.Position.X, vertex.Position.Y) / vertex.Position.W;
            (low, high) = (Vector2.Min(low, place), Vector2.Max(high, place));
        }
        Assert.True(low is { X: < -0.999f, Y: < -0.999f } && high is { X: > 0.999f, Y: > 0.999f }, $"It reaches from {low} to {high}");
    }

    [Fact]
    public void It_lies_where_the_land_does()
    {
        Look(3, -2);
        var list = Drawing.Current.List;
        Vector2[] parts = [new(0.3f, 0.3f), new(0.7f, 0.4f), new(0.5f, 0.7f)];
        var picture = Array.ConvertAll(parts, part => PixelOf(list, part));
        var before = _host.Paintings.Count;
        Look(8, 3);
        Assert.Equal(before, _host.Paintings.Count);
        // A part of the picture has moved as the ground below it has.
        foreach (var (part, old) in parts.Zip(picture))
        {
            // The lens goes back to find which ground lay under the old pixel, then forward again
            // to see where that ground shows now. The list was taken once, so this relies on each
            // frame filling the same one.
            Look(3, -2);
            var ground = _lens.GroundPoint(old);
            Look(8, 3);
            Assert.True(Vector2.Distance(OnScreen(ground), PixelOf(list, part)) < 0.6f);
        }

        // It comes in upright pieces, whose edges stand aside a little.
        static Vector2 PixelOf(DrawList list, Vector2 uv)
        {
            // Four vertices make one piece, with opposite corners at 0 and 2. The loop has no
            // bound of its own: it ends at the piece whose Uv span holds uv.Y, so uv must lie
            // within the picture.
            for (var i = 0; ; i += 4)
            {
                var (low, high) = (list.Vertices[i], list.Vertices[i + 2]);
                var part = (uv - low.Uv) / (high.Uv - low.Uv);
                if (part.Y is < 0 or > 1)
                    continue;
                // Lerp does not clamp, so a piece that ends before uv.X still gives a place, by
                // going on in a straight line. Y is set apart because it follows its own share of
                // the piece.
                var place = Vector4.Lerp(low.Position, high.Position, part.X) with
                {
                    Y = float.Lerp(low.Position.Y, high.Position.Y, part.Y),
                };
                return (new Vector2(place.X, place.Y) + Vector2.One) / 2 * Screen.Size;
            }
        }
    }

    [Fact]
    public void What_comes_nearer_is_drawn_itself()
    {
        // One unit further away still uses the picture. Coming back to 1000 and resting there then
        // costs one painting.
        Look(0, 0, 1001);
        Assert.Empty(_host.Paintings);
        Look(0, 0, 1000);
        Look(0, 0);
        Assert.Single(_host.Paintings);

        // The distances 999, 998 and 997 are all movement, so nothing is painted until 997 is
        // looked from again.
        for (var i = 1; i < 4; i++)
            Look(0, 0, 1000 - i);
        Assert.Single(_host.Paintings);
        Look(0, 0, 997);
        Assert.Equal(2, _host.Paintings.Count);

        // Without the hill the picture is painted once more with nothing in it, which is why the
        // record ends with a 0.
        _hill.Owner.Destroy();
        Look(0, 0, 997);
        Look(0, 0, 997);
        Assert.Equal([2, 2, 0], _host.Paintings);
    }

    /// <summary>A city's ground, but not the woods around it, which grow as the camera rises.</summary>
    [Theory]
    [InlineData(1.01f)]
    [InlineData(0.99f)]
    public void A_picture_of_what_keeps_its_size_serves_while_the_view_comes_nearer_or_goes_away(float step)
    {
        // With 0 as the last value the hill, of order 0, stays in the picture, while the wood, of
        // order 1, is drawn by itself.
        WorldView.Current.StillUpTo = ("Default", int.MaxValue, 0);
        var wood = Put(layer: 0, x: 20);
        wood.SortingOrder = 1;
        Look(0, 0);
        Look(0, 0);
        _host.Paintings.Clear();
        // Forty steps end at about 1489 or 669. That is too far for one picture, but a painting
        // for each frame would break the limit of 5.
        var distance = 1000f;
        for (var i = 0; i < 40; i++)
        {
            distance *= step;
            wood.Owner.LocalScale *= step;
            Look(0, 0, distance);
            // The last eight vertices are the wood and the Fog sprite, four each. What comes
            // before them is the picture, which must fill the screen in each frame.
            var picture = Drawing.Current.List.Vertices[..^8];
            var (low, high) = (Vector2.One, -Vector2.One);
            foreach (var vertex in picture)
            {
                var place = new Vector2(vertex.Position.X, vertex.Position.Y) / vertex.Position.W;
                (low, high) = (Vector2.Min(low, place), Vector2.Max(high, place));
            }
            Assert.True(low is { X: < -0.999f, Y: < -0.999f } && high is { X: > 0.999f, Y: > 0.999f }, $"It reaches from {low} to {high}");
        }
        Assert.InRange(_host.Paintings.Count, 2, 5);
        // The hill alone.
        Assert.All(_host.Paintings, static triangles => Assert.Equal(2, triangles));
    }

    /// <summary>As trees that shrink before an army do, while the player moves the land.</summary>
    [Fact]
    public void Only_what_has_changed_is_drawn_anew_while_the_view_moves()
    {
        // A neighbour that does not change: if it were painted again with the hill, the count
        // would be 4 and not 2.
        Put(layer: 0, x: 200);
        var beyond = Put(layer: 0, x: 1500);
        Look(0, 0);
        Look(0, 0);
        _host.Paintings.Clear();

        // This sprite lies outside the picture, so its change costs no painting.
        beyond.Color = new Color(1, 0, 0);
        Look(1, 0);
        Assert.Empty(_host.Paintings);

        // Both the place left and the place taken need paint, so the part is wider than 100,
        // though just the hill's two triangles are drawn into it.
        _hill.Owner.Position += new Vector3(20, 0, 0);
        Look(2, 0);
        Assert.Equal([2], _host.Paintings);
        Assert.True(_host.Part is { Width: > 100 and < 300 });
        Look(3, 0);
        Assert.Single(_host.Paintings);
    }

    [Fact]
    public void What_rises_above_the_land_leaves_its_picture()
    {
        // The hill now belongs to Fog, so its old place is painted over with no triangles at all.
        _hill.SortingLayer = 1;
        Look(0, 0);
        Assert.Equal([0], _host.Paintings);
    }

    [Fact]
    public void What_comes_back_elsewhere_leaves_its_old_place_alone()
    {
        // This frame already clears the old place. After the return only the new one needs paint,
        // so the part stays narrower than 100, unlike that of a hill moved while in view.
        _hill.Owner.Active = false;
        Look(0, 0);
        _host.Paintings.Clear();
        _hill.Owner.Position += new Vector3(20, 0, 0);
        _hill.Owner.Active = true;
        Look(0, 0);
        Assert.Equal([2], _host.Paintings);
        Assert.True(_host.Part is { Width: < 100 });
    }

    /// <summary>
    /// A renderer in software draws only what differs from the last picture, and that is little where the ground below a fight wears.
    /// </summary>
    [Fact]
    public void At_rest_only_what_has_changed_differs()
    {
        // A copy, since the next frame fills the list again.
        var before = Drawing.Current.List.Vertices.ToArray();
        _hill.Color = new Color(1, 0, 0);
        Look(0, 0);
        Assert.Equal([2], _host.Paintings);
        var after = Drawing.Current.List.Vertices;
        Assert.Equal(before.Length, after.Length);
        var hill = _host.Part!.Value;
        var (changed, squares) = (0, 0);
        // Both lists have the same length, so squares can be compared by index, and the first
        // corner stands for all four.
        for (var i = 0; i < after.Length; i += 4)
        {
            squares++;
            if (before[i].Equals(after[i]))
                continue;
            changed++;
            var texture = Drawing.Current.List.Calls[0].Textures[0]!;
            // Uv times the width gives pixels of the texture, the unit of the painted part, so a
            // changed square must overlap the hill's part from left to right.
            var (low, high) = (after[i].Uv.X * texture.Width, after[i + 2].Uv.X * texture.Width);
            Assert.True(low < hill.Right && high > hill.X);
        }
        Assert.InRange(changed, 1, squares / 4);
        Look(0, 0);
        Assert.Single(_host.Paintings);
    }

    /// <summary>They are cut out anew for each view, and at rest the wind changes them all the time.</summary>
    [Fact]
    public void Clouds_are_laid_and_drawn_once_while_the_view_moves_over_them()
    {
        // The sheet calls back with the area it must cover. This callback notes the area and draws
        // nothing, so the two triangles painted below are the Fog sprite's.
        var laid = new List<Area>();
        var clouds = WorldView.Current.Lay(new WorldSheet("Fog", -1, 1, laid.Add) { Look = 1 });
        // At rest the sheet is laid for just the ground in view, and no picture of it is painted.
        Look(0, 0);
        Assert.Empty(_host.Paintings);
        Assert.Equal([_lens.GroundInView()], laid);

        Look(1, 0);
        Assert.Equal([2], _host.Paintings);
        // Drops the area laid at rest, so that one area is left for all the moving frames. The
        // view lies within it if cutting the view by it changes nothing.
        laid.RemoveAt(0);
        var view = _lens.GroundInView();
        Assert.Equal(view, view.Intersect(Assert.Single(laid)));
        for (var i = 2; i < 5; i++)
            Look(i, 0);
        Assert.Single(laid);
        Assert.Single(_host.Paintings);

        // A new value of Look makes the kept picture out of date. With null no picture is kept,
        // and the sheet is laid for the exact view again.
        clouds.Look = 2;
        Look(5, 0);
        Assert.Equal(2, _host.Paintings.Count);
        clouds.Look = null;
        Look(6, 0);
        Assert.Equal(_lens.GroundInView(), laid[^1]);
        Look(7, 0);
        Assert.Equal(2, _host.Paintings.Count);
    }

    /// <summary>Or bare land would show at its edges while it fades.</summary>
    [Fact]
    public void Clouds_lie_over_all_ground_that_the_last_look_shows()
    {
        // This frame comes before the sheet exists, so the single area noted is the one that
        // FadeLook asks for at once, without another frame.
        Look(0, 0);
        var laid = new List<Area>();
        WorldView.Current.Lay(new WorldSheet("Fog", -1, 1, laid.Add));
        WorldView.Current.FadeLook("Fog", 0, isNearing: false, static () => false);
        var view = _lens.GroundInView();
        Assert.True(Assert.Single(laid) is var ground && ground.Width > view.Width && view == view.Intersect(ground));
    }

    [Fact]
    public void Where_the_sky_is_clear_nothing_is_drawn_of_the_clouds_picture()
    {
        // Only the Fog sprite in the middle is left. Any vertex beyond half the way to the left or
        // right edge would belong to an empty part of the picture.
        WorldView.Current.StillUpTo = null;
        _hill.Owner.Destroy();
        WorldView.Current.Lay(new WorldSheet("Fog", -1, 1, static _ => { }) { Look = 1 });
        Look(0, 0);
        _host.Paintings.Clear();
        for (var i = 1; i < 5; i++)
        {
            Look(i, 0);
            Assert.All(
                Drawing.Current.List.Vertices.ToArray(),
                static vertex => Assert.True(MathF.Abs(vertex.Position.X / vertex.Position.W) < 0.5f)
            );
        }
        Assert.Single(_host.Paintings);
    }

    /// <summary>As the map before its plan. On the way back the map's woods have yet to come.</summary>
    [Fact]
    public void The_last_look_stays_on_its_ground_until_the_next_has_come_and_then_fades_before_that_has_names()
    {
        // The lambda below captures isAwaited itself, not its value, so setting it to false later
        // is what lets the fade begin.
        var (ground, isAwaited, red) = (_lens.GroundPoint(Screen.Size / 2), true, new Color(1, 0, 0));
        var name = PutName(Color.White);
        _runtime.Step();
        WorldView.Current.FadeLook("Fog", 0, isNearing: false, () => isAwaited);
        // Hill, cloud and name.
        Assert.Equal([6], _host.Paintings);
        // From here on the old look exists only as its picture; the red name belongs to the next
        // look.
        _hill.Owner.Destroy();
        name.Destroy();
        PutName(red);
        Look(0, 0, 1010);
        // What comes piece by piece need not be drawn.
        Assert.Equal(1, Drawing.Current.List.Hidden.Length);
        for (var i = 1; i < 10; i++)
        {
            Look(i, 0, 1000 + 20 * i);
            var (low, high) = Last();
            Assert.Equal(uint.MaxValue, low.Color);
            // Finds where the picture's middle, at Uv.X 0.5, falls between the two corners. It
            // must stay within two pixels of the ground that was in the middle of the screen at
            // the start.
            var middle = Vector4.Lerp(low.Position, high.Position, (0.5f - low.Uv.X) / (high.Uv.X - low.Uv.X));
            Assert.Equal(OnScreen(ground).X, (middle.X / middle.W + 1) / 2 * Screen.Size.X, 2f);
        }

        isAwaited = false;
        // The old picture is no longer full white, so it is fading, but no red corner may be drawn
        // yet. Forty frames later the red name is the last thing drawn.
        Look(40, 0);
        Look(40, 0);
        Assert.NotEqual(uint.MaxValue, Last().Low.Color);
        Assert.DoesNotContain(Drawing.Current.List.Vertices.ToArray(), corner => corner.Color == red.Packed);
        for (var i = 0; i < 40; i++)
            Look(40, 0);
        Assert.Equal(red.Packed, Last().Low.Color);

        static SceneObject PutName(Color color)
        {
            // The canvas is returned and not the name, so that destroying it takes the name along.
            var canvas = new SceneObject("names").Add(new Canvas { SortingLayer = 1 }).Owner;
            new SceneObject("name", canvas).Add(new Picture { Solid = true, Color = color }).Rect.Extra = new Vector2(50, 20);
            return canvas;
        }
        static (DrawVertex Low, DrawVertex High) Last() => (Drawing.Current.List.Vertices[^4], Drawing.Current.List.Vertices[^2]);
    }

    /// <summary>As the map with its icons, where each tree is drawn: room for all of that at once held up the frame.</summary>
    [Fact]
    public void A_last_look_with_much_in_it_is_painted_piece_by_piece()
    {
        // In all 8 * 2000 + 4 = 16004 triangles. As no painting may hold more than 8000, it takes
        // at least three.
        const int meshes = 8;
        const int triangles = 2000;
        for (var i = 0; i < meshes; i++)
        {
            var mesh = new SceneObject("wood").Add<WorldMesh>();
            mesh.Owner.Position = new Vector3(4000, 4000, 0);
            var corners = Enumerable.Range(0, triangles * 3).ToArray();
            mesh.Set([.. corners.Select(static n => new Vector3(n % 3, n % 2, 0))], corners);
        }
        Look(0, 0);
        _host.Paintings.Clear();
        WorldView.Current.FadeLook("Fog", 0, isNearing: false, static () => true);
        // Hill and cloud too.
        Assert.Equal(meshes * triangles + 4, _host.Shown);
        Assert.InRange(_host.Paintings.Max(), triangles, meshes * triangles / 2);
    }

    /// <summary>
    /// xUnit makes a new instance for each test and disposes of it afterwards, so each test has a
    /// runtime of its own.
    /// </summary>
    public void Dispose() => _runtime.Dispose();
}
