/*
 * Checks when toasts appear, how long they stay, how they share the screen and what ends them. The
 * constructor writes table rows that each stand for one behaviour, and the tests call ShowToast
 * with those ids or with ids from the game's own table. Read then advances the running interface
 * and returns the visible texts from top to bottom. Because each Read moves the clock, the waits
 * within a test add up, and the expected strings depend on the order of the calls and on the rows'
 * life time of 3.
 */
using DataCenter;
using Engine;
using Xunit;

namespace Verdanth.Tests;

public class ToastTests : UITest
{
    public ToastTests() =>
        Toasts(
            ("Plain", ""),
            ("Other", ""),
            ("Old", "DeleteOld"),
            ("New", "IgnoreNew"),
            ("Alone", "unique"),
            ("Tapped", "touch"),
            ("Low", "Center"),
            ("News", "Highest")
        );

    private static UIToastManager Shown => UIToastManager.Instance;

    /// <summary>
    /// A toast has one flag, and a column that does not know the flag keeps its default. "touch"
    /// thus gives position TopMid, duplicateType Null, isUnique False and isTouchExit True. An
    /// empty flag gives an ordinary toast at TopMid.
    /// </summary>
    private void Toasts(params (string Id, string Flags)[] toasts) =>
        Rows(
            "UIToast",
            string.Concat(
                toasts.Select(toast =>
                    $"<Data id='{toast.Id}' template='Toast' position='{(toast.Flags is "Center" or "Highest" ? toast.Flags : "TopMid")}' size='Custom' isUnique='{toast.Flags == "unique"}' "
                    + $"duplicateType='{(toast.Flags is "DeleteOld" or "IgnoreNew" ? toast.Flags : "Null")}' isTouchExit='{toast.Flags == "touch"}' sceneChangeClose='false' lifeTime='3'/>"
                )
            )
        );

    /// <summary>
    /// Inactive children are left out because a finished toast's object can be used again and must
    /// not count as visible.
    /// </summary>
    private static IEnumerable<SceneObject> Texts =>
        Manager.RootCanvas.Owner.Children.Where(child => child.Active && child.Find<UIToastMessage>() is not null);

    // The texts of all toasts on the screen, from top to bottom, after this many seconds.
    private string Read(double seconds = 0)
    {
        // The time runs before the texts are read, so Read(2) followed by Read(5) looks at the
        // screen after 2 and after 7 seconds.
        Runtime.Run(seconds, 1 / 60.0);
        // A larger anchor is higher on the screen, hence the descending order.
        return string.Join(
            " ",
            Texts.OrderByDescending(child => child.MakeRect().AnchorMin.Y).Select(child => child.FindBelow<Label>()!.Text)
        );
    }

    [Fact]
    public void A_rolling_text_stays_until_its_last_letter_has_passed()
    {
        Sheets("UIToast");
        Shown.ShowToast("TostTest_4", "short");
        Assert.Equal("short", Read(2));
        Assert.Equal("", Read(5));

        // Ten times 15 characters make 150, too long to pass in the time of the short text: it is
        // still there after 10 seconds and gone after 20.
        var speech = string.Concat(Enumerable.Repeat("a long message ", 10));
        Shown.ShowToast("TostTest_4", speech);
        Assert.Equal(speech, Read(10));
        // The tuple is evaluated from left to right, so errors logged during the last ten seconds
        // are still caught.
        Assert.Equal(("", ""), (Read(10), Errors()));
    }

    [Fact]
    public void News_and_what_was_won_wait_for_the_end_of_a_fight_and_let_others_pass()
    {
        // This makes "Other" the id of reward toasts, which are held back like news until the
        // using block ends.
        UIRewardSystem.Instance.ToastId = "Other";
        using (Shown.HoldNews())
        {
            Shown.ShowToast("Other", "won");
            Shown.ShowToast("News", "beaten");
            Shown.ShowToast("Plain", "refused");
            Assert.Equal("refused", Read(1));
            Shown.ShowToast("Other", "won later");
        }
        // The held toasts come on disposal, while "refused" is still in its life time. Half a
        // second later "won later" has pushed it out, since one height has room for two.
        Assert.Equal("beaten won refused", Read(0.2));
        Assert.Equal("beaten won later won", Read(0.5));
    }

