/*
 * Checks item lists, tab bars and long scrolling lists by comparing the numbers on show as one
 * string. `Stone` is the row: it carries a number, passes a tap on to its list and remembers
 * whether the list has chosen it. `Make` builds a plain list and `MakeLong` a window with a
 * scrolling one. Tests fill them, step `Runtime` so that layout and touches take effect, and read
 * them back with `Read` or `ReadRows`. Several tests bring new content while a tap, a fade or a
 * delayed filling is still under way.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Verdanth.Tests;

public class Stone : UIWidget, OrvekScrollListWidget, ITakesClick
{
    public int Number;
    /// <summary>
    /// Only the two callbacks below change this, never the tap itself, so it shows what the list
    /// has told the row.
    /// </summary>
    public bool Chosen;

    public Action<OrvekScrollListWidget>? OnClickedEvent { get; set; }

    public void OnClick(Finger finger) => OnClickedEvent?.Invoke(this);

    public void OnSelected() => Chosen = true;

    public void OnDeselected() => Chosen = false;
}

public class ListTests : UITest
{
    /// <summary>
    /// `more` is markup that goes inside the list element, such as a value for the delays. Returns
    /// only after the list has opened, as long as that happens within the limit.
    /// </summary>
    private UIBaseItemList Make(string more = "")
    {
        Template("Stone", """<Stone size="20 20" />""");
        Template(
            "List",
            $"""<UIBaseItemList size="200 20" _template="Stone" _templates="Stone, Stone"><With><RowLayout /></With>{more}</UIBaseItemList>"""
        );
        UIBaseItemList? made = null;
        Manager.CreateAsync<UIBaseItemList>("List").Then(list => made = list);
        Runtime.RunUntil(() => made is { State: UIBase.EState.Opened }, 2);
        return made!;
    }

    /// <summary>
    /// Leaves out inactive children, which are items kept for later use. The numbers come in the
    /// order of the children, so this also checks the sorting.
    /// </summary>
    private static string Read(UIBaseItemList list) =>
        string.Join(" ", list.GetItemParent.Children.Where(child => child.Active).Select(child => child.Find<Stone>()!.Number));

    [Fact]
    public void Items_are_used_again_for_other_content()
    {
        var list = Make();
        void Show(int count, int from) => list.AddOrUpdateItems<Stone>(count, (i, stone) => stone.Number = from + i);
        Show(3, 1);
        Assert.Equal("1 2 3", Read(list));
        Show(1, 7);
        // Two of the three items are now surplus. They no longer count and cannot be fetched by
        // index, but their objects stay.
        Assert.Equal(("7", 1, null), (Read(list), list.Count, list.GetItem(1)));
        Show(4, 4);
        Assert.Equal("4 5 6 7", Read(list));
        // Three objects were used again and one was added. Had the surplus ones been left lying,
        // there would be more than 4.
        Assert.Equal(4, list.GetItemParent.Children.Count);

        list.InsertItem<Stone>(1, stone => stone.Number = 9);
        Assert.Equal("4 9 5 6 7", Read(list));
        // The list is filled twice before it has worked off the first content. The second content counts.
        list.AddOrUpdateItemsAsync<Stone>(8, (i, stone) => stone.Number = i);
        list.AddOrUpdateItemsAsync<Stone>(7, (i, stone) => stone.Number = 10 + i);
        // The asynchronous calls have changed nothing so far, so the five old items still count.
        // Working off the queue then gives the 7 items of the second call and none of the 8 of the
        // first.
        Assert.Equal(5, list.Count);
        list.ExecuteAllAsyncUpdate();
        Assert.Equal("10 11 12 13 14 15 16", Read(list));
        // Gives 4, 9, 5, 6 and 7 for the indices 0 to 4, the same row as before the asynchronous
        // filling.
        list.AddOrUpdateItems<Stone>(5, (i, stone) => stone.Number = i == 1 ? 9 : Math.Max(4, i + 3));
        Assert.Equal("4 9 5 6 7", Read(list));
        Assert.Equal(3, list.FindItem<Stone>(stone => stone.Number == 6).Index);
        Assert.True(list.RemoveItem<Stone>(stone => stone.Number == 5));
        // Four items are left, so index 8 does not exist. The list answers false and does not
        // throw.
        Assert.False(list.RemoveItem(8));
        // Subtracting a from b puts the largest number first.
        list.OrderChildren((a, b) => ((Stone)b).Number - ((Stone)a).Number);
        Runtime.Step(2);
        Assert.Equal("9 7 6 4", Read(list));
        list.RemoveItemAll();
        Runtime.Step(2);
        // The objects that were kept for later use have to go as well, not just the items on show.
        Assert.Empty(list.GetItemParent.Children);
    }

    [Fact]
    public void New_items_appear_one_after_another_unless_somebody_is_impatient()
    {
        var list = Make("""<Value of="_delayData" Delay="0.4" Interval="1.2" />""");
        list.AddItems<int, Stone>([1, 2, 3], (number, stone) => stone.Number = number);
        Runtime.Step(2);
        Assert.Equal("1", Read(list));
        // Long enough for the second item but not for the third, so the call after it still has
        // something to complete.
        Runtime.Run(1.1, 0.1);
        Assert.Equal("1 2", Read(list));
        list.StopAndComplete();
        Assert.Equal("1 2 3", Read(list));

        // An item that is kept for later use must not be shown either.
        list.AddOrUpdateItems<Stone>(1);
        list.AddItems<int, Stone>([4, 5], (number, stone) => stone.Number = number);
        Runtime.Step(2);
        list.StopAndComplete();
        Assert.Equal("1 4 5", Read(list));
        var first = list.GetItem<Stone>(0)!;
        list.Close();
        Runtime.Step(2);
        Assert.True(first.IsDead);
        Assert.Equal("", Errors());
    }

    /// <summary>
    /// `more` names the template that the list is based on, and `T` the list component to find in
    /// it. The list is 300 high and the rows 50, so six rows are in view. The window is a pool
    /// item, so closing it keeps it for the next creation.
    /// </summary>
    private (UIWidget Window, T List) MakeLong<T>(string more)
        where T : Component
    {
        Template("Stone", """<Stone size="100 50"><With><Picture /></With></Stone>""");
        Template(
            "Window",
            $"""<UIWidget anchor="fill" IsPoolItem="true"><Object id="list" from="{more}" size="210 300" ListTemplate="Stone" /></UIWidget>"""
        );
        UIWidget? made = null;
        Manager.CreateAsync<UIWidget>("Window").Then(window => made = window);
        Runtime.RunUntil(() => made is { State: UIBase.EState.Opened }, 2);
        return (made!, made!.FindBelow<T>()!);
    }

    [Fact]
    public void Tabs_can_be_the_rows_of_a_long_list()
    {
        Template("TabRow", """<UIWidget size="100 50"><Object from="PaperTab" anchor="fill" size="0 0" /></UIWidget>""");
        Template(
            "Window",
            """<UIWidget anchor="fill"><UITab id="bar" size="210 300" UsingScrollView="list"><Object id="list" from="ScrollList" size="210 300" ListTemplate="TabRow" /></UITab></UIWidget>"""
        );
        UIWidget? made = null;
        Manager.CreateAsync<UIWidget>("Window").Then(window => made = window);
        Runtime.RunUntil(() => made is { State: UIBase.EState.Opened }, 2);
        var (bar, list) = (made!.FindBelow<UITab>()!, made.FindBelow<UIScrollListView>()!);
        var told = new List<int>();
        bar.OnTabItemClick.Listen(told.Add);
        list.Show<UITabItem, int>([.. Enumerable.Range(0, 40)], (tab, number) => tab.SetParam(new UITabItemParam($"Page {number}")));
        Runtime.Step(3);
        // Sees only rows that have an object at the moment. An empty string therefore means that
        // no tab in view is on, not that none is selected.
        string On() => string.Join(" ", list.VisibleRows.Where(row => row.Root.FindBelow<UITabItem>()!.IsOn).Select(row => row.Index));
        Assert.Equal("0", On());
        Fingers.Tap(list.RowOf(3)!.Root);
        Runtime.Step(3);
        // `Single` also shows that the selection of tab 0 at the start was not reported, only the
        // tap.
        Assert.Equal(("3", 3), (On(), told.Single()));
        list.StartAt(20);
        Runtime.Step(3);
        // Tab 3 is out of view. Row objects are used again for other tabs, so one that was on must
        // not carry that over.
        Assert.Equal("", On());
        Fingers.Tap(list.RowOf(22)!.Root);
        Runtime.Step(3);
        list.StartAt(0);
        Runtime.Step(3);
        // The bar remembers tab 22 by its index although that row is out of view.
        Assert.Equal(("", 22), (On(), bar.GetSelectedItemIndex()));
        bar.SetToggleOn(2, notify: false);
        // The tab changes without a report, so the list of reports still ends with 22.
        Assert.Equal(("2", "3 22"), (On(), string.Join(" ", told)));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Content_that_has_shrunk_to_fit_is_back_at_the_top_and_cannot_be_pulled()
    {
        Template(
            "Window",
            """<UIWidget anchor="fill"><ScrollView size="200 100" Content="rows"><With><ScrollRectAutoActivator /></With><Object id="rows" anchor="fill-top" pivot="top" size="0 400" /></ScrollView></UIWidget>"""
        );
        UIWidget? made = null;
        Manager.CreateAsync<UIWidget>("Window").Then(window => made = window);
        Runtime.RunUntil(() => made is { State: UIBase.EState.Opened }, 2);
        Runtime.Step(3);
        var scroll = made!.FindBelow<ScrollView>()!;
        var rows = scroll.Content!.MakeRect();
        // Zero is the bottom end: content 400 high in a view of 100 is then moved up by 300.
        scroll.Place = Vector2.Zero;
        Runtime.Step(3);
        Assert.Equal((true, 300f), (scroll.Enabled, rows.Offset.Y));

        // At 60 the content is lower than the view of 100. The scroll view has to switch itself
        // off and must not leave the content at its old offset of 300.
        rows.Extra = rows.Extra with { Y = 60 };
        Runtime.Run(2, 1 / 60.0);
        Assert.Equal((false, 0f), (scroll.Enabled, rows.Offset.Y));
    }

    /// <summary>
    /// A long list also has row objects beyond its edges, so only those that overlap it on the
    /// screen count. Objects are used again in any order, hence the sorting. An exclamation mark
    /// follows a chosen number.
    /// </summary>
    private static string ReadRows(SceneObject list) =>
        string.Join(
            " ",
            list.FindAllBelow<Stone>()
                .Where(stone => stone.Owner.MakeRect().OnScreen.Overlaps(list.MakeRect().OnScreen))
                .OrderBy(stone => stone.Number)
                .Select(stone => stone.Number + (stone.Chosen ? "!" : ""))
        );

    [Fact]
    public void A_long_list_has_objects_for_what_is_seen_and_remembers_what_was_chosen()
    {
        var (window, list) = MakeLong<UIScrollListView>("ScrollList");
        var chosen = new List<int>();
        int[] numbers = [.. Enumerable.Range(0, 1000)];
        void Show() => list.Show<Stone, int>(numbers, (stone, number) => stone.Number = number, chosen.Add);
        Show();
        Runtime.Step(2);
        Assert.Equal("0 1 2 3 4 5", ReadRows(list.Owner));
        Fingers.Tap(list.GetViewHolderByItemIndex(1)!.Root);
        Runtime.Step(2);
        Assert.Equal([1], chosen);
        Assert.Equal("0 1! 2 3 4 5", ReadRows(list.Owner));
        list.StartAt(500);
        Runtime.Step(2);
        Assert.Equal("500 501 502 503 504 505", ReadRows(list.Owner));
        list.SelectItem(998, isNotify: false);
        Runtime.Step(2);
        // Selecting an entry far away also brings it into view, here without a report to `chosen`.
        Assert.Contains("998!", ReadRows(list.Owner));
        Fingers.Tap(list.FindBelow<UIScrollBar>()!.Owner);
        Runtime.Step(2);
        Assert.Contains("500", ReadRows(list.Owner));
        list.StartAt(0);
        Runtime.Step(2);
        // Row 1 has lost its mark, since the choice of 998 took its place.
        Assert.Equal("0 1 2 3 4 5", ReadRows(list.Owner));
        // Six rows are on show, and for a thousand entries there may be no more than twice as many
        // objects.
        Assert.InRange(list.FindAllBelow<Stone>().Count, 6, 12);

        // Opens the same window again, which comes from its pool.
        window.Close();
        Runtime.Step(3);
        // The created object is not needed. The pool gives back the same window, so `list` from
        // above is in use again.
        Manager.CreateAsync("Window").Then(_ => { });
        Runtime.Step(5);
        Show();
        Runtime.Step(2);
        Assert.Equal("0 1 2 3 4 5", ReadRows(list.Owner));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_list_that_is_filled_anew_stays_where_it_is_although_its_rows_differ()
    {
        var (_, list) = MakeLong<UIScrollListView>("ScrollList");
        int[] numbers = [.. Enumerable.Range(0, 60)];
        void Show() =>
            list.Show<Stone, int>(
                numbers,
                (stone, number) =>
                {
                    stone.Number = number;
                    // Every third row is 120 high and the others 50, so the place of a row cannot
                    // be worked out from its index alone.
                    stone.Owner.MakeRect().Extra = new Vector2(0, number % 3 == 0 ? 120 : 50);
                },
                keepPlace: true
            );
        Show();
        Runtime.Step(2);
        foreach (var place in new[] { 1f, 0.7f, 0.4f, 0 })
        {
            // Scrolls in small steps, as a player does, so that all rows on the way have been measured.
            while (list.Place.Y > place)
            {
                // The maximum makes the last step land exactly on the wanted place, which also
                // ends the loop.
                list.Place = list.Place with { Y = MathF.Max(place, list.Place.Y - 0.02f) };
                Runtime.Step(1);
            }
            var before = ReadPlaces(list);
            // Fills it twice, so that a shift that comes only with the second filling is noticed
            // too.
            for (var i = 0; i < 2; i++)
            {
                Show();
                Runtime.Run(0.5, 1 / 30.0);
                Assert.Equal(before, ReadPlaces(list));
            }
        }

        // Notes the index and the top edge of each row, rounded to whole units, so a shift within
        // the same rows shows as well.
        static string ReadPlaces(UIScrollListView list) =>
            string.Join(" ", list.VisibleRows.Select(row => $"{row.Index}:{row.Root.MakeRect().OnScreen.Top:0}"));
    }

    [Theory]
    [InlineData("the same", true)]
    [InlineData("other amounts", true)]
    [InlineData("one more", false)]
    [InlineData("one less", false)]
    public void A_tap_during_which_a_list_is_filled_anew_hits_what_it_was_meant_for_or_nothing(string news, bool hits)
    {
        var (_, list) = MakeLong<UIScrollListView>("ScrollList");
        var chosen = new List<int>();
        void Show(IEnumerable<int> numbers) =>
            list.Show<Stone, int>([.. numbers], (stone, number) => stone.Number = number, chosen.Add, keepPlace: true);
        // The numbers are ten times their index, so dividing by ten gives the index back. With
        // other amounts, 20 becomes 21, and 21 / 10 is still 2.
        int[] before = [0, 10, 20, 30, 40];
        var after = news switch
        {
            "other amounts" => before.Select(static number => number + 1),
            "one more" => before.Prepend(50),
            "one less" => before.Skip(1),
            _ => before,
        };
        for (var times = 1; times <= 2; times++)
        for (var index = 0; index < before.Length; index++)
        {
            Show(before);
            Runtime.Step(2);
            chosen.Clear();
            Fingers.Down(list.GetViewHolderByItemIndex(index)!.Root.MakeRect().OnScreen.Centre);
            Runtime.Step(2);
            // The new content arrives while the finger is down, once or twice depending on the
            // round.
            for (var i = 0; i < times; i++)
                Show(after);
            Runtime.Step(2);
            Fingers.Up();
            Runtime.Step(2);
            // If the number of entries has changed, the row under the finger may stand for another
            // entry, so the tap must report nothing at all.
            Assert.Equal(hits ? [index] : [], chosen.Select(static number => number / 10));
        }
    }

    [Fact]
    public void A_grid_puts_several_into_a_row()
    {
        var (_, grid) = MakeLong<UIGridListView>("ScrollGrid");
        // Two cells of 90 fit into the width of 210 and a third does not. Six rows of two make the
        // twelve numbers from 0 to 11.
        grid.CellSize = new(90, 50);
        object[] numbers = [.. Enumerable.Range(0, 31).Select(number => (object)number)];
        grid.Show<Stone, object>(numbers, (stone, number) => stone.Number = (int)number);
        Runtime.Step(2);
        Assert.Equal(2, grid.GetColumnCountVh());
        Assert.Equal("0 1 2 3 4 5 6 7 8 9 10 11", ReadRows(grid.Owner));
        grid.SelectItem(30);
        Runtime.Step(2);
        // Of 31 entries the last one is alone in its row, and selecting it has to scroll to the
        // very end.
        Assert.EndsWith("29 30!", ReadRows(grid.Owner));
        Assert.Equal(30, grid.SelectedItem);
    }

    [Fact]
    public void A_row_fades_away_before_its_content_is_taken_out()
    {
        var (_, list) = MakeLong<UIScrollListView>("ScrollList");
        var gone = new List<object>();
        object[] items = [.. Enumerable.Range(0, 40).Select(number => (object)number)];
        // The list gets a lookup by index, a maker of rows and a listener for the end of a fade.
        // It does not take the entry out itself; that is the listener's task.
        list.Initialize(
            index => items[index],
            _ => new OrvekScrollVHExtention<Stone, int>((stone, number) => stone.Number = number),
            onItemFadeRemovingFinished: gone.Add
        );
        list.ResetItems(items.Length);
        Runtime.Step(2);
        list.ItemFadeRemove(items[2]);
        Runtime.Run(0.1, 0.02);
        Assert.True(list.IsRemoving);
        Assert.InRange(list.GetViewHolderByItemIndex(2)!.Root.Find<AlphaGroup>()!.Alpha, 0.05f, 0.95f);
        list.ItemFadeRemove(items[4]);
        // While one row fades, a second removal is reported at once without a fade of its own. The
        // first goes on fading and is reported later, so 4 comes before 2.
        Assert.Equal([4], gone);
        Runtime.Run(0.3, 0.02);
        Assert.Equal([4, 2], gone);
        // The entry is still in `items`, so its row is shown again and has to be fully opaque, or
        // it would stay invisible.
        Assert.Equal(1, list.GetViewHolderByItemIndex(2)!.Root.Find<AlphaGroup>()!.Alpha);
        list.ItemFadeRemove(items[1]);
        Runtime.Run(0.1, 0.02);
        // New content ends the fade early. The listener is told during this call, so entry 1 is
        // not lost.
        list.ResetItems(5);
        Assert.False(list.IsRemoving);
        Assert.Equal([4, 2, 1], gone);

        // New content arrives while a row fades. The listener that is told of the fading's end then removes the row's content.
        var left = Enumerable.Range(0, 4).Cast<object>().ToList();
        void Show(Action<object>? removed) =>
            list.Initialize(
                index => left[index],
                _ => new OrvekScrollVHExtention<Stone, int>((stone, number) => stone.Number = number),
                onItemFadeRemovingFinished: removed
            );
        // This listener calls `ResetItems` itself, so it can run in the middle of another
        // `ResetItems`.
        Show(item =>
        {
            left.Remove(item);
            list.ResetItems(left.Count, keepPlace: true);
        });
        list.ResetItems(4);
        list.ItemFadeRemove(left[1]);
        Runtime.Run(0.1, 0.02);
        // The count is read as 4 before the call. Ending the fade inside it lets the listener take
        // out entry 1 and reset the list to 3. The outer call must not put its outdated 4 over
        // that.
        list.ResetItems(left.Count);
        Assert.Equal("0 2 3", ReadRows(list.Owner));
        list.ItemFadeRemove(left[0]);
        Runtime.Run(0.1, 0.02);
        // Replaces the listener while the row of 0 still fades. The old listener has to be told
        // all the same, or 0 would stay in `left` and show up below.
        Show(null);
        list.ResetItems(left.Count);
        Assert.Equal("2 3", ReadRows(list.Owner));
        Runtime.Step(3);
        Assert.Equal("", Errors());
    }
}
