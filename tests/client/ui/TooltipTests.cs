/*
 * Checks where a tooltip is placed, which touches and keys close it, and how it depends on its
 * target. The constructor adds a small button template and one table row for each preferred side,
 * plus a row whose template cannot serve as a tooltip. Tests place a target with Button and open a
 * tooltip on it with Show, which runs a few frames before it returns. They then compare screen
 * areas, arrow names and the manager's list of open interfaces.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Verdanth.Tests;

public class TooltipTests : UITest
{
    public TooltipTests()
    {
        // The button is anchored at the bottom left, so the positions given to Button count from
        // that corner of the 1280 by 720 screen.
        Template("Button", """<UIWidget anchor="bottom-left" size="40 20"><With><Picture /></With></UIWidget>""");
        Template("Broken", """<UIWidget />""");
        Rows(
            "UIToolTip",
            string.Concat(
                ((string[])["Right", "Top", "Bottom"]).Select(side =>
                    $"<Data id='{side}' template='ToolTip' isSelfTouchClose='{side != "Bottom"}' location='{side}'/>"
                )
            ) + "<Data id='Broken' template='Broken' isSelfTouchClose='false' location='Top'/>"
        );
    }

    private SceneObject Button(float x, float y)
    {
        SceneObject? made = null;
        Manager.CreateAsync("Button").Then(button => made = button);
        // Creation is asynchronous. If the button is not there within 2 seconds, the next
        // statement throws and the test ends.
        Runtime.RunUntil(() => made is not null, 2);
        made!.Position = new Vector3(x, y, 0);
        return made;
    }

    private UITooltip? Show(string id, SceneObject? target, string text = "What this is for")
    {
        UITooltip.ShowTooltip<UITooltipTextOnly>(id, target, tooltip => tooltip.SetText(text));
        Runtime.Step(4);
        // This is null if no tooltip is open. If an older one is open and the new one fails, the
        // older one comes back, so tests with two compare them.
        return Manager.GetLastOpenedUI<UITooltip>();
    }

    /// <summary>
    /// The arrows are the active children without a text component. A tooltip without an arrow
    /// gives an empty string.
    /// </summary>
    private static string Arrow(UITooltip tooltip) =>
        string.Join(
            " ",
            tooltip.Owner.Children.Where(child => child.Active && child.Find<UIORVEKText>() is null).Select(child => child.Name)
        );

    /// <summary>
    /// The arrow points at the target, so "left" means that the tooltip stands to its right. At x
    /// 1240 there is no room on the right, and the same row ends up on the left with the arrow
    /// "right".
    /// </summary>
    [Theory]
    [InlineData("Right", 600, 300, "left")]
    [InlineData("Right", 1240, 300, "right")]
    [InlineData("Top", 600, 690, "up")]
    [InlineData("Bottom", 600, 20, "down")]
    [InlineData("Bottom", 1240, 20, "downRight")]
    public void It_stands_beside_its_target_where_there_is_room(string id, float x, float y, string arrow)
    {
        var target = Button(x, y);
        var tooltip = Show(id, target)!;
        Assert.Equal(arrow, Arrow(tooltip));
        var area = tooltip.Owner.MakeRect().OnScreen;
        Assert.False(area.Overlaps(target.MakeRect().OnScreen));
        // An area that equals its own intersection with the screen lies wholly on it.
        Assert.Equal(area, new Area(0, 0, 1280, 720).Intersect(area));
        // The tooltip must follow a target that moves while it is open.
        target.Position += new Vector3(-5, 0, 0);
        Runtime.Step(2);
        Assert.Equal(area.X - 5, tooltip.Owner.MakeRect().OnScreen.X, 0.5f);
    }

    [Fact]
    public void One_too_large_for_every_side_goes_to_its_part_of_the_screen()
    {
        // Forty lines fit on no side. The target at x 1000 is in the right half, so the tooltip
        // goes to the right edge, without an arrow.
        var tooltip = Show("Right", Button(1000, 350), string.Join("<br>", Enumerable.Repeat("line", 40)))!;
        Assert.Equal("", Arrow(tooltip));
        Assert.Equal(1280, tooltip.Owner.MakeRect().OnScreen.Right, 0.5f);
    }

    [Fact]
    public void A_touch_elsewhere_closes_it_and_one_on_an_older_one_closes_the_newer()
    {
        var first = Show("Top", Button(600, 300))!;
        // The second tooltip has the first as its target, which makes a chain of two.
        var second = Show("Right", first.Owner)!;
        Assert.NotSame(first, second);
        Fingers.Tap(second.Owner);
        Runtime.Step(3);
        Assert.True(second.IsDead && !first.IsDead);
        second = Show("Right", first.Owner)!;
        // The row of the first allows closing by its own touch, yet this tap takes only the newer
        // one.
        Fingers.Tap(first.Owner);
        Runtime.Step(3);
        Assert.True(second.IsDead && !first.IsDead);
        Show("Right", first.Owner);
        Fingers.Tap(new Vector2(20, 20));
        Runtime.Step(3);
        Assert.False(Manager.HasOpened<UITooltip>());
    }

    [Fact]
    public void It_goes_with_its_target_and_one_that_fails_does_not_keep_the_next_from_opening()
    {
        var target = Button(600, 300);
        // The failed opening leaves no tooltip and logs an error. Reading the errors also clears
        // them.
        Assert.Null(Show("Broken", target));
        Assert.NotEqual("", Errors());
        Show("Top", target);
        Assert.True(Manager.HasOpened<UITooltip>());
        // Hiding the target is enough to close the tooltip; it need not be destroyed.
        target.Active = false;
        Runtime.Step(3);
        Assert.False(Manager.HasOpened<UITooltip>());
    }

    [Fact]
    public void Escape_takes_it_away_before_the_window_below()
    {
        Template("Question", """<UIPopupBase><With><Canvas SortingLayerName="UI" /></With></UIPopupBase>""");
        Popups(("Question", ""));
        Manager.OpenPopupAsync("Question");
        // The window must be fully open first, so that the tooltip is surely the newer of the two
        // when Escape is pressed.
        Assert.True(Runtime.RunUntil(() => Manager.GetLastOpenedPopup()?.State == UIBase.EState.Opened, 5));
        Assert.NotNull(Show("Right", null));
        Keys.Press(Key.Escape);
        Runtime.Step(2);
        Assert.Null(Manager.GetLastOpenedUI<UITooltip>());
        Assert.NotNull(Manager.GetLastOpenedPopup());
        Keys.Press(Key.Escape);
        Runtime.Step(2);
        Assert.Null(Manager.GetLastOpenedPopup());
    }
}