    [Fact]
    public void Each_height_has_room_for_two_and_the_older_one_gives_way()
    {
        // All three are asked for at once but enter one after another: only "a" is there after 0.1
        // s, "b" stands above it after 0.4 s, and "c" has replaced "a" after 1 s. "Low" has its
        // own height and does not wait.
        foreach (var text in (string[])["a", "b", "c"])
            Shown.ShowToast("Plain", text);
        Shown.ShowToast("Low", "low");
        Assert.Equal("a low", Read(0.1));
        Assert.Equal("b a low", Read(0.3));
        Assert.Equal("c b low", Read(0.6));
        Assert.Equal([0.7f, 0.55f, 0.5f], Texts.Select(child => MathF.Round(child.MakeRect().AnchorMin.Y, 3)).OrderDescending());
        Assert.Equal("", Read(4));
        Assert.True(Shown.IsActiveToastQueueEmpty(EToastPosition.TopMid));
        // The toast's object comes from its pool. It must stay for its whole time again.
        Shown.ShowToast("Plain", "again");
        Assert.Equal("again", Read(2.5));
        // An id without a row throws at the call and logs nothing.
        Assert.Throws<NullReferenceException>(() => Shown.ShowToast("Unheard"));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void None_lies_on_another()
    {
        // Four lines make this toast tall, so the ones that follow must keep clear of its real
        // height and not of a fixed step.
        Shown.ShowToast("Plain", "one\ntwo\nthree\nfour");
        Read(0.4);
        foreach (var text in (string[])["an answer", "news\non\nthree lines", "more news"])
            Shown.ShowToast(text == "an answer" ? "Plain" : "News", text);
        // Sampling every 0.05 s also catches overlaps while the toasts are still moving. The whole
        // loop stays within the first toast's life time.
        for (var seconds = 0.0; seconds < 1.5; seconds += 0.05)
        {
            Read(0.05);
            // Sorted from the top down, each area's upper edge must not pass the lower edge of the
            // one before it.
            var taken = Texts.Select(child => child.MakeRect().OnScreen).OrderByDescending(area => area.Top).ToArray();
            for (var i = 1; i < taken.Length; i++)
                Assert.True(taken[i].Top <= taken[i - 1].Y, $"{taken[i]} lies on {taken[i - 1]} after {seconds:F2} s");
        }
        // The second piece of news waits until the first has gone.
        Assert.Equal(3, Texts.Count());
    }

    [Fact]
    public void Over_a_window_one_line_at_a_time_passes_in_its_full_size_and_covers_only_the_frames_border()
    {
        Popups(("PopupFrame", ""));
        Shown.ShowToast("Plain", "asked\nbefore");
        Read(0.4);
        Manager.OpenPopupAsync("PopupFrame", popup => popup.Owner.Children[1].MakeRect().Size = new(700, 680));
        // The toast with two lines was there before the window, and must now read "asked before"
        // on one line.
        var read = new List<string> { Read(0.1) };
        Shown.ShowToast("News", "news\non three lines\nof text");
        Shown.ShowToast("Plain", "an answer");
        for (var seconds = 0.0; seconds < 8; seconds += 0.05)
        {
            // Only changes are recorded, and empty moments between two toasts are skipped. The
            // list therefore shows the order of the toasts: the answer overtakes the news that was
            // asked for first.
            var text = Read(0.05);
            if (text.Length > 0 && text != read.LastOrDefault())
                read.Add(text);
            var frame = Manager.GetLastOpenedPopup()!.Owner.Children[1].MakeRect().OnScreen;
            // Toasts may reach at most 14 canvas units above the frame's lower edge, scaled to
            // screen units, so they do not cover the window's contents.
            var contents = frame.Y + 14 * Manager.RootCanvas.Scale;
            Assert.All(Texts, line => Assert.InRange(line.MakeRect().OnScreen.Top, 10, contents));
            Assert.All(Texts, static line => Assert.Equal(1, line.LocalScale.X));
        }
        Assert.Equal(["asked before", "an answer", "news on three lines of text"], read);
        // Escape closes the window and not the toast.
        Keys.Press(Key.Escape);
        Shown.ShowToast("Plain", "two\nlines again");
        Assert.Equal("two\nlines again", Read(0.6));
        Assert.Null(Manager.GetLastOpenedPopup());
    }

    [Fact]
    public void It_stands_below_what_is_read_meanwhile()
    {
        Shown.ShowToast("News", "news");
        Read(0.4);
        var toast = Texts.Single().MakeRect();
        var badge = SceneObject.Detached("Badge");
        badge.Place(Manager.RootCanvas.Owner);
        var rect = badge.MakeRect();
        rect.Size = new(100, 60);
        // The distance between the centres is in screen units, so it is divided by the canvas
        // scale to become an offset. This puts the badge right on the toast, which the next
        // assertion confirms.
        rect.Offset = (toast.OnScreen.Centre - rect.OnScreen.Centre) / Manager.RootCanvas.Scale;
        Assert.True(toast.OnScreen.Overlaps(rect.OnScreen));
        // The toast makes way as long as this handle is held and returns to its place after
        // disposal.
        using (Shown.KeepFree(badge))
        {
            Read(0.1);
            Assert.False(toast.OnScreen.Overlaps(rect.OnScreen));
        }
        Read(0.1);
        Assert.True(toast.OnScreen.Overlaps(rect.OnScreen));
    }

    [Fact]
    public void An_answer_does_not_wait_for_news()
    {
        // Five news fill their own queue, which must not delay a toast at another height.
        for (var i = 0; i < 5; i++)
            Shown.ShowToast("News", $"news {i}");
        Read(0.5);
        Shown.ShowToast("Plain", "refused");
        Assert.Contains("refused", Read(0.4));
    }

    [Theory]
    [InlineData("Old", "second")]
    [InlineData("New", "first")]
    [InlineData("Plain", "second first")]
    public void The_row_says_what_a_second_one_does(string id, string read)
    {
        Shown.ShowToast(id, "first");
        // The first toast gets 0.4 s to come in. Both reads end after 1 s, well within its life
        // time, so a missing "first" was removed by the duplicate rule.
        Read(0.4);
        Shown.ShowToast(id, "second");
        Assert.Equal(read, Read(0.6));
    }

    [Fact]
    public void A_unique_one_keeps_the_others_waiting_even_if_somebody_else_ends_it()
    {
        Shown.ShowToast("Alone", "alone");
        Shown.ShowToast("Plain", "later");
        Shown.ShowToast("Low", "elsewhere");
        // The unique toast blocks its own height only: "elsewhere" stands at Center meanwhile, and
        // "later" follows when "alone" has run out.
        Assert.Equal("alone elsewhere", Read(2));
        Assert.Equal("later", Read(2.5));
        Read(4);
        Shown.ShowToast("Alone", "alone");
        Shown.ShowToast("Plain", "later");
        Read(0.5);
        // The object is destroyed without the manager's usual closing, and the queue must still
        // move on.
        Manager.GetOpenedUI<UIToastMessage>()!.Owner.Destroy();
        Assert.Equal("later", Read(0.5));
    }

    [Fact]
    public void It_goes_with_a_tap_where_its_row_says_so_or_with_the_way_back()
    {
        Shown.ShowToast("Tapped", "tap me");
        // After 10 s the toast is still there despite its life time of 3, because a toast that
        // closes by touch waits for the tap.
        Assert.Equal("tap me", Read(10));
        var toast = Manager.GetOpenedUI<UIToastMessage>()!;
        Fingers.Tap(toast.Owner);
        Assert.Equal("", Read(1.5));
        Shown.ShowToast("Tapped", "tap me");
        Shown.ShowToast("Low", "low");
        Assert.Equal("tap me low", Read(0.5));
        // The way back takes the toast that can be tapped and leaves the ordinary one.
        Assert.True(Manager.OnNavigationBack());
        Assert.Equal("low", Read(0.5));
    }
}
