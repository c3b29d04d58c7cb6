/*
 * Checks what a canvas draws, in which order and where, and what a touch finds there. Tests build
 * pictures with Picture(), and Drawn() collects the draw list and turns its vertices back into
 * rectangles in pixels. Where order matters, each picture has a width of its own, so the list from
 * Widths() tells which ones were drawn and when. Pixels count from the lower left, and a picture
 * without an offset sits around (640, 360).
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Tests.Engine;

public class DrawingTests : CanvasTest
{
    /// <summary>
    /// One texture for all sprites, which lets many pictures share a single draw call.
    /// </summary>
    private static readonly Texture Page = new(100, 100);

    private static Sprite Plain(float width, float height, Vector4 border = default) =>
        new()
        {
            Name = "test",
            Texture = Page,
            Pixels = new Area(10, 20, width, height),
            Size = new Vector2(width, height),
            Drawn = new Area(0, 0, width, height),
            Border = border,
        };

    private Picture Picture(string name, float width, float height, LayoutRect? parent = null, Sprite? sprite = null)
    {
        var picture = Make(name, width, height, parent).Owner.Add<Picture>();
        picture.Sprite = sprite ?? Plain(10, 10);
        return picture;
    }

    // The rectangles drawn, in pixels, in order.
    private List<Area> Drawn()
    {
        Drawing.Current.Collect();
        var list = Drawing.Current.List;
        var areas = new List<Area>();
        // Each rectangle has four vertices, and the first and third are opposite corners.
        for (var i = 0; i < list.VertexCount; i += 4)
            areas.Add(Area.Between(Pixels(list.Vertices[i]), Pixels(list.Vertices[i + 2])));
        return areas;

        // Positions run from -1 to 1 across the screen: 0 becomes 0.5 and, on a width of 1280,
        // 640.
        Vector2 Pixels(in DrawVertex vertex) => (new Vector2(vertex.Position.X, vertex.Position.Y) + Vector2.One) / 2 * list.Size;
    }

    private float[] Widths() => [.. Drawn().Select(area => MathF.Round(area.Width, 2))];

    [Fact]
    public void Siblings_draw_in_order_and_children_over_their_parents()
    {
        var a = Picture("a", 1, 1);
        var b = Picture("b", 2, 2);
        Picture("c", 3, 3, a.Rect);
        Assert.Equal([1, 3, 2], Widths());
        // An index beyond the last sibling puts it at the end, and its child goes with it.
        a.Owner.SiblingIndex = 5;
        Assert.Equal([2, 1, 3], Widths());
        b.Rect.Size = new Vector2(4);
        Assert.Equal([4, 1, 3], Widths());
        // Switching off the picture leaves its child visible; switching off the object below takes
        // the child away too.
        a.Enabled = false;
        Assert.Equal([4, 3], Widths());
        a.Owner.Active = false;
        Assert.Equal([4], Widths());
        Canvas.Enabled = false;
        Assert.Empty(Drawn());
    }

    [Fact]
    public void A_canvas_of_its_own_order_leaves_its_place_among_its_siblings()
    {
        var window = Picture("window", 1, 1).Rect;
        var nested = Make("nested", 10, 10, window).Owner.Add<Canvas>();
        Picture("a", 2, 2, nested.Rect);
        Picture("b", 3, 3);
        Assert.Equal([1, 2, 3], Widths());
        (nested.OwnOrder, nested.SortingOrder) = (true, 5);
        Assert.Equal([1, 3, 2], Widths());
        nested.SortingOrder = -1;
        Assert.Equal([2, 1, 3], Widths());
        // The fading still follows the tree: the nested canvas vanishes with the window in spite
        // of its own order.
        window.Owner.Add(new AlphaGroup { Alpha = 0 });
        Assert.Equal([3], Widths());
    }

    [Fact]
    public void Groups_fade_together()
    {
        var group = Make("group").Owner.Add(new AlphaGroup { Alpha = 0.5f });
        Picture("a", 1, 1, group.Owner.Rect).Color = new Color(1, 1, 1, 0.5f);
        // Called to refresh the list; its result is not needed.
        Drawn();
        // The alpha is in the top eight bits: 0.5 x 0.5 x 255 = 63.75, rounded to 64.
        Assert.Equal(64u, Drawing.Current.List.Vertices[0].Color >> 24);
        group.Alpha = 1;
        Drawn();
        Assert.Equal(128u, Drawing.Current.List.Vertices[0].Color >> 24);
    }

    [Fact]
    public void Clipping_cuts_what_lies_below()
    {
        var view = Picture("view", 100, 100).Rect;
        view.Owner.Add<Clipping>();
        var inside = Picture("inside", 10, 10, view);
        Picture("outside", 20, 20, view).Rect.Offset = new Vector2(200, 0);
        Picture("after", 30, 30);
        Assert.Equal([100, 10, 30], Widths());
        var calls = Drawing.Current.List.Calls;
        // The view's own picture is not clipped, just what lies below it. The picture at an offset
        // of 200 is wholly outside and is left out, as its width is missing above.
        Assert.Equal(
            [null, new Area(590, 310, 100, 100), null],
            calls.ToArray().Where(call => call.IndexCount > 0).Select(call => call.Clip)
        );

        inside.Rect.Offset = new Vector2(300, 0);
        Assert.Equal([100, 30], Widths());
    }

    [Fact]
    public void A_nine_patch_keeps_its_borders()
    {
        Picture("panel", 100, 30, sprite: Plain(20, 20, new Vector4(5, 6, 7, 8)));
        var drawn = Drawn();
        Assert.Equal(9, drawn.Count);
        // The border reads left, top, right, bottom. Patches come from the bottom up, so the first
        // is 5 wide and 8 high, and the middle keeps 100 - 5 - 7 = 88 by 30 - 6 - 8 = 16.
        Near(new Area(590, 345, 5, 8), drawn[0]);
        Near(new Area(595, 353, 88, 16), drawn[4]);
        Near(new Area(683, 369, 7, 6), drawn[8]);
        var first = Drawing.Current.List.Vertices[0];
        // Texture rows count downwards, so the lower left corner of the sprite is at (10, 20 + 20)
        // on a page of 100.
        Assert.Equal(new Vector2(0.10f, 0.40f), first.Uv);
    }

    [Theory]
    [
        InlineData(FillKind.FromLeft, 590, 345, 25, 30),
        InlineData(FillKind.FromRight, 665, 345, 25, 30),
        InlineData(FillKind.FromTop, 590, 367.5, 100, 7.5)
    ]
    public void A_filled_picture_shows_its_share(FillKind fill, float x, float y, float width, float height)
    {
        var picture = Picture("bar", 100, 30);
        (picture.Fill, picture.Amount) = (fill, 0.25f);
        // A quarter of 100 is 25 and of 30 is 7.5. From the right it starts at 690 - 25, and from
        // the top at 375 - 7.5.
        Near(new Area(x, y, width, height), Assert.Single(Drawn()));
    }

    [Fact]
    public void Tiles_end_at_the_edge()
    {
        Picture("tiles", 25, 10).Spread = Spread.Tiled;
        Assert.Equal([10, 10, 5], Widths());
    }

    [Fact]
    public void Hits_are_what_can_be_seen_and_touched()
    {
        var back = Picture("back", 400, 400);
        var view = Make("view", 100, 100);
        view.Owner.Add<Clipping>();
        var front = Picture("front", 200, 200, view);
        var veil = Make("veil", 1280, 720).Owner.Add<Picture>();
        Assert.Equal("veil", Hit(640, 360));
        veil.IsTarget = false;
        Assert.Equal("front", Hit(640, 360));
        // Within the front picture, which reaches 100 to each side, but beyond the 50 that its
        // clipping view leaves of it.
        Assert.Equal("back", Hit(640 + 60, 360));
        Assert.Equal("", Hit(1, 1));
        // Negative padding widens the area: the left edge moves from 440 to 430, so 435 is a hit.
        back.TouchPadding = new Vector4(-10);
        Assert.Equal("back", Hit(640 - 205, 360));
        view.Owner.Add(new AlphaGroup { Alpha = 0 });
        // Being invisible does not stop touches; that takes Touchable set to false.
        Assert.Equal("front", Hit(640, 360));
        view.Owner.Find<AlphaGroup>()!.Touchable = false;
        Assert.Equal("back", Hit(640, 360));

        var over = new SceneObject("over").Add(new Canvas { SortingOrder = 100 });
        over.Owner.Add<Picture>();
        var all = new List<Hit>();
        Hits.All(new Vector2(640, 360), all);
        // The topmost comes first, across canvases. The veil and the front picture are passed over
        // because they no longer take touches.
        Assert.Equal(["over", "back"], all.Select(hit => hit.Object.Name));

        string Hit(float x, float y) => Hits.First(new Vector2(x, y))?.Object.Name ?? "";
    }

    [Fact]
    public void What_was_made_for_the_world_is_drawn_in_its_place()
    {
        var building = SceneObject.Detached("building");
        new SceneObject("flag", building) { LocalPosition = new Vector3(0, 20 / WorldSprite.PointsToUnit, 0) }.Add(
            new WorldSprite { Sprite = Plain(10, 10), SortingOrder = 2 }
        );
        new SceneObject("house", building) { LocalScale = new Vector3(2) }.Add(new WorldSprite { Sprite = Plain(10, 10) });
        // Cancels the division in the flag's position, so the flag sits 20 above the centre and
        // the doubled house is 20 wide.
        building.LocalScale = new Vector3(WorldSprite.PointsToUnit);
        var slot = Picture("slot", 50, 50).Rect;
        building.Place(slot.Owner);
        slot.Owner.Add(new AlphaGroup { Alpha = 0.5f });
        var drawn = Drawn();
        Assert.Equal(3, drawn.Count);
        Near(new Area(630, 350, 20, 20), drawn[1]);
        // The flag was made first but is drawn last because of its higher sorting order.
        Near(new Area(635, 375, 10, 10), drawn[2]);
        // The slot's group fades the world sprites as well. Half of 255 ends as 127 here.
        Assert.Equal(127u, Drawing.Current.List.Vertices[^1].Color >> 24);
        Assert.Equal("slot", Hits.First(new Vector2(640, 360))?.Object.Name);
    }

    [Fact]
    public void A_quiet_canvas_is_drawn_without_allocating()
    {
        for (var i = 0; i < 500; i++)
            Picture("picture", 10, 10);
        // Lets the buffers grow to their size before anything is measured.
        for (var i = 0; i < 3; i++)
            Drawing.Current.Collect();
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 50; i++)
            Drawing.Current.Collect();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.Single(Drawing.Current.List.Calls.ToArray(), call => call.IndexCount > 0);
    }
}
