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

    private static IEnumerable<SceneObject> Texts =>
        Manager.RootCanvas.Owner.Children.Where(child => child.Active && child.Find<UIToastMessage>() is not null);

    /// <summary>What is to be read, from the top of the screen.</summary>
    private string Read(double seconds = 0)
    {
        Runtime.Run(seconds, 1 / 60.0);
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
        Assert.Equal("short", Read(4));
        Assert.Equal("", Read(3));

        var speech = string.Concat(Enumerable.Repeat("a long message ", 10));
        Shown.ShowToast("TostTest_4", speech);
        Assert.Equal(speech, Read(10));
        Assert.Equal(("", ""), (Read(10), Errors()));
    }

    [Fact]
    public void One_message_is_read_at_a_time()
    {
        foreach (var text in (string[])["a", "b", "c"])
            Shown.ShowToast("Plain", text);
        Shown.ShowToast("Low", "low");
        Assert.Equal("a", Read(0.5));
        Assert.Equal("b", Read(0.6));
        Assert.Equal("c", Read(0.7));
        Assert.Equal("low", Read(0.8));
        Assert.Equal("", Read(4));
        Assert.True(Shown.IsActiveToastQueueEmpty(EToastPosition.TopMid));
        // From its pool, with a life of its own.
        Shown.ShowToast("Plain", "again");
        Assert.Equal("again", Read(2.5));
        Assert.Throws<NullReferenceException>(() => Shown.ShowToast("Unheard"));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Whatever_their_heights_they_lie_below_each_other_and_one_passes_above_a_window()
    {
        Shown.ShowToast("Tapped", "one\ntwo");
        Read(1.2);
        Shown.ShowToast("Plain", "three\nfour");
        Read(0.6);
        var rects = Texts.Select(child => child.MakeRect()).OrderByDescending(rect => rect.ToScreen(default).Y).ToArray();
        Assert.Equal(["three\nfour", "one\ntwo"], rects.Select(rect => rect.Owner.FindBelow<Label>()!.Text));
        Assert.True(rects[0].ToScreen(default).Y - rects[1].ToScreen(default).Y >= (rects[0].Height + rects[1].Height) / 2 - 0.1f);

        Fingers.Tap(rects[1].Owner);
        Popups(("PopupFrame", ""));
        Manager.OpenPopupAsync("PopupFrame");
        Shown.ShowToast("Plain", "five");
        Assert.Equal("five", Read(1));
        var top = Texts.Single().MakeRect();
        Assert.InRange(top.ToScreen(default).Y + top.Height / 2, Manager.ScreenSize.Y - 8, Manager.ScreenSize.Y);
        // The press is meant for the window.
        Keys.Press(Key.Escape);
        Assert.Equal("", Read(0.6));
        Assert.Null(Manager.GetLastOpenedPopup());
    }

    [Fact]
    public void Over_a_window_news_wait_and_an_answer_comes_at_once()
    {
        Popups(("PopupFrame", ""));
        Manager.OpenPopupAsync("PopupFrame");
        Read(0.5);
        Shown.ShowToast("News", "first news");
        Shown.ShowToast("News", "more news");
        Assert.Equal("first news", Read(0.9));
        Assert.Equal("more news", Read(0.5));
        Shown.ShowToast("Plain", "refused");
        Assert.Equal("refused", Read(0.5));
    }

    [Theory]
    [InlineData("Old", "second")]
    [InlineData("New", "first")]
    [InlineData("Plain", "second")]
    public void The_row_says_what_a_second_one_does(string id, string read)
    {
        Shown.ShowToast(id, "first");
        Read(0.4);
        Shown.ShowToast(id, "second");
        Assert.Equal(read, Read(0.6));
    }

    [Fact]
    public void A_unique_one_keeps_the_others_waiting_even_if_somebody_else_ends_it()
    {
        Shown.ShowToast("Alone", "alone");
        Shown.ShowToast("Plain", "later");
        Assert.Equal("alone", Read(2));
        Assert.Equal("later", Read(2.5));
        Read(4);
        Shown.ShowToast("Alone", "alone");
        Shown.ShowToast("Plain", "later");
        Read(0.5);
        Manager.GetOpenedUI<UIToastMessage>()!.Owner.Destroy();
        Assert.Equal("later", Read(0.5));
    }

    [Fact]
    public void It_goes_with_a_tap_where_its_row_says_so_or_with_the_way_back()
    {
        Shown.ShowToast("Tapped", "tap me");
        Assert.Equal("tap me", Read(10));
        var toast = Manager.GetOpenedUI<UIToastMessage>()!;
        Fingers.Tap(toast.Owner);
        Assert.Equal("", Read(1.5));
        Shown.ShowToast("Tapped", "tap me");
        Shown.ShowToast("Low", "low");
        Read(0.5);
        Assert.True(Manager.OnNavigationBack());
        Assert.Equal("low", Read(0.5));
    }
}
