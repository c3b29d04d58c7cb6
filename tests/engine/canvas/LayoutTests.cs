/*
 * Checks where rectangles end up from anchors, pivots and scale, and how rows, columns, grids and
 * fitters arrange their children. Reading OnScreen after a change of size, scale or position gives
 * the new place without a step, while layout groups arrange their children in the next Step or at
 * once in LayoutNow(). Areas are given by their lower left corner and size.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Tests.Engine;

public class LayoutTests : CanvasTest
{
    [Fact]
    public void A_rectangle_follows_its_anchors()
    {
        var window = Make("window", 400, 300);
        Near(new Area(440, 210, 400, 300), window.OnScreen);

        var title = Make("title", -20, 54, window);
        (title.AnchorMin, title.AnchorMax, title.Pivot) = (new Vector2(0, 1), Vector2.One, new Vector2(0.5f, 1));
        // Stretched along the top edge: 400 - 20 = 380 wide, and hanging from 510 down to 456.
        Near(new Area(450, 456, 380, 54), title.OnScreen);
        window.Size = new Vector2(200, 100);
        Near(new Area(550, 356, 180, 54), title.OnScreen);

        window.Owner.LocalScale = new Vector3(2);
        Near(new Area(460, 352, 360, 108), title.OnScreen);
        window.Owner.LocalScale = Vector3.One;

        // A place that is set as such is kept as an offset.
        window.Owner.Position = new Vector3(100, 200, 0);
        // The anchors are in the middle of the canvas, so the offset is 100 - 640 and 200 - 360.
        Assert.Equal(new Vector2(-540, -160), window.Offset);
        Near(new Area(0, 150, 200, 100), window.OnScreen);
        title.Owner.SetParent(Canvas.Owner, keepWorld: false);
        Near(new Area(10, 666, 1260, 54), title.OnScreen);
    }

    /// <summary>
    /// The scale is the smaller of width / 1280 and height / 720, so at least 1280 x 720 units
    /// always fit. For 1024 x 768 that is 0.8, not 1.07, and the height becomes 768 / 0.8 = 960.
    /// </summary>
    [Theory]
    [InlineData(1280, 720, 1, 1280, 720), InlineData(1024, 768, 0.8f, 1280, 960), InlineData(2520, 1080, 1.5f, 1680, 720)]
    public void The_outermost_canvas_spans_the_screen(int width, int height, float scale, float wide, float high)
    {
        Resize(width, height);
        Assert.Equal(scale, Canvas.Scale);
        Assert.Equal(new Vector2(wide, high), Canvas.Rect.Size);
        Near(new Area(0, 0, width, height), Canvas.Rect.OnScreen);
    }

    [Fact]
    public void A_row_gives_sizes_as_asked_and_shares_the_rest()
    {
        var row = Make("row", 400, 50);
        var layout = row.Owner.Add(
            new RowLayout
            {
                Spacing = 10,
                Padding = new Vector4(5, 4, 15, 6),
                Align = Alignment.Left,
            }
        );
        var icon = Make("icon", 40, 40, row);
        var name = Make("name", 0, 0, row);
        (name.AnchorMin, name.AnchorMax) = (Vector2.Zero, Vector2.One);
        var hinted = Make("hinted", 0, 10, row);
        hinted.Owner.Add(new LayoutHint { Width = 30 });
        var off = Make("off", 100, 100, row);
        off.Owner.Active = false;
        Runtime.Step();
        Near(new Area(445, 339, 40, 40), icon.OnScreen);
        // The padding of 5 and 15 leaves 380; less 40, 30 and two gaps of 10, that is 290. The
        // inactive child takes neither width nor gap.
        Near(new Area(495, 339, 290, 40), name.OnScreen);
        Near(new Area(795, 354, 30, 10), hinted.OnScreen);

        off.Owner.Active = true;
        row.LayoutNow();
        // The new child costs 100 and another gap: 290 - 110 = 180.
        Near(new Area(495, 339, 180, 40), name.OnScreen);
        off.Owner.DestroyNow();
        layout.Spacing = 0;
        Runtime.Step();
        // Without gaps, 380 - 40 - 30 = 310.
        Assert.Equal(310, name.Width);
    }

    [Fact]
    public void Nested_layouts_fit_their_content()
    {
        var list = Make("list", 300, 0);
        list.Pivot = new Vector2(0.5f, 1);
        list.Owner.Add(new ColumnLayout { Spacing = 8, Padding = new Vector4(10) });
        list.Owner.Add(new Fitter());
        LayoutRect? inner = null;
        for (var i = 0; i < 3; i++)
        {
            var row = Make($"row{i}", 0, 0, list);
            (row.AnchorMin, row.AnchorMax) = (Vector2.Zero, new Vector2(1, 0));
            row.Owner.Add(new RowLayout());
            inner = Make("cell", 50, 20 + i * 10, row);
        }
        Runtime.Step();
        // Rows of 20, 30 and 40, two gaps of 8 and twice 10 of padding make 126. Sizes must go up
        // from the cells before the list can fit them.
        Assert.Equal(new Vector2(300, 126), list.Size);
        Assert.Equal(new Vector2(280, 40), inner!.Owner.Parent!.Rect!.Size);
        inner.Size = new Vector2(50, 100);
        Runtime.Step();
        // The last cell grew by 60, and so did the list two levels above.
        Assert.Equal(186, list.Height);

        list.Owner.Active = false;
        inner.Size = new Vector2(50, 10);
        // Works on an inactive list too: 126 - 30 = 96.
        list.LayoutNow();
        Assert.Equal(96, list.Height);
    }

    [Fact]
    public void A_grid_fills_row_by_row()
    {
        var grid = Make("grid", 230, 0);
        grid.Pivot = new Vector2(0.5f, 1);
        grid.Owner.Add(new GridLayout { Cell = new Vector2(70, 40), Spacing = new Vector2(10, 5) });
        grid.Owner.Add(new Fitter());
        for (var i = 0; i < 5; i++)
            Make("cell", 0, 0, grid);
        Runtime.Step();
        // Three cells fit, as 3 x 70 + 2 x 10 = 230. Five cells need two rows: 2 x 40 + 5 = 85.
        Assert.Equal(85, grid.Height);
        // The fifth cell is second in the second row: 525 + 80 = 605 across, and 360 - 85 = 275
        // up.
        Near(new Area(605, 275, 70, 40), grid.Owner.Children[4].Rect!.OnScreen);
    }

    [Fact]
    public void Quiet_layouts_cost_nothing()
    {
        var list = Make("list", 300, 600);
        list.Owner.Add<ColumnLayout>();
        for (var i = 0; i < 200; i++)
            Make("row", 10, 10, list).Owner.Add<Picture>();
        // Lets the first layout settle before measuring.
        Runtime.Step(3);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Runtime.Step(50);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
