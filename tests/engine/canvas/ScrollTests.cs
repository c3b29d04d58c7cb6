/*
 * Drives scroll views, reusing lists and grids with simulated fingers and hand-stepped frames, and
 * checks where content and rows land. Each test builds a 300 by 400 view through View, or through
 * List when rows must be made, acts on it and compares offsets or screen areas. Finger and wheel
 * input takes effect in Runtime.Step, so a step stands between an input and its check. The view is
 * centred on (640, 360), so its edges lie at x 490 and 790 and y 160 and 560, with y growing
 * upwards; the expected areas are counted from these edges.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Tests.Engine;

public class ScrollTests : CanvasTest
{
    /// <summary>
    /// The content is 1000 high in a view of 400, which leaves 600 units of travel. Exactly one
    /// direction is switched on.
    /// </summary>
    private T View<T>(bool horizontal = false)
        where T : ScrollView, new()
    {
        var view = Make("view", 300, 400);
        view.Owner.Add<Picture>();
        view.Owner.Add<Clipping>();
        var content = Make("content", 300, 1000, view);
        // Hung by its top edge, the content has offset 0 at the start, and a larger Y moves it up
        // to show what lies further down.
        content.AnchorMin = content.AnchorMax = content.Pivot = new Vector2(0.5f, 1);
        return view.Owner.Add(
            new T
            {
                Content = content.Owner,
                Horizontal = horizontal,
                Vertical = !horizontal,
            }
        );
    }

    /// <summary>
    /// Leaves the finger down, so a caller that wants a release must call Fingers.Up. The moves
    /// that only get the drag going do not count: five moves of 20 shift the content by 80, five
    /// moves of 12 by 36.
    /// </summary>
    private void Drag(float from, float to, int steps = 5)
    {
        Fingers.Down(new Vector2(640, from));
        Runtime.Step();
        for (var i = 1; i <= steps; i++)
        {
            Fingers.Move(new Vector2(640, from + (to - from) * i / steps));
            Runtime.Step();
        }
    }

    [Fact]
    public void Content_follows_the_finger_and_springs_back()
    {
        var view = View<ScrollView>();
        view.Inertia = false;
        var offset = view.Content!.Rect!;
        Drag(300, 400);
        Assert.Equal(80, offset.Offset.Y, 0.1);
        Fingers.Up();
        Runtime.Step(30);
        Assert.Equal(80, offset.Offset.Y, 0.1);
        // Place.Y is 1 at the top and falls with the part of the 600 units that has been scrolled.
        Assert.Equal(1 - 80 / 600f, view.Place.Y, 0.001);

        Drag(300, 100);
        // Counting 160 of the 200 units, the finger would take the offset from 80 to -80. Past the
        // end the content follows only in part, and after the release it returns to 0.
        Assert.InRange(offset.Offset.Y, -60, -20);
        Fingers.Up();
        Runtime.Step(60);
        Assert.Equal(0, offset.Offset.Y, 0.1);

        view.Ends = ScrollEnds.Firm;
        Drag(500, 300);
        Assert.Equal(0, offset.Offset.Y, 0.1);
        // The finger is still down here. Once the drag has been ended by code, further moves of
        // that finger must not shift the content.
        view.EndDrag();
        Fingers.Move(new Vector2(640, 700));
        Runtime.Step();
        Assert.Equal(0, offset.Offset.Y, 0.1);
    }

    [Fact]
    public void A_flick_glides_on_and_a_touch_holds_it()
    {
        var view = View<ScrollView>();
        Drag(300, 380);
        Fingers.Up();
        Runtime.Step(5);
        var after = view.Content!.Rect!.Offset.Y;
        Runtime.Step(5);
        // No finger is down, so only the speed left from the flick can add these units.
        Assert.True(view.Content.Rect.Offset.Y > after + 5);
        Fingers.Down(new Vector2(640, 300));
        Runtime.Step();
        // Read after the touch has had its frame; from then on the offset must be exactly still.
        after = view.Content.Rect.Offset.Y;
        Runtime.Step(5);
        Assert.Equal(after, view.Content.Rect.Offset.Y);
    }

    [Fact]
    public void A_child_comes_to_the_middle_as_far_as_the_ends_allow()
    {
        var view = View<ScrollView>();
        var child = Make("child", 10, 10, view.Content!.Rect).Owner;
        view.ScrollToViewPosition(child);
        Runtime.Step();
        // The child sits in the middle of the content, 500 below its top. Half the view is 200, so
        // centring it takes an offset of 300.
        Assert.Equal(300, view.Content!.Rect!.Offset.Y, 0.1);
        // Now the child is 50 below the top, while the view shows 300 to 700. Centring would need
        // -150, which the end of the content cuts to 0.
        child.Rect!.Offset = new Vector2(0, 450);
        Assert.False(view.IsWithinView(child));
        view.ScrollToViewPosition(child, 0.2);
        Runtime.Step(20);
        Assert.Equal(0, view.Content.Rect.Offset.Y, 0.1);
        Assert.True(view.IsWithinView(child));

        // Content shorter than the view has no travel at all, so the offset must stay 0 instead of
        // turning negative.
        view.Content.Rect.Size = new Vector2(300, 100);
        view.ScrollToViewPosition(child);
        Runtime.Step(30);
        Assert.Equal(0, view.Content.Rect.Offset.Y, 0.1);
    }

    [Fact]
    public void The_wheel_moves_the_view_under_the_pointer()
    {
        var view = View<ScrollView>();
        InputQueue.Current.Add(new RawInput(RawInputKind.Wheel) { Point = new Vector2(640, 360), Amount = new Vector2(0, -1) });
        Runtime.Step(60);
        Assert.Equal(90, view.Content!.Rect!.Offset.Y, 0.1);
    }

    /// <summary>
    /// Without a size function the rows keep the 60 units they are made with. With one, Fill sets
    /// the extent along the scrolling direction each time a row is given an index.
    /// </summary>
    private ReuseList List(bool horizontal = false, Func<int, float>? size = null)
    {
        var list = View<ReuseList>(horizontal);
        list.Make = _ => new ListRow { Root = Made(list) };
        list.Fill = row =>
        {
            if (size is not null)
                row.Root.Rect!.Extra = horizontal ? new Vector2(size(row.Index), 0) : new Vector2(0, size(row.Index));
        };
        return list;

        SceneObject Made(ReuseList list)
        {
            // Counts the objects really created, which lets a test tell reuse from new making.
            Events.Add("made");
            var rect = Make("row", 60, 60, list.Content!.Rect);
            rect.Owner.Add<Picture>();
            return rect.Owner;
        }
    }

    /// <summary>
    /// First and last index in view, as in "0-6". It needs at least one visible row, since indexing
    /// an empty list throws.
    /// </summary>
    private static string Shown(ReuseList list) => $"{list.VisibleRows[0].Index}-{list.VisibleRows[^1].Index}";

    [Fact]
    public void A_long_list_has_objects_only_for_what_is_in_view()
    {
        var list = List();
        list.Reset(100_000);
        // 400 / 60 is 6.67, so a seventh row is partly in view.
        Assert.Equal("0-6", Shown(list));
        Near(new Area(490, 500, 300, 60), list.VisibleRows[0].Root.Rect!.OnScreen);

        list.StartAt(50_000);
        Assert.Equal("50000-50006", Shown(list));
        Near(new Area(490, 500, 300, 60), list.VisibleRows[0].Root.Rect!.OnScreen);
        list.Velocity = new Vector2(0, 20_000);
        Runtime.Step(120);
        Assert.InRange(list.VisibleRows[0].Index, 50_050, 50_300);
        // The last row cannot come to the top of the view, so the list stops with that row on the
        // bottom edge at y 160.
        list.StartAt(99_999);
        Assert.Equal("99993-99999", Shown(list));
        Near(new Area(490, 160, 300, 60), list.VisibleRows[^1].Root.Rect!.OnScreen);
        Runtime.Step(30);
        Near(new Area(490, 160, 300, 60), list.VisibleRows[^1].Root.Rect!.OnScreen);
        // All the jumps and the long glide together may create only the rows of one screen and a
        // few spare ones.
        Assert.InRange(Events.Count, 7, 9);
        Assert.True(list.Content!.Children.Count <= 9);

        list.Reset(2);
        Assert.Equal("0-1", Shown(list));
        list.Reset(0);
        Assert.Empty(list.VisibleRows);
        Runtime.Step();
    }

    [Fact]
    public void Scrolling_a_long_list_allocates_nothing()
    {
        var list = List();
        list.Reset(100_000);
        // The first round lets buffers and reused rows reach their final size, so that the second
        // measures only steady scrolling.
        Scroll(400);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Scroll(400);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        // Without this check a list that stood still would pass as well.
        Assert.True(list.VisibleRows[0].Index > 100);

        void Scroll(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                // Set anew each frame so that the list does not slow down and come to rest while
                // it is measured.
                list.Velocity = new Vector2(0, 1500);
                Runtime.Step();
            }
        }
    }

    [Fact]
    public void Rows_of_other_sizes_do_not_push_those_in_view()
    {
        var list = List(size: index => index % 2 == 0 ? 100 : 30);
        list.Reset(1000);
        Assert.Equal("0-6", Shown(list));
        // Rows 0 and 1 take 100 + 30 units from the top at 560, so row 2 spans 430 down to 330.
        Near(new Area(490, 330, 300, 100), list.VisibleRows[2].Root.Rect!.OnScreen);
        list.StartAt(501);
        Near(new Area(490, 530, 300, 30), list.RowOf(501)!.Root.Rect!.OnScreen);
        Drag(300, 240);
        Near(new Area(490, 530 - 36, 300, 30), list.RowOf(501)!.Root.Rect!.OnScreen);
        Near(new Area(490, 560 - 36, 300, 100), list.RowOf(500)!.Root.Rect!.OnScreen);

        // A plain resize holds the upper edge at 524 and moves the lower one from 494 to 474. With
        // keepEnd the lower edge stays at 474 instead.
        list.Resize(501, 50);
        Runtime.Step();
        Near(new Area(490, 510 - 36, 300, 50), list.RowOf(501)!.Root.Rect!.OnScreen);
        list.Resize(501, 30, keepEnd: true);
        Runtime.Step();
        Near(new Area(490, 510 - 36, 300, 30), list.RowOf(501)!.Root.Rect!.OnScreen);
    }

    [Theory]
    [InlineData(0), InlineData(1), InlineData(-5)]
    public void A_template_without_a_size_does_not_fill_the_memory(float size)
    {
        var list = List(size: _ => size);
        list.Reset(100_000);
        Runtime.Step(3);
        Assert.InRange(list.VisibleRows.Count, 1, 51);
    }

    [Fact]
    public void A_horizontal_list_runs_to_the_right()
    {
        var list = List(horizontal: true);
        list.Reset(50);
        // Here the 300 units of width count: five rows of 60, each as high as the view.
        Assert.Equal("0-4", Shown(list));
        Near(new Area(550, 160, 60, 400), list.VisibleRows[1].Root.Rect!.OnScreen);
        list.Place = new Vector2(1, 0);
        Runtime.Step();
        Assert.Equal("45-49", Shown(list));
    }

    [Fact]
    public void A_grid_is_a_list_of_cell_rows()
    {
        var grid = View<ReuseGrid>();
        (grid.CellSize, grid.CellSpacing, grid.Spacing) = (new Vector2(90, 80), 10, 5);
        grid.MakeCell = (_, row) => new GridCell { Root = new SceneObject("cell", row) };
        grid.FillCell = cell => cell.Root.Name = $"cell{cell.Index}";
        // Three cells fit across, as 3 * 90 + 2 * 10 is 290. Rows repeat every 85 units, so five
        // are in view, and cell 4 is the middle one of the second row.
        grid.ResetCells(1001);
        Assert.Equal("0-4", Shown(grid));
        Near(new Area(590, 560 - 165, 90, 80), grid.CellOf(4)!.Root.Rect!.OnScreen);
        grid.StartAt(999);
        // 333 full rows hold cells 0 to 998, which leaves two cells for the last row.
        Assert.Equal(["cell999", "cell1000"], ((CellRow)grid.VisibleRows[^1]).Cells.Select(cell => cell.Root.Name));
        Assert.Null(grid.CellOf(4));
    }
}
